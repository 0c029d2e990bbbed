// Texture coordinates that move: animations of the matrices that a material's effect (RpMatFX.h) sends them through.
//
// A material brings its own animations, as a rule one in slot 0. Each has one node for the first texture's matrix and
// may have a second for that of the second texture. Others play animations out of dictionaries instead, where they find
// those of the same name.
#pragma once

#include "platform/rw/anim/RtAnim.h"
#include "platform/rw/core/RtDict.h"

struct RpMaterial;

inline constexpr RwInt32 kRpUVAnimScheme = 0xF20;
inline constexpr RwInt32 kRpUVAnimSlots = 8;
inline constexpr RwUInt32 kRpUVAnimDictChunk = 0xF08;
inline constexpr size_t kRpUVAnimNameLength = 32;  // with the zero at its end

// u' = u * right.u + v * up.u + pos.u, and v' alike.
struct RpUVAnimMatrix {
    RwV2d right{1, 0}, up{0, 1}, pos;
};
struct RpUVAnimKeyFrame {
    RwUInt32 prevFrame;
    RwReal time;
    RpUVAnimMatrix matrix;
};
struct RpUVAnimInterpFrame {
    RwUInt32 keyFrame1, keyFrame2;  // room that all interpolated frames have in front
    RpUVAnimMatrix matrix;          // applied to an RwMatrix
};
static_assert(sizeof(RpUVAnimKeyFrame) == 32 && sizeof(RpUVAnimInterpFrame) == 32);

bool RpUVAnimPluginAttach();  // before the engine starts

// With zeroed frames, like RtAnimAnimationCreate; the name is cut after 31 characters.
RtAnimAnimation* RpUVAnimCreate(const char* name, RwInt32 numFrames, RwInt32 numNodes, RwReal duration);
const char* RpUVAnimGetName(const RtAnimAnimation* animation);

// The material takes the animation over, in place of the one in the slot; null takes that away.
void RpMaterialUVAnimSetAnimation(RpMaterial* material, RwInt32 slot, RtAnimAnimation* animation);
RtAnimInterpolator* RpMaterialUVAnimGetInterpolator(const RpMaterial* material, RwInt32 slot);  // null without one

// Of all slots.
void RpMaterialUVAnimSetCurrentTime(RpMaterial* material, RwReal time);
void RpMaterialUVAnimAddAnimTime(RpMaterial* material, RwReal seconds);
void RpMaterialUVAnimApplyUpdate(RpMaterial* material);  // moves the coordinates; without a fitting effect nothing

RtDict* RpUVAnimDictCreate();                      // its entries are animations, which it owns
RtDict* RpUVAnimDictStreamRead(RwStream* stream);  // behind the chunk's header; null when it is damaged
