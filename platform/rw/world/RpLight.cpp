/*
 * Creates, copies and destroys lights through the plug-in registry, and reads and changes their
 * fields. A light points to its clump, world and frame, and these links are undone before its
 * memory goes. Changes that affect which sectors it reaches set `moved`, and the next walk over
 * the world's sectors then links it anew.
 */
#include "platform/rw/world/RpLight.h"

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

RW_DEFINE_PLUGIN_FUNCTIONS(RpLight)

static PluginRegistry<RpLight>& LightPlugins() { return PluginRegistry<RpLight>::Instance(); }

RpLight* RpLightCreate(RpLightType type) { return LightPlugins().Create(type); }

void RpLightDestroy(RpLight* light) {
    if (!light) {
        return;
    }
    // The world, its sectors and the clump hold plain pointers to the light, so it must leave them
    // while it is still whole.
    if (light->world) {
        RpWorldRemoveLight(light->world, light);
    }
    if (light->clump) {
        RpClumpRemoveLight(light->clump, light);
    }
    RwObjectSetFrame(light, nullptr);
    LightPlugins().Destroy(light);
}

RpLight* RpLightClone(const RpLight* light) {
    RpLight* clone = RpLightCreate(light->lightType);
    if (!clone) {
        return nullptr;
    }
    clone->flags = light->flags;
    clone->color = light->color;
    clone->radius = light->radius;
    clone->coneAngle = light->coneAngle;
    // If a plug-in can't copy its part, the half-made clone is destroyed and the caller gets null.
    if (!LightPlugins().Copy(clone, light)) {
        RpLightDestroy(clone);
        return nullptr;
    }
    return clone;
}

RpLightType RpLightGetType(const RpLight* light) { return light->lightType; }

void RpLightSetType(RpLight* light, RpLightType type) {
    light->lightType = type;
    // The type decides whether the light belongs to sectors: from directional (1) to point (0x80)
    // it gains them, the other way it loses them.
    light->moved = true;
}

const RwRGBAReal* RpLightGetColor(const RpLight* light) { return &light->color; }
void RpLightSetColor(RpLight* light, const RwRGBAReal* color) { light->color = *color; }
RwReal RpLightGetRadius(const RpLight* light) { return light->radius; }

void RpLightSetRadius(RpLight* light, RwReal radius) {
    light->radius = radius;
    light->moved = true;
}

RwReal RpLightGetConeAngle(const RpLight* light) { return light->coneAngle; }
// Needs no `moved`, because sectors are found by position and radius alone.
void RpLightSetConeAngle(RpLight* light, RwReal radians) { light->coneAngle = radians; }
RwUInt32 RpLightGetFlags(const RpLight* light) { return light->flags; }
// Only the low eight bits stay: 0x103 becomes 0x03.
void RpLightSetFlags(RpLight* light, RwUInt32 flags) { light->flags = static_cast<RwUInt8>(flags); }
RwFrame* RpLightGetFrame(const RpLight* light) { return light->frame; }
void RpLightSetFrame(RpLight* light, RwFrame* frame) { RwObjectSetFrame(light, frame); }
RpWorld* RpLightGetWorld(const RpLight* light) { return light->world; }
