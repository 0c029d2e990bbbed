#include "game/Objects/Triggers/Areas/KillBox.h"

#include "game/AI/Manager.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId KillBox::kClassId = RWS::CClassFactory::Registrar<KillBox>("KillBox");

const RWS::AttributeTable<KillBox> KillBox::kAttributes = {
    {0, &KillBox::m_damage},
    {1, &KillBox::m_markAsHazard},
    {2, &KillBox::m_refreshHazard},
    {3, &KillBox::m_wholeMesh},
    {4, RWS::Choice<Characters::eFlinch_SetFire + 1, &KillBox::m_flinchType>},
};

void KillBox::HandleEvents(RWS::CMsg& msg) {
    AreaTriggerBase::HandleEvents(msg);
    if (!m_refreshHazard || !(msg == RWS::iMsgRunningPreTick)) return;
    ClearHazardCells();
    MarkCellsAsHazard(IsActive());
}

void KillBox::EnterEvent(RWS::CEventHandler* activator) {
    InflictDamage hit{.damage = m_damage, .flinchType = m_flinchType};
    RWS::SendMsgToEventHandler(Characters::InflictDamageEvent, &hit,
                               static_cast<Activator*>(activator)->GetBaseBehaviour());
}

void KillBox::MarkCellsAsHazard(bool hazard) {
    if (!m_markAsHazard) return;
    std::vector<AI::NavCellSelection> selections;
    AI::GetCellsInCube(AI::Manager::Instance()->GetAIData(), *GetMatrix(), selections);
    for (const auto& [mesh, cells] : selections) {
        if (hazard && m_wholeMesh) {
            mesh->flags |= AINavMesh::kHazard;
            m_hazardMeshes.push_back(mesh);
        }
        for (AINavCell* cell : cells) {
            if (hazard) {
                cell->flags |= AINavCell::kHazard;
                m_hazardCells.push_back({mesh, cell});
            } else {
                cell->flags &= ~AINavCell::kHazard;
                std::erase(m_hazardCells, MarkedCell{mesh, cell});
            }
        }
    }
}

// A platform takes its mesh along when it goes.
void KillBox::ClearHazardCells() {
    const AIHeader* navigation = AI::Manager::Instance()->GetAIData();
    for (const auto& [mesh, cell] : m_hazardCells) {
        if (AI::HoldsMesh(navigation, mesh)) cell->flags &= ~AINavCell::kHazard;
    }
    for (AINavMesh* mesh : m_hazardMeshes) {
        if (AI::HoldsMesh(navigation, mesh)) mesh->flags &= ~AINavMesh::kHazard;
    }
    m_hazardCells.clear();
    m_hazardMeshes.clear();
}

}  // namespace Triggers
