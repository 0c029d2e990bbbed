// An object that lives as long as somebody holds a RefCountedObjPtr to it.
#pragma once

#include <cstdint>
#include <utility>

#include "game/System/Core/Debug.h"

class RefCounter {
public:
    RefCounter() = default;
    RefCounter(const RefCounter&) = delete;
    RefCounter& operator=(const RefCounter&) = delete;
    virtual ~RefCounter() { RWS_ASSERT(m_refCount == 0, "m_refCount == 0"); }

    uint32_t AddRef() { return ++m_refCount; }
    uint32_t DecRef() {
        RWS_ASSERT(m_refCount > 0, "m_refCount>0");
        return m_refCount > 0 ? --m_refCount : 0;
    }
    void OnZeroRefCount() { delete this; }

private:
    uint32_t m_refCount = 0;
};

template <class Object>
class RefCountedObjPtr {
public:
    RefCountedObjPtr(Object* object = nullptr) : m_object(object) { Acquire(); }
    RefCountedObjPtr(const RefCountedObjPtr& other) : RefCountedObjPtr(other.m_object) {}
    RefCountedObjPtr(RefCountedObjPtr&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    RefCountedObjPtr& operator=(RefCountedObjPtr other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~RefCountedObjPtr() { Release(); }

    Object* GetPtr() const { return m_object; }
    Object* operator->() const { return m_object; }
    explicit operator bool() const { return m_object != nullptr; }

private:
    void Acquire() {
        if (m_object) m_object->AddRef();
    }
    void Release() {
        if (m_object && m_object->DecRef() == 0) m_object->OnZeroRefCount();
    }

    Object* m_object;
};
