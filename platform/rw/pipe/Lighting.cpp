/*
 * Chooses the lights for an object and programs the GX colour channels with them. One of the two
 * lighting callbacks comes first and fills the list of lights, the mask and the ambient sum in
 * pipeData. _rxGCChannelLightingSetup then turns the mask into channel controls and loads the
 * lights; _rxGCChannelMaterialSetup follows for the materials. A light's place in the list is both
 * its GX slot and its bit in the mask.
 */
#include "platform/rw/pipe/Lighting.h"

#include <algorithm>

#include "platform/gx/gx.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwPipe.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/pipe/RxGameCubeVertexBuffer.h"
#include "platform/rw/pipe/Transform.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

// Nonzero puts light at half scale, and vertex colours and unlit material colours are halved to
// match.
RwInt32 RwBravelPseudoHDR = 0;

namespace {

// Real colours as the chip has them: 255 is white, or 128 when there must be room above it.
GXColor ToChip(const RwRGBAReal& color, RwReal strength = 1) {
    const RwReal scale = (RwBravelPseudoHDR ? 128 : 255) * strength;
    const auto byte = [&](RwReal value) {
        // The value 1.5 is cut to 255 at full scale but becomes 192 at half scale, so brightness
        // above white survives.
        value = value * scale + 0.5f;
        return value > 0 ? static_cast<uint8_t>(std::min(value, 255.0f)) : uint8_t{0};
    };
    return {byte(color.red), byte(color.green), byte(color.blue), 255};
}

GXLightKind KindOf(RpLightType type) {
    switch (type) {
        case rpLIGHTPOINT:
            return GX_LIGHT_POINT;
        case rpLIGHTSPOT:
            return GX_LIGHT_SPOT;
        case rpLIGHTSPOTSOFT:
            return GX_LIGHT_SOFTSPOT;
        default:
            return GX_LIGHT_DIRECTIONAL;
    }
}

GXLightObj MakeLight(const RpLight& light, RwReal strength) {
    const RwMatrix& ltm = *RwFrameGetLTM(light.frame);
    // GX lights work in eye space, so these values hold for the current camera only. The axis is
    // normalized because a frame may be scaled.
    const RwV3d position = RxPointToEye(ltm.pos), direction = RwV3dNormalize(RxVectorToEye(ltm.at));
    GXLightObj object;
    object.kind = KindOf(light.lightType);
    object.color = ToChip(light.color, strength);
    std::copy_n(&position.x, 3, object.position);
    std::copy_n(&direction.x, 3, object.direction);
    object.radius = light.radius;
    object.cone = light.coneAngle;
    return object;
}

// Said once for each mesh, as it is drawn in every picture.
void TellOfTooManyLights(RxGameCubeVertexBuffer& buffer) {
    // The mark lives in the buffer, so a rebuilt buffer can report again.
    if (!(buffer.flags & RxGameCubeVertexBuffer::kMissesLights)) {
        buffer.flags |= RxGameCubeVertexBuffer::kMissesLights;
        RwMessage("pipeData->numActiveLights < RXGC_MAX_HW_LIGHTS");
    }
}

void Enable(const RpLight& light, RxGameCubePipeData& pipeData) {
    const RpLight** end = pipeData.lights + pipeData.numActiveLights;
    // An atomic may lie in several sectors that list the same light; a second slot would make it
    // shine twice. MakeLight needs the frame.
    if (!light.frame || std::find(pipeData.lights, end, &light) != end) {
        return;
    }
    // Tested after the search, so a light that already has a slot causes no message.
    if (pipeData.numActiveLights == RXGC_MAX_HW_LIGHTS) {
        return TellOfTooManyLights(*pipeData.vertexBuffer);
    }
    // The bit uses the count before it is raised, and `end` was taken before too, so both mean the
    // same free slot.
    const RwUInt32 bit = 1u << pipeData.numActiveLights++;
    *end = &light;
    // The upper half marks lights for the second colour: slot 2 gives 0x4 | 0x40000 = 0x40004.
    pipeData.lightMask |= light.brFlags & rwBRAVELLIGHTSECONDCOLOR ? bit | bit << 16 : bit;
}

void AddAmbient(const RpWorld& world, RxGameCubePipeData& pipeData) {
    RwRGBAReal& sum = pipeData.ambient;
    for (const RpLight* light : world.lights) {
        if (light->lightType == rpLIGHTAMBIENT && light->flags & pipeData.lightChannels) {
            // The sum may exceed 1; it is limited only in ToChip, after the material's strength is
            // applied.
            sum = {sum.red + light->color.red, sum.green + light->color.green, sum.blue + light->color.blue, 1};
        }
    }
}

void _rwGCLightsGlobalEnable(const RpWorld& world, RxGameCubePipeData& pipeData) {
    if (RwBravelWorldRenderFlags & rwBRAVELSHADOWCASTER) {
        return;
    }
    for (const RpLight* light : world.lights) {
        if (light->lightType == rpLIGHTDIRECTIONAL && light->flags & pipeData.lightChannels) {
            Enable(*light, pipeData);
        }
    }
}

// `reached` tells whether a light with a place gets to the object.
template <class Reached>
void _rwGCLightsLocalEnable(const RpWorldSector& sector, RxGameCubePipeData& pipeData, const Reached& reached) {
    if (RwBravelWorldRenderFlags & rwBRAVELSHADOWCASTER) {
        return;
    }
    for (const RpLight* light : sector.lights) {
        // The frame is tested first because `reached` may read the light's position through it.
        if (light->frame && light->flags & pipeData.lightChannels && reached(*light)) {
            Enable(*light, pipeData);
        }
    }
}

bool IsLit(const RxGameCubePipeData& pipeData) {
    // Shadow casters count as lit to get the ambient sum; the two enabling functions return early
    // for them, so no other light joins.
    return pipeData.geometryFlags & rpGEOMETRYLIGHT || RwBravelWorldRenderFlags & rwBRAVELSHADOWCASTER;
}

void LoadLights(RxGameCubePipeData& pipeData, RwReal strength) {
    // Remembered so that _rxGCChannelMaterialSetup can tell whether the loaded lights suit a
    // material.
    pipeData.loadedStrength = strength;
    for (RwUInt32 i = 0; i < pipeData.numActiveLights; ++i) {
        GXLoadLightObjImm(MakeLight(*pipeData.lights[i], strength), static_cast<int>(i));
    }
}

}  // namespace

