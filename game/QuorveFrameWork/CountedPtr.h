// A pointer that shares its object with others; the last one deletes it.
//
// The object counts its `holders` itself. Main thread only. Every entity's header needs this, and <memory> alone would
// double the time that such a header takes to compile.
#pragma once

#include <utility>

namespace RWS {

template <class T>
class CountedPtr {
public:
    CountedPtr() = default;
    explicit CountedPtr(T* object) : m_object(object) {
        if (m_object) ++m_object->holders;
    }
    CountedPtr(const CountedPtr& other) : CountedPtr(other.m_object) {}
    CountedPtr(CountedPtr&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    CountedPtr& operator=(CountedPtr other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~CountedPtr() {
        if (m_object && --m_object->holders == 0) delete m_object;
    }

    T* operator->() const { return m_object; }
    explicit operator bool() const { return m_object != nullptr; }

private:
    T* m_object = nullptr;
};

}  // namespace RWS
