// Lets bright parts of the picture glow. Nothing does yet.
#pragma once

class CBloom {
public:
    static void PrepareReflection() {}
};
