// How an effect asks its owner. Any of them may be null; each gets m_data as its last argument.
//
// They are called from the effect's creation on. An owner that goes first destroys or disconnects its effects, or has
// m_IsDataValid_CB say so. Only the destroy callback may create and destroy effects, and it creates in
// vain while a zone or a resource goes.
#pragma once

#include "game/Objects/Effects/Instances/SFX_type.h"

struct RwMatrixTag;
struct RwTexture;

namespace Effects {

struct SFX_instance;
using ReplacementTextureCB = RwTexture* (*)(RwTexture* texture, void* data);  // null: it stays

struct SFX_instance_callbacks {
    // Without this one the effect stays where it is.
    void (*m_get_base_matrix_CB)(RwMatrixTag* matrix, void* data) = nullptr;
    // Relative to the base; the tag may be kNoTag. The matrix comes as the identity.
    void (*m_get_matrix_by_tag_CB)(uint32_t tag, RwMatrixTag* matrix, void* data) = nullptr;
    void (*m_get_anim_time_modifier_CB)(float& modifier, void* data) = nullptr;  // it comes as 1
    // The manager ends the instance by itself: forget the handle. It is the last that the owner hears of it.
    void (*m_InstanceDestroy_CB)(SFX_instance* instance, void* data) = nullptr;
    bool (*m_IsDataValid_CB)(void* data) = nullptr;
    ReplacementTextureCB m_GetReplacementTexture_CB = nullptr;  // once, at the creation
    // Of a trail: ATTACHTYPE_LOCAL takes it along with its owner. It comes as ATTACHTYPE_WORLD.
    void (*m_GetSFXAttatchType_CB)(E_SFX_AttatchType& type, void* data) = nullptr;
    bool (*p_visibleCallback)(void* data) = nullptr;
    void* m_data = nullptr;
};

}  // namespace Effects
