// A pointer to an event handler that reads as null once the target is destroyed.
#pragma once

#include "game/QuorveFrameWork/CEventHandler.h"

namespace RWS {

template <class T>
class WeakPtr {
public:
    WeakPtr() = default;
    WeakPtr(T* target) : m_target(target), m_alive(target ? target->GetLifeSign() : nullptr) {}

    T* GetNativePointer() const { return m_alive && *m_alive ? m_target : nullptr; }
    explicit operator bool() const { return GetNativePointer() != nullptr; }
    T* operator->() const { return GetNativePointer(); }
    T& operator*() const { return *GetNativePointer(); }
    friend bool operator==(const WeakPtr& a, const T* b) { return a.GetNativePointer() == b; }

private:
    T* m_target = nullptr;
    std::shared_ptr<CEventHandler*> m_alive;
};

}  // namespace RWS
