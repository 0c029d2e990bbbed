#include <iterator>

#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"
#include "game/System/Core/Build.h"
#include "game/System/Core/Debug.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/KeyFrames/CompressedAnim.h"
#include "game/System/Graphics/KeyFrames/StreamAnim.h"
#include "game/System/Graphics/Particles/BravelP1.h"
#include "game/System/ResourceDebug/ResourceDebug.h"
#include "game/System/Types/AtomicEventHandler.h"
#include "game/System/startup/StartUp.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelTrailKeyFrame.h"
#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/math/RpRandom.h"
#include "platform/rw/math/RpSpline.h"
#include "platform/rw/world/RpCollision.h"
#include "platform/rw/world/RpLODAtomic.h"
#include "platform/rw/world/RpPVS.h"
#include "platform/rw/world/RpWorld.h"

namespace RWS::StartUp {

// In the order in which their records are made and copied. Null: not in this program.
static constexpr bool (*kPlugins[])() = {
    RpWorldPluginAttach,
    RpCollisionPluginAttach,
    RpPVSPluginAttach,
    RpDMorphPluginAttach,
    RpSkinPluginAttach,
    RpHAnimPluginAttach,
    RpRandomPluginAttach,
    RpMatFXPluginAttach,
    RpUVAnimPluginAttach,
    RpSplinePluginAttach,
    RpUserDataPluginAttach,
    BravelT1RenderAttach,
    BravelP1EffectPluginAttach,
    HAnimFullKeyFrameRegister,  // the two after it build on it
    CompressedAnimRegister,
    StreamAnimRegister,
    BravelTrailEffectPluginAttach,
    GeometryDataPluginAttach,
    kDeveloper ? ResourceDebug::TextureDebugAttach : nullptr,
    kDeveloper ? ResourceDebug::LightDebugAttach : nullptr,
    AtomicEventHandlerPluginAttach,
    RpLODAtomicPluginAttach,
};

bool AttachPlugins() {
    bool all = true;
    for (size_t i = 0; i < std::size(kPlugins); ++i) {
        const bool attached = !kPlugins[i] || kPlugins[i]();
        RWS_ASSERT(attached, "Unable to Attach Plugin: Index [" << i << "]");
        all &= attached;
    }
    return all;
}

}  // namespace RWS::StartUp
