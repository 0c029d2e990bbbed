// A light. Directional lights shine along their frame's `at`, spots too, within their cone.
#pragma once

#include <vector>

#include "platform/rw/core/RwObject.h"
#include "platform/rw/core/RwPlugin.h"

struct RpClump;
struct RpWorld;
struct RpWorldSector;
struct RpLight;
RW_PLUGIN_FUNCTIONS(RpLight)

enum RpLightType : RwUInt8 {
    rpNALIGHTTYPE = 0,
    rpLIGHTDIRECTIONAL = 1,
    rpLIGHTAMBIENT = 2,
    rpLIGHTPOINT = 0x80,  // this and the following reach as far as their radius
    rpLIGHTSPOT = 0x81,
    rpLIGHTSPOTSOFT = 0x82,
};

// The flags are eight channels: a light shines on the atomics that share one with it, and on sectors by the second.
enum RpLightFlag : RwUInt8 { rpLIGHTLIGHTATOMICS = 0x01, rpLIGHTLIGHTWORLD = 0x02 };

struct RpLight : RwObjectHasFrame {
    explicit RpLight(RpLightType lightType)
        : RwObjectHasFrame{{rpLIGHT, rpLIGHTLIGHTATOMICS | rpLIGHTLIGHTWORLD}}, lightType(lightType) {}

    RpLightType lightType;
    RwRGBAReal color{1, 1, 1, 1};
    RwReal radius = 0;
    RwReal coneAngle = 0;  // radians between the axis and the cone
    RpClump* clump = nullptr;
    RpWorld* world = nullptr;
    std::vector<RpWorldSector*> sectors;  // that it reaches; the world keeps them up to date
    RwUInt16 brFlags = 0;                 // the pass renderer's
};

RpLight* RpLightCreate(RpLightType type);
RpLight* RpLightClone(const RpLight* light);  // has no frame, clump or world yet
void RpLightDestroy(RpLight* light);          // leaves its clump, world and frame

RpLightType RpLightGetType(const RpLight* light);
void RpLightSetType(RpLight* light, RpLightType type);  // everything else stays as it is
const RwRGBAReal* RpLightGetColor(const RpLight* light);
void RpLightSetColor(RpLight* light, const RwRGBAReal* color);
RwReal RpLightGetRadius(const RpLight* light);
void RpLightSetRadius(RpLight* light, RwReal radius);
RwReal RpLightGetConeAngle(const RpLight* light);
void RpLightSetConeAngle(RpLight* light, RwReal radians);
RwUInt32 RpLightGetFlags(const RpLight* light);
void RpLightSetFlags(RpLight* light, RwUInt32 flags);
RwFrame* RpLightGetFrame(const RpLight* light);
void RpLightSetFrame(RpLight* light, RwFrame* frame);  // null detaches it
RpWorld* RpLightGetWorld(const RpLight* light);
