// How the zone's fog glows. It doesn't yet.
#pragma once

namespace RWS::MainLoop {
struct sUpdateData;
}

class CFogConfig {
public:
    static void RenderGlow(const RWS::MainLoop::sUpdateData&) {}
};
