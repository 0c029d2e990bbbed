// A box that hurts who comes in, as often as its logic says, and tells the AI to keep out while it is enabled.
//
// The marks lie in the navigation data itself, so it takes them back when it goes. One that refreshes them follows its
// entity. Whole meshes stay marked when it is merely disabled, unless it refreshes.
#pragma once

#include "game/Objects/Combat/DamageStruct.h"
#include "game/Objects/Triggers/Areas/AreaTriggerBoxLogic.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace Triggers {

class KillBox : public RWS::Entity<KillBox, AreaTriggerBoxLogic> {
public:
    ~KillBox() override { ClearHazardCells(); }
    void HandleEvents(RWS::CMsg& msg) override;
    void EnterEvent(RWS::CEventHandler* activator) override;

private:
    struct MarkedCell {
        AINavMesh* mesh;
        AINavCell* cell;
        bool operator==(const MarkedCell&) const = default;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<KillBox> kAttributes;
    void OnEnabled() override { MarkCellsAsHazard(true); }
    void OnDisabled() override { MarkCellsAsHazard(false); }
    void MarkCellsAsHazard(bool hazard);
    void ClearHazardCells();

    float m_damage = 0;
    Characters::eFlinchType m_flinchType = Characters::eFlinch_None;
    bool m_markAsHazard = true, m_refreshHazard = false, m_wholeMesh = false;
    std::vector<MarkedCell> m_hazardCells;
    std::vector<AINavMesh*> m_hazardMeshes;
};

}  // namespace Triggers
