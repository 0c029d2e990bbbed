// A place where the picture wavers for a moment. It doesn't yet.
#pragma once

struct RwV3d;

class cDistortion {
public:
    static cDistortion* Create() { return nullptr; }  // the caller's

    void SetPosition(const RwV3d*) {}
    void SetScale(float) {}
    void SetLife(float /*perSecond*/) {}
    bool Update(float /*seconds*/) { return false; }  // false: it is over
    void Render() {}
};
