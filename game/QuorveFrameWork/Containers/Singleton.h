// The one object of a class, made and destroyed by whoever opens the system that it belongs to.
#pragma once

#include <utility>

#include "game/System/Core/Debug.h"

template <class T>
class Singleton {
public:
    template <class... Arguments>
    static void Create(Arguments&&... arguments) {
        RWS_ASSERT(!msp_inst, "Cannot create more than one singleton of the same type!");
        if (!msp_inst) msp_inst = new T(std::forward<Arguments>(arguments)...);
    }
    static void Destroy() { delete std::exchange(msp_inst, nullptr); }
    static bool Exists() { return msp_inst != nullptr; }
    // Null, with a report, before Create.
    static T* GetInst() {
        RWS_ASSERT(msp_inst, "Get on uninitialised singleton.\n");
        return msp_inst;
    }

private:
    inline static T* msp_inst = nullptr;
};
