/*
 * Attaches all parts of the effect clumps in one call.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1EffectPlugin.h"

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Geometry.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"

bool BravelT1EffectPluginAttach() {
    // The first failure ends the chain: later parts stay unattached, earlier ones aren't undone.
    // The key frame scheme goes first, since animations in dictionaries depend on it.
    return BravelT1KeyFrameRegisterInterpolationScheme() && BravelT1DictionaryPluginAttach() &&
           BravelT1MaterialPluginAttach() && BravelT1GeometryPluginAttach() && BravelT1AtomicPluginAttach() &&
           BravelT1FramePluginAttach() && BravelT1ClumpPluginAttach();
}
