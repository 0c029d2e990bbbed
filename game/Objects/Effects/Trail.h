// The ribbon that a moving weapon leaves behind. It doesn't yet.
#pragma once

namespace Effects {

class Trail {
public:
    void ImediateRender() {}
};

}  // namespace Effects
