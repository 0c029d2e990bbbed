// A creature in a small world of its own, with a camera and two lights: what both 3D displays have in common.
//
// It is drawn before the level, into the corner of the same frame buffer, and taken out of there as a texture whose
// alpha tells what was drawn. The last copy clears the corner for the level. Everything is made once: a picture
// allocates nothing.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpLight.h"

struct RpHAnimHierarchy;
struct RtAnimAnimation;
struct RwTexture;
namespace RWS::AssetTracker {
class CAssetList;
}

class CUI3DScene : public RWS::CEventHandler {
public:
    void HandleEvents(RWS::CMsg& msg) override;  // ticks, and the moment before the level is drawn
    // Due before the destructor: at the program's end the assets have gone already.
    void Cleanup();

protected:
    static constexpr RwRGBA scClearColour{0, 0, 0, 0};
    static constexpr RwV3d kUp{0, 1, 0};
    static constexpr RwRGBAReal sAmbientColour{0.3f, 0.3f, 0.3f, 0.3f}, sLightColour{1, 1, 1, 1};

    CUI3DScene() = default;
    ~CUI3DScene() override { DestroyScene(); }
    virtual void Update(float seconds) = 0;
    virtual void Render3d() = 0;  // with writing of alpha switched on, and clears that wait for a copy

    void SetListening(bool listening);
    void CreateWorld();
    RwCamera* CreateCamera(RwCameraProjection projection, float farPlane, RwTexture* target);
    static RwTexture* CreateTarget(int width, int height);
    RpLight* CreateLight(RpLightType type, const RwRGBAReal& colour, const RwV3d& place);
    // The stream's first model, turned towards the camera, with its first animation. False: it has none, or there is
    // no such stream.
    bool LoadModel(const char* streamName);
    void DestroyCamera(RwCamera*& camera);

    static void Clear(RwCamera* camera);  // behind the next copy; before, the level's own clear has left nothing

    RWS::AssetTracker::CAssetList* mpAssets = nullptr;  // holds the animations
    RpClump* mpCharacterClump = nullptr;
    RpHAnimHierarchy* mpHierarchy = nullptr;  // null when nothing moves it
    std::vector<RtAnimAnimation*> mpAnimations;
    RwBBox mBounds;  // of the model at rest, before it was turned

    RpWorld* mpWorld = nullptr;
    RpLight *mpLight = nullptr, *mpAmbientLight = nullptr;
    RwCamera* mpCamera = nullptr;
    RwTexture* mpTexture = nullptr;  // the picture

private:
    void DestroyScene();
    void DestroyLight(RpLight*& light);
};
