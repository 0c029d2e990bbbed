/*
 * Compares two kinds of effect and searches one for a tag fixed in the world, reading only the
 * first m_num_tags entries of the tag array.
 */
#include "game/Objects/Effects/Instances/SFX_type.h"

#include <algorithm>

namespace Effects {

// Resource and child are compared by address, not by content.
bool SFX_type::operator==(const SFX_type& other) const {
    return m_resourceId == other.m_resourceId && m_child == other.m_child && m_num_tags == other.m_num_tags &&
           std::equal(m_tag_array, m_tag_array + m_num_tags, other.m_tag_array);
}

bool SFX_type::HasWorldAttachement() const {
    return std::any_of(m_tag_array, m_tag_array + m_num_tags,
                       [](const SFX_attach_tag& tag) { return tag.m_attach_type == ATTACHTYPE_WORLD; });
}

}  // namespace Effects
