// The developers' display tools. There are none yet.
#pragma once

struct RwCamera;

namespace RWS::DebugTools {

class DisplayDebugTools {
public:
    static DisplayDebugTools* GetInstance() { return nullptr; }
    void Poll(RwCamera*, bool) {}
};

}  // namespace RWS::DebugTools
