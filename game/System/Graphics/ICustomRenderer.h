// Whoever draws an atomic in its own way (BravelT1SetCRenderCB), in the alpha pass.
#pragma once

struct RpAtomic;
struct RwCamera;

class ICustomRenderer {
public:
    virtual ~ICustomRenderer() = default;
    virtual void CustomRender(RwCamera* camera, RpAtomic* atomic) = 0;
};
