// Takes one companion at a time through its box, to the side where his leader is: from stone to stone and from platform
// to platform. The air hero may float across instead.
#pragma once

#include <vector>

#include "game/AI/SmartObject/CAiSmartObject.h"
#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace AI {

class CAiLavaPoolHelper final : public RWS::Entity<CAiLavaPoolHelper, CAiSmartObject> {
public:
    enum Status { sInactive, sSearching, sJumping };

    explicit CAiLavaPoolHelper(const RWS::CAttributePacket&) {}
    ~CAiLavaPoolHelper() override { Reset(nullptr); }
    void PostCreate(const RWS::CAttributePacket* packet) override;

    void UpdateController(Characters::CAIController* controller, float seconds) override;
    bool ShouldClampToNavMesh(Characters::CAIController* controller) override { return !Floats(*controller); }
    void Reset(Characters::CAIController*) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAiLavaPoolHelper> kAttributes;

    void OnTick();
    void OnRequest(RWS::CMsg& request);
    void Take(Characters::CAIController* controller);
    bool Holds(const NVec3& point) const;
    bool Floats(const Characters::CAIController& controller) const;
    AIPortal* FindTargetPortal(Characters::CAIController& controller) const;  // or null
    void UpdateFloatAcross(Characters::CAIController& controller, AIPortal& target);
    void UpdateJumpAcross(Characters::CAIController& controller, const AIPortal& start, const AIPortal& target);
    static RwMatrix GetSearchMatrix(const Characters::CAIController& controller);
    bool SearchFindTargetLocation(const Characters::CAIController& controller, const AIPortal& start,
                                  const AIPortal& target);
    void DrawSearch(const Characters::CAIController& controller) const;

    Status m_status = sInactive;
    RwBBox m_bbox;
    bool m_canFloat = true;
    AIPortal *m_pPortalA = nullptr, *m_pPortalB = nullptr;
    Characters::CAIController* m_pAiController = nullptr;  // which calls Reset before it ends
    std::vector<NavCellSelection> m_searchSelections;
    AILocation m_targetLocation;
};

}  // namespace AI
