/*
 * Takes the wanted flag from an attribute and builds the key from identifier and suffix, anew at
 * each call.
 */
#include "game/PersistantData/SavedState.h"

#include <cstdio>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"

namespace Settings {

void SavedState::Read(const RWS::CAttributeCommand& wanted) { m_wanted = wanted.GetAs_bool(); }

SavedState::Key SavedState::GetKey() const {
    char id[48];
    RWS::GUIDToStr(id, sizeof id, m_owner.GetInstanceId());
    Key key;
    // A longer text is cut to 79 characters and stays terminated.
    std::snprintf(key.text, sizeof key.text, "%s%s", id, m_suffix);
    return key;
}

}  // namespace Settings
