// How much of each picture stays in the next. So far nothing does.
#pragma once

class CMotionBlurCfg {
public:
    static float GetTotalBlur(float) { return 0; }
};
