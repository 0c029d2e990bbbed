// One large creature over the whole window, with its shadow and its mirror image on the floor.
//
// It is the custom renderer of an element, which must be told when the layer goes. The picture holds colours that are
// multiplied with their alpha already, so that its edges have no seam on any ground.
#pragma once

#include "game/UI/Plova/UIElement.h"
#include "game/UI/Screens/Creatures/CUI3DScene.h"
#include "platform/rw/draw/RwIm3D.h"

struct RtAnimInterpolator;

class CUI3DLayer : public CUI3DScene, public Plova::IUICustomRenderer {
public:
    explicit CUI3DLayer(const char* streamName);
    ~CUI3DLayer() override;

    unsigned GetNumAnims() const { return static_cast<unsigned>(mpAnimations.size()); }
    float GetAnimDuration(unsigned index) const;  // seconds; only the first two can be played
    // Goes over to it within `blendTime`, which must be above 0. `loops` tells whether the one that is left has gone on
    // until now; else it is left in its last pose.
    void SetAnimNumber(unsigned index, float blendTime, bool loops);
    void SetOrientationFromPad(float x, float y, float z);  // turns by x
    void UpdateZoom(float amount, bool away);               // by that share

    bool RenderCallBack(Plova::UIElement* element, float opacity, Plova::PackedMatrix matrix,
                        Plova::Window* window) override;

protected:
    float mCameraZ = 1;  // how far away, from 0.5 to 2

private:
    static constexpr unsigned kNumSlots = 2;

    void CreateShadow();
    void Update(float seconds) override;
    void Blend(float seconds);
    void Render3d() override;
    void PlaceCamera();
    void MirrorCamera();  // in the floor; the second time back
    void RenderClump() const;
    void RenderShadow();
    void RenderReflection();
    void RenderPicture();

    // For developers, and for models that are no taller than they are wide.
    static inline float s_Modifier_Vertical = 0, s_Modifier_Distance = 1;
    static inline float s_Camera_Elevation = 10;  // degrees

    unsigned mCurrentAnim = 0, mDesiredAnim = 0;
    bool mbCurrentAnimLoops = false;
    float mBlendTime = 0, mBlendTimer = 0;
    RtAnimInterpolator* mpBlendInterps[kNumSlots] = {};

    RwCamera* mpShadowCamera = nullptr;
    RwTexture* mpShadowTexture = nullptr;
    RwIm3DVertex mShadowVerts[4];  // where the shadow's picture lies on the floor
};