void _rxGCAtomicDefaultLightingCallback(RpAtomic& atomic, RxGameCubePipeData& pipeData) {
    pipeData.lightChannels = atomic.BrFlags & 0xFF;
    const RwCamera* camera = RwCameraGetCurrentCamera();
    // An atomic outside a world borrows the current camera's; with neither, it gets no lights.
    const RpWorld* world = atomic.world || !camera ? atomic.world : camera->world;
    if (!world || !IsLit(pipeData)) {
        return;
    }
    AddAmbient(*world, pipeData);
    // Directional lights take their slots first, so when slots run out it is local lights that are
    // dropped.
    _rwGCLightsGlobalEnable(*world, pipeData);
    const RwSphere& sphere = *RpAtomicGetWorldBoundingSphere(&atomic);
    for (const RpWorldSector* sector : atomic.sectors) {
        _rwGCLightsLocalEnable(*sector, pipeData, [&](const RpLight& light) {
            const RwV3d way = RwFrameGetLTM(light.frame)->pos - sphere.center;
            const RwReal reach = light.radius + sphere.radius;
            // Compares squares to save the root: radii 3 and 2 at distance 4 give 16 < 25, so the
            // light reaches.
            return RwV3dDotProduct(way, way) < reach * reach;
        });
    }
}

void _rxGCSectorDefaultLightingCallback(const RpWorldSector& sector, RxGameCubePipeData& pipeData) {
    pipeData.lightChannels = rpLIGHTLIGHTWORLD;
    if (!IsLit(pipeData)) {
        return;
    }
    AddAmbient(*sector.world, pipeData);
    _rwGCLightsGlobalEnable(*sector.world, pipeData);
    // Takes the sector's own list as it stands, without a distance test.
    _rwGCLightsLocalEnable(sector, pipeData, [](const RpLight&) { return true; });
}

void _rxGCChannelLightingSetup(RxGameCubePipeData& pipeData) {
    if (RwBravelWorldRenderFlags & rwBRAVELSHADOWCASTER) {
        GXSetNumChans(1);
        // Lighting is on but no light is selected, which leaves the ambient colour times the
        // material's.
        GXSetChanCtrl(GX_COLOR0A0, true, GX_SRC_REG);
        return;
    }
    const bool lit = pipeData.geometryFlags & rpGEOMETRYLIGHT, prelit = pipeData.geometryFlags & rpGEOMETRYPRELIT;
    pipeData.vertexBuffer->WantHalvedPrelight(prelit && RwBravelPseudoHDR);
    // Each light feeds one channel: a mask of 0x40005 gives second = 4 and first = 5 & ~4 = 1.
    const uint8_t second = static_cast<uint8_t>(pipeData.lightMask >> 16);
    const uint8_t first = static_cast<uint8_t>(pipeData.lightMask & ~second);
    // Lit objects add the vertices' colour to what the lights give, others multiply with it.
    GXSetChanCtrl(GX_COLOR0A0, lit, !lit && prelit ? GX_SRC_REG_VTX : GX_SRC_REG, first, lit && prelit);
    // Hooks may read the second colour of any object: it is black where no such light shines.
    GXSetNumChans(2);
    GXSetChanCtrl(GX_COLOR1A1, true, GX_SRC_REG, second);
    GXSetChanAmbColor(GX_COLOR1A1, {0, 0, 0, 255});
    // White, so the second colour is the plain sum of its lights, independent of the material.
    GXSetChanMatColor(GX_COLOR1A1, {255, 255, 255, 255});
    // Strength 1 is a starting value; a material with another diffuse strength loads the lights
    // again.
    LoadLights(pipeData, 1);
}

void _rxGCChannelMaterialSetup(RxGameCubePipeData& pipeData, const RpMaterial& material) {
    const bool modulated = pipeData.geometryFlags & rpGEOMETRYMODULATEMATERIALCOLOR;
    GXColor color{255, 255, 255, 255};
    if (modulated) {
        color = {material.color.red, material.color.green, material.color.blue, material.color.alpha};
    }
    if (pipeData.atomic) {
        // Applied after the material's alpha is chosen, so the atomic has the last word; sectors
        // have no atomic.
        color.a = RpAtomicOverrideAlpha(pipeData.atomic, color.a);
    }
    const bool colored = pipeData.geometryFlags & (rpGEOMETRYLIGHT | rpGEOMETRYPRELIT);
    if (RwBravelPseudoHDR && !colored) {
        // Nothing else that is halved takes part.
        color = {uint8_t(color.r >> 1), uint8_t(color.g >> 1), uint8_t(color.b >> 1), color.a};
    }
    GXSetChanMatColor(GX_COLOR0A0, color);
    GXSetChanAmbColor(GX_COLOR0A0, ToChip(pipeData.ambient, material.ambient));
    // Loading is repeated only on a change: diffuse values 1, 0.5, 0.5, 1 load the lights twice
    // more after the setup.
    if (material.diffuse != pipeData.loadedStrength) {
        LoadLights(pipeData, material.diffuse);
    }
}
