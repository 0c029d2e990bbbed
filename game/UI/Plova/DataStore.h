// Answers for attributes that are bound to data. Nothing is: every binding has the id 0, and no question has an answer.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace Plova {

class DataStore {
public:
    static constexpr int kNotBound = 0;
    int GetDataIDFromBindingString(const char* /*binding*/) const { return kNotBound; }

    // For numbers, flags, texts and textures.
    template <class Value>
    bool GetData(int id, Value& value) const {
        if (id >= 0) value = {};
        return false;
    }
    bool GetData(int /*id*/, RwV2d& value) const {
        value = {};
        return false;
    }
    bool GetData(int /*id*/, RwV2d& /*minUV*/, RwV2d& /*maxUV*/) const { return false; }
};

}  // namespace Plova
