// The base of fixtures whose engine objects have all plug-ins: these can only be attached before the first object.
#pragma once

#include <gtest/gtest.h>

#include "game/System/startup/StartUp.h"

struct AttachedPlugins {
    AttachedPlugins() {
        static const bool s_attached = RWS::StartUp::AttachPlugins();
        EXPECT_TRUE(s_attached);
    }
};
