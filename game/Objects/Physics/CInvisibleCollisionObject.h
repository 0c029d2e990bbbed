// A box that nobody sees and that stops the kinds of characters that its filter names. It is as large as the entity's
// scale, and can close the navigation cells under it while it is switched on.
//
// It always writes down whether it was switched on or off, and begins like that when the data wants it.
#pragma once

#include <vector>

#include "game/Objects/Characters/CCharacterFilter.h"
#include "game/Objects/Physics/CCollisionObject.h"
#include "game/PersistantData/SavedState.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/cAIBlocker.h"

namespace Physics {

class CInvisibleCollisionObject : public CBaseBehaviour,
                                  public CCollisionObject,
                                  public AI::cAIBlocker,
                                  public Characters::CCharacterFilter {
public:
    ~CInvisibleCollisionObject() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleSystemCommands(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    bool WantsCollision(CPhysicsObjectsHolder* other) override;
    const RwMatrix* GetCollisionObjectMatrix() const override { return GetMatrix(); }

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CInvisibleCollisionObject> kAttributes;
    void Switch(bool active);
    void ProcessBlocking(bool block);

    std::vector<AI::NavCellSelection> m_cells;  // under the box
    AIHeader* m_navigation = nullptr;           // whose cells these are
    bool m_doneBlock = false;
    bool mBlockNav = false;
    Settings::SavedState m_savedCollisionActive{*this, "_CollisionActive"};
};

}  // namespace Physics
