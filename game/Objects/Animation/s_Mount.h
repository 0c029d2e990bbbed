// A place on an animated entity that others follow: a hand, a saddle. It is sent in every tick, under the name that the
// data gives it and with the format "s_Mount*".
#pragma once

#include <cstdint>

#include "platform/rw/math/RwMatrix.h"

class CBaseBehaviour;

namespace Animation {

struct s_Mount {
    RwMatrix Matrix;       // in the world
    RwMatrix LocalMatrix;  // on the entity
    int BoneIndex = -1;    // -1: the entity's own frame
    CBaseBehaviour* Source = nullptr;
    uint32_t Flags = 0;
    bool Visible = false;
    int Alpha = 0;  // to 255
    void* pUser = nullptr;
};

}  // namespace Animation
