// The mix-in by which an entity plays sounds at its place.
#pragma once

namespace Audio {

class CAudioRelay {
public:
    virtual ~CAudioRelay() = default;
};

}  // namespace Audio
