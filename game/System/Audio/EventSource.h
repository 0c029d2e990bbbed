// One sound that plays. None does so far.
//
// A source dies by itself when it has played: who keeps one keeps a WeakPtr.
#pragma once

#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Audio {

class EventSource : public RWS::WeakTarget {
public:
    int Stop(bool /*fadeOut*/) { return 0; }
    int SetPosition(const float* /*xyz*/) { return 0; }
};

}  // namespace Audio
