// A kind of effect: a resource, and where on its owner it sits. Types belong to the effects manager.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/RWSGUID.h"

namespace Effects {

enum E_SFX_AttatchType : uint8_t {
    ATTACHTYPE_LOCAL,  // on a tag of the owner
    ATTACHTYPE_WORLD,  // at the world matrix that its creator gave
    ATTACHTYPE_ROOT,   // where the owner stood when it was created
    ATTACHTYPE_TRAIL,  // a ribbon between the type's tags
    ATTACHTYPE_HIT,    // as the first; it must have a skeletal animation
};

inline constexpr uint32_t kNoTag = 9999;  // as owners are asked for it
inline constexpr uint8_t kNoTagIndex = 255;

struct SFX_attach_tag {
    bool operator==(const SFX_attach_tag&) const = default;

    uint8_t m_attach_type = ATTACHTYPE_LOCAL;
    uint8_t m_tag_index = 0;
    uint8_t m_linked_to_anim = 0;  // it belongs to the animation that started it
    uint8_t m_constant = 0;        // it is there as long as its owner
};

struct SFX_type {
    static constexpr uint8_t kMaxTags = 8;

    bool operator==(const SFX_type& other) const;  // unused tags don't count
    bool HasWorldAttachement() const;

    const RWSGUID* m_resourceId = nullptr;  // in the manager's table; null: a free slot
    SFX_attach_tag m_tag_array[kMaxTags];   // each gets an instance, but for a trail
    uint8_t m_num_tags = 0;
    SFX_type* m_child = nullptr;  // its instances sit on each instance of this type
};

inline void InitializeSFXType(SFX_type* type, const RWSGUID* resourceId) { *type = {resourceId, {}}; }
inline void CopySFXType(const SFX_type* from, SFX_type* to) { *to = *from; }

struct SFX_resource_animation {
    char m_animation_name[64] = "";  // without its ending, or "Constant"
    SFX_type* m_type = nullptr;      // never null
};

// Which type of a resource goes with which of its owner's animations.
struct SFX_add_info {
    static constexpr uint32_t kMaxAnimations = 24;

    SFX_resource_animation m_resource_animation[kMaxAnimations];
    uint32_t m_num_animations_in_resource = 0;
    const char* name = "";  // of the resource, which owns the text
};

}  // namespace Effects
