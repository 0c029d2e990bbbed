// What drawing without objects has in common: one stage, unlit, with the texture of the render states.
#pragma once

#include "platform/gx/GXState.h"
#include "platform/rw/draw/RwPrimitiveType.h"

void RxImmediateSetup(const Mtx& modelView);
GXPrimitive RxPrimitive(RwPrimitiveType type);
