// A sphere that hurts whom it touches, each body once. The one who is touched tells it, with DoHit.
//
// It is a slot of the range-damage manager. Rings and columns are spheres as well: a ring hurts in its middle too.
#pragma once

#include "game/Objects/Combat/CCollisionContext.h"
#include "game/Objects/Weapons/sRangeDamageArea_Info.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"

class cDistortion;

namespace Weapons {

class CDamageArea final : public Physics::CPhysicsObjectsHolder, public Combat::CCollisionContext {
public:
    static constexpr uint32_t kMaxHits = 64;  // then it is harmless

    CDamageArea();
    ~CDamageArea() override;
    Combat::CCollisionContext* GetCollisionContext(unsigned kind) override;

    void DoHit(Physics::CPhysicsObject* victimsBody, Characters::CCharacterBehaviour* victim, const RwV3d& position,
               const RwV3d& normal);
    // For things that can be smashed: they suit every target.
    void DoHit(Physics::CPhysicsObject* thingsBody, Combat::CDamageReceiver* thing, const RwV3d&, const RwV3d&);
    void ClearHitList() { m_numHits = 0; }

    bool IsActive() const { return m_active; }
    Characters::CCharacterBehaviour* GetOwner() const { return m_owner.GetNativePointer(); }  // a shot's has none
    const sRangeDamageArea_Info& GetInfo() const { return m_damageArea; }

private:
    friend class CRangeDamageManager;

    void Open(const sRangeDamageArea_Info& info, Characters::CCharacterBehaviour* owner);
    void Close();
    void Update(float seconds);
    bool UpdateZone(float seconds);  // true: it is finished
    void FitSphere();
    void Draw() const;

    bool Targets(const Characters::CCharacterBehaviour& character) const;
    bool AddHit(const Physics::CPhysicsObject* body);  // false for one that it has hit, and when the list is full
    DamageStruct DescribeBlow() const;

    bool m_active = false;
    sRangeDamageArea_Info m_damageArea;
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_owner;
    OwnedPtr<cDistortion> m_pDistortionEffect;                // the area lasts as long as it does
    const Physics::CPhysicsObject* m_hitList[kMaxHits] = {};  // only compared: they may be gone
    uint32_t m_numHits = 0;
};

}  // namespace Weapons
