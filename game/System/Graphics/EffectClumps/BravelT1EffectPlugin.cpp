/*
 * Registers the key-frame interpolation, then attaches the effect plugins one after another, and
 * returns true only if every step succeeds. The chain stops at the first failure: later steps
 * aren't tried, and earlier ones aren't undone here.
 */
#include "game/System/Graphics/EffectClumps/BravelT1EffectPlugin.h"

#include "game/System/Graphics/EffectClumps/BravelT1Atomic.h"
#include "game/System/Graphics/EffectClumps/BravelT1Clump.h"
#include "game/System/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "game/System/Graphics/EffectClumps/BravelT1Frame.h"
#include "game/System/Graphics/EffectClumps/BravelT1Geometry.h"
#include "game/System/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "game/System/Graphics/EffectClumps/BravelT1Material.h"

bool BravelT1EffectPluginAttach() {
    return BravelT1KeyFrameRegisterInterpolationScheme() && BravelT1DictionaryPluginAttach() &&
           BravelT1MaterialPluginAttach() && BravelT1GeometryPluginAttach() && BravelT1AtomicPluginAttach() &&
           BravelT1FramePluginAttach() && BravelT1ClumpPluginAttach();
}
