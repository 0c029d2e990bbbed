#include "game/System/BootMenu/CBootEntity.h"

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/Core/Debug.h"
#include "game/UI/Hud/LaunchZone.h"
#include "game/UI/Screens/Start/CBootSequence.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/StringHash.h"

namespace BootMenu {

const CBootEntity* CBootEntity::FindByName(const char* name) const {
    for (const auto& child : m_children) {
        const bool playable = child->m_type == eZone || child->m_type == eGame;
        if (playable && UTILS::StringsEqualCI(child->GetEntityName(), name)) return child.get();
        if (const CBootEntity* found = child->FindByName(name)) return found;
    }
    return nullptr;
}

const char* CBootEntity::FindSharedTexturesName(const char* zone) const {
    const CBootEntity* entity = FindByName(zone);
    if (!entity) RWS_WARNING("Can't find shared textures information!");
    return entity && !entity->m_textures.empty() ? entity->m_textures.c_str() : nullptr;
}

void CBootEntity::LaunchZone() const {
    if (m_type == eLink) {
        const CBootEntity* target = m_parent->FindByName(GetZoneName());
        RWS_ASSERT(target, "The link \"" << m_name << "\" leads nowhere");
        if (target) target->LaunchZone();
        return;
    }
    if (LoadSave::CLoadSaveManager::Exists()) LoadSave::CLoadSaveManager::GetInstance()->LeaveProfile();
    PersistantData::ClearSaveRoot();
    ProgressTracking::CGameStatTracker::GetInstance()->Reset();
    Characters::SetBlockPlayer2Join(false);
    UIScreenManager::GetInstance()->InstantTransitionToFrontEndDisabled();
    if (m_type == eZone) {
        // Whoever asks for one place wants to be there at once.
        Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, "StoryTold", 1, PersistantData::ESDG_Full);
        PersistantData::CEntry::CommitGroup(PersistantData::ESDG_Full);
        return HUD::LaunchZone(GetZoneName(), GetFilter(), 0);
    }
    if (CZoneManager::GetInstance()->GetActiveZone()) CZoneManager::GetInstance()->Dump(true, true);
    BootSequence::Start();
}

CBootEntity* CBootEntity::Add(eType type, const char* name) {
    return m_children.emplace_back(std::make_unique<CBootEntity>(type, name, this)).get();
}

void CBootEntity::SetZone(const char* zone, const char* filter, const char* textures) {
    m_zone = zone;
    m_filter = filter;
    m_textures = textures;
}

}  // namespace BootMenu
