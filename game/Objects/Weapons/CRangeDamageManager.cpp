/*
 * Hands out slots in a fixed table of damage areas and keeps those areas going. A creation puts
 * the record into the first inactive slot and returns its number. Each running tick then updates
 * the area, until it ends, is destroyed by number, or the zone's deactivation closes the whole
 * table. Numbers are reused, so one kept after its area has ended may later mean another area.
 */
#include "game/Objects/Weapons/CRangeDamageManager.h"

#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainLoop.h"

namespace Weapons {

const RWS::AttributeTable<CRangeDamageManager> CRangeDamageManager::kAttributes = {
    {RWS::iMsgRunningTick, &CRangeDamageManager::OnTick},
    {ZoneMsg::ZoneDeactivate, &CRangeDamageManager::ResetAreas},
    {"CheatMsg_OneHitKill", &CRangeDamageManager::SetOneHitKill},
};

void CRangeDamageManager::Initialize() {
    if (!s_instance) s_instance = new CRangeDamageManager;
}

// The pointer is cleared before the object is deleted, so code reached from the destructor already
// finds no instance.
void CRangeDamageManager::Terminate() { delete std::exchange(s_instance, nullptr); }

CRangeDamageManager::CRangeDamageManager() {
    RWS::DebugMenu::Add("Show Damage Areas", g_showRangeDamage, RWS::DebugMenu::Add("Character"));
}

void CRangeDamageManager::SetOneHitKill(RWS::CMsg& msg) {
    constexpr float kDeadly = 10000;
    m_DamageMultiplier = msg.pData ? kDeadly : 1;
}

void CRangeDamageManager::OnTick(const RWS::MainLoop::sUpdateData& frame) { Update(frame.FrameTick); }

int CRangeDamageManager::CreateDamageArea(const sRangeDamageArea_Info& info, Characters::CCharacterBehaviour* owner) {
    // Without an instance the answer is kNoSlot, the same as for a full table.
    const int slot = s_instance ? s_instance->GetFreeSlot() : kNoSlot;
    if (slot != kNoSlot) s_instance->m_DamageAreas[slot].Open(info, owner);
    return slot;
}

void CRangeDamageManager::DestroyDamageArea(int slot) {
    // An inactive slot is accepted too and closed again; only a number outside 0 to 47 is
    // reported.
    if (CDamageArea* area = GetDamageAreaEx(slot)) {
        area->Close();
    } else {
        RWS::cdbg << "Invalid handle passed to DestroyDamageArea (" << slot << ")\n";
    }
}

void CRangeDamageManager::ResetAreas() {
    for (CDamageArea& area : m_DamageAreas) area.Close();
}

void CRangeDamageManager::Update(float seconds) {
    for (CDamageArea& area : m_DamageAreas) {
        area.Update(seconds);
        // Asked after the update, so an area that ended in this tick is not drawn.
        if (kDeveloper && g_showRangeDamage && area.IsActive()) area.Draw();
    }
}

int CRangeDamageManager::GetFreeSlot() const {
    // The lowest number wins: with slots 0 and 2 active, the answer is 1.
    for (int slot = 0; slot < kMaxAreas; ++slot) {
        if (!m_DamageAreas[slot].IsActive()) return slot;
    }
    return kNoSlot;
}

CDamageArea* CRangeDamageManager::GetDamageArea(int slot) {
    CDamageArea* area = GetDamageAreaEx(slot);
    return area && area->IsActive() ? area : nullptr;
}

CDamageArea* CRangeDamageManager::GetDamageAreaEx(int slot) {
    return slot >= 0 && slot < kMaxAreas ? &m_DamageAreas[slot] : nullptr;
}

}  // namespace Weapons
