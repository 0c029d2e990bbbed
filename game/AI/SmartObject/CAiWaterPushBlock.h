// Takes companions over water by a block that has been pushed into it: onto the block while their leader is on neither
// bank, where each kind of hero has his own corner, and on to the bank where he is. It may hold several at once.
#pragma once

#include "game/AI/SmartObject/CAiSmartObject.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "libs/VuxAI/NavMesh/AILocation.h"

namespace Interaction {
class CPushObject;
}

namespace AI {

// The portal pairs that it makes between the banks and the block.
inline constexpr char sc_portalPlacedA[] = "WaterPushBlockDynamicPortalA";
inline constexpr char sc_portalPlacedB[] = "WaterPushBlockDynamicPortalB";

class CAiWaterPushBlock final : public RWS::Entity<CAiWaterPushBlock, CAiSmartObject> {
public:
    enum Jump { jmpNone, jmpSingle, jmpDouble };

    explicit CAiWaterPushBlock(const RWS::CAttributePacket&) {}
    ~CAiWaterPushBlock() override;

    void UpdateController(Characters::CAIController* controller, float seconds) override;
    void Reset(Characters::CAIController* controller) override;
    static Jump InRangeForJump(const NVec3& from, const AILocation& landing);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAiWaterPushBlock> kAttributes;

    void OnTick();
    void OnRequest(RWS::CMsg& request);
    void FindBlock();
    AINavMesh* GetBlockMesh() const;  // or null
    AILocation FindCornerFor(const Characters::CAIController& controller) const;

    const char* m_pBlockId = nullptr;
    AIPortal *m_pPortalA = nullptr, *m_pPortalB = nullptr;
    RWS::WeakPtr<Interaction::CPushObject> m_pPushObject;
};

}  // namespace AI
