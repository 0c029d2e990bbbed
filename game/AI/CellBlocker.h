// A box whose navigation cells a level closes and opens by message. It begins open, and its cells stay where they are.
//
// It can mark them as hazards, or as no place to come back to, instead. Marks are cleared whoever has set them.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/cAIBlocker.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace AI {

class CellBlocker : public RWS::Entity<CellBlocker, CBaseBehaviour>, public cAIBlocker {
public:
    explicit CellBlocker(const RWS::CAttributePacket&) {}
    ~CellBlocker() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    void ProcessBlocking(bool block);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CellBlocker> kAttributes;
    void Block() { ProcessBlocking(true); }
    void Release() { ProcessBlocking(false); }
    void MarkCells(bool mark);
    void Draw(const RWS::MainLoop::sUpdateData& frame);

    RWS::CEventId m_msgBlockCells, m_msgClearCells;
    const AIHeader* m_navigation = nullptr;  // whose cells they are
    std::vector<NavCellSelection> m_cells;
    bool m_hazard = false, m_noRespot = false, m_doneBlock = false;
};

}  // namespace AI
