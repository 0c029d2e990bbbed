// A place where the picture wavers for a moment. It doesn't yet.
#pragma once

class cDistortion {
public:
    void Render() {}
};
