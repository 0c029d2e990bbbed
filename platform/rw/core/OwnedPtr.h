// A pointer that owns its object: std::unique_ptr for headers that many files include.
//
// <memory> draws in all of the standard library's streams and would make up a third of such a file's compile time.
#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

template <class T>
class OwnedPtr {
public:
    OwnedPtr() = default;
    OwnedPtr(std::nullptr_t) {}
    explicit OwnedPtr(T* object) : m_object(object) {}
    OwnedPtr(OwnedPtr&& other) noexcept : m_object(other.release()) {}
    // Takes over from any other owner that is given away.
    template <class Owner, class = std::enable_if_t<!std::is_reference_v<Owner>>>
    OwnedPtr(Owner&& other) : m_object(other.release()) {}
    OwnedPtr& operator=(OwnedPtr other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~OwnedPtr() { delete m_object; }

    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    explicit operator bool() const { return m_object != nullptr; }
    T* release() { return std::exchange(m_object, nullptr); }
    void reset() { delete release(); }

private:
    T* m_object = nullptr;
};
