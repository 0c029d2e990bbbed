// Keeps the areas that hurt whom they touch: blasts, shock waves, rings of fire. It grows, moves and ends them.
//
// A slot's number means its area only until that has ended, which all do with their zone.
#pragma once

#include "game/Objects/Weapons/CDamageArea.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"

namespace Weapons {

inline bool g_showRangeDamage = false;  // for developers: draws the areas

class CRangeDamageManager final : public RWS::Entity<CRangeDamageManager, RWS::CEventHandler> {
public:
    static constexpr int kMaxAreas = 48, kNoSlot = -1;

    // For the weapon manager.
    static void Initialize();
    static void Terminate();
    static CRangeDamageManager* GetInstance() { return s_instance; }  // null without one

    // Copies the record; the owner may be null. The area's slot, or kNoSlot when none is free.
    static int CreateDamageArea(const sRangeDamageArea_Info& info, Characters::CCharacterBehaviour* owner);
    void DestroyDamageArea(int slot);
    void ResetAreas();
    void Update(float seconds);

    int GetFreeSlot() const;
    CDamageArea* GetDamageArea(int slot);    // null unless it is active
    CDamageArea* GetDamageAreaEx(int slot);  // null only outside the table

private:
    CRangeDamageManager();

    friend Entity;
    static const RWS::AttributeTable<CRangeDamageManager> kAttributes;
    void SetOneHitKill(RWS::CMsg& msg);
    void OnTick(const RWS::MainLoop::sUpdateData& frame);

    static inline CRangeDamageManager* s_instance = nullptr;

    CDamageArea m_DamageAreas[kMaxAreas];
    float m_DamageMultiplier = 1;  // follows the cheat; no area asks
};

}  // namespace Weapons
