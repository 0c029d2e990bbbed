// A thing in a level that takes a companion over a gap which no path crosses, between two named portals.
//
// While it holds a controller, that one doesn't think and follows no path: it calls UpdateController in each tick, and
// Reset when something else wants it. The object answers that with EndSmartObject; so does it before it ends.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct AIPortal;
namespace Characters {
class CAIController;
class CCharacterBehaviour;
}  // namespace Characters

namespace AI {

class CAiSmartObject;

// "ActivateSmartObject": somebody's path leads through a portal that needs help. Who accepts gets him from the sender.
struct ActivateSmartObjectParams {
    bool accept = false;
    AIPortal* p_startPortal = nullptr;
    CAiSmartObject* p_aiSmartObject = nullptr;
    Characters::CCharacterBehaviour* p_characterBehaviour = nullptr;
};

class CAiSmartObject : public RWS::Entity<CAiSmartObject, CBaseBehaviour> {
public:
    virtual void UpdateController(Characters::CAIController*, float /*seconds*/) {}
    virtual bool ShouldClampToNavMesh(Characters::CAIController*) { return true; }
    virtual void Reset(Characters::CAIController*) {}

    bool Allowed(const Characters::CAIController* controller) const;  // only the four heroes can be
    const char* GetPortalAName() const { return mp_portalA; }
    const char* GetPortalBName() const { return mp_portalB; }

protected:
    CAiSmartObject() = default;  // it hears the running tick and "ActivateSmartObject"

    // The controller of the one who asks; null when he has been served, or isn't allowed.
    Characters::CAIController* GetApplicant(const RWS::CMsg& request) const;
    void Accept(RWS::CMsg& request);
    bool IsFreeCompanion(const Characters::CAIController* controller) const;  // allowed, and held by nobody

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAiSmartObject> kAttributes;

    const char *mp_portalA = "", *mp_portalB = "";
    bool m_allowTOE = true, m_allowTOA = true, m_allowTOS = true, m_allowTOF = true;
};

}  // namespace AI
