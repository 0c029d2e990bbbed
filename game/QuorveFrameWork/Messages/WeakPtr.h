// A pointer to an event handler, or another WeakTarget, that reads as null once the target is destroyed.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS {

template <class T>
class WeakPtr {
public:
    WeakPtr() = default;
    WeakPtr(T* target) : m_target(target) {
        if (target) m_sign = target->GetLifeSign();
    }

    T* GetNativePointer() const { return m_sign && m_sign->alive ? m_target : nullptr; }
    explicit operator bool() const { return GetNativePointer() != nullptr; }
    T* operator->() const { return GetNativePointer(); }
    T& operator*() const { return *GetNativePointer(); }
    friend bool operator==(const WeakPtr& a, const T* b) { return a.GetNativePointer() == b; }

private:
    T* m_target = nullptr;
    CountedPtr<LifeSign> m_sign;
};

}  // namespace RWS
