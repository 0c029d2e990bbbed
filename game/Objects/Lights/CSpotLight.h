// A cone of light with a halo around its source. Halos aren't drawn yet.
#pragma once

namespace RWS::MainLoop {
struct sUpdateData;
}

class CSpotLight {
public:
    static void WorldRenderHalos(const RWS::MainLoop::sUpdateData&) {}
};
