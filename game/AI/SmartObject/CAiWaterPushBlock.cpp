/*
 * Brings companions to a pushed block and off it again by single and double jumps. OnTick finds
 * the block, links it to both banks with portals, and takes the free companions standing on it;
 * OnRequest accepts those whose path leads to one of these portals. UpdateController then decides
 * for each from where the leader stands. Nothing is stored per companion, so the same object can
 * serve several.
 */
#include "game/AI/SmartObject/CAiWaterPushBlock.h"

#include <string_view>

#include "game/AI/AIEvents.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Moving/CPushObject.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace AI {

using Characters::CAIController;

const RWS::ClassId CAiWaterPushBlock::kClassId = RWS::CClassFactory::Registrar<CAiWaterPushBlock>("CAiWaterPushBlock");

const RWS::AttributeTable<CAiWaterPushBlock> CAiWaterPushBlock::kAttributes = {
    {0, RWS::TextOrNull<&CAiWaterPushBlock::m_pBlockId>},
    {RWS::iMsgRunningTick, &CAiWaterPushBlock::OnTick},
    {ActivateSmartObject, &CAiWaterPushBlock::OnRequest},
};

// The object keeps no list of those it holds, so it has to ask each controller.
CAiWaterPushBlock::~CAiWaterPushBlock() {
    for (CAIController* controller : Manager::Instance()->GetAIControllers()) {
        if (controller->GetSmartObject() == this) Reset(controller);
    }
}

// The weak pointer can lose its block at run time, so callers must expect null each time.
AINavMesh* CAiWaterPushBlock::GetBlockMesh() const { return m_pPushObject ? m_pPushObject->GetNavMesh() : nullptr; }

void CAiWaterPushBlock::OnTick() {
    if (!m_pPushObject) FindBlock();
    const AINavMesh* block = GetBlockMesh();
    if (!block) return;
    for (CAIController* controller : Manager::Instance()->GetAIControllers()) {
        const bool isOnIt = controller->GetCurrentAILocation().p_navMesh == block;
        // There is no return after the first one, as several may be held together.
        if (isOnIt && IsFreeCompanion(controller)) controller->BeginSmartObject(this);
    }
}

// The sea hero swims.
void CAiWaterPushBlock::FindBlock() {
    constexpr unsigned kFlags = AIPortal::kEnabled | AIPortal::kSmartObject | AIPortal::kForAirHero |
                                AIPortal::kForEarthHero | AIPortal::kForForestHero | AIPortal::kBuiltAtRunTime;
    Interaction::CPushObject* block = Interaction::FindPushObject(m_pBlockId);
    if (!block || !block->GetNavMesh()) return;
    // Set only once the block has a mesh, so OnTick keeps trying until then. From here on it stops
    // calling, and the portals are looked up and linked just once for this block.
    m_pPushObject = block;
    m_pPortalA = Manager::Instance()->FindPortalByName(GetPortalAName(), nullptr, nullptr);
    m_pPortalB = Manager::Instance()->FindPortalByName(GetPortalBName(), nullptr, nullptr);
    if (!m_pPortalA || !m_pPortalB) return;
    // The pairs get fixed names, by which OnRequest recognises them later.
    CreateAIPortalPair(GetPortalCells(*m_pPortalA), block->GetNavMeshCells(), kFlags, kFlags, sc_portalPlacedA, nullptr,
                       nullptr);
    CreateAIPortalPair(GetPortalCells(*m_pPortalB), block->GetNavMeshCells(), kFlags, kFlags, sc_portalPlacedB, nullptr,
                       nullptr);
}

void CAiWaterPushBlock::OnRequest(RWS::CMsg& request) {
    if (!GetApplicant(request)) return;
    const AIPortal* portal = static_cast<const ActivateSmartObjectParams*>(request.pData)->p_startPortal;
    const std::string_view name = portal ? portal->name : "";
    // These compare the text, not the pointers.
    if (name == GetPortalAName() || name == GetPortalBName() || name == sc_portalPlacedA || name == sc_portalPlacedB) {
        Accept(request);
    }
}

void CAiWaterPushBlock::Reset(CAIController* controller) {
    if (controller) controller->EndSmartObject(this);
}

static bool StandsBeside(const CAIController& controller, const AIPortal* portal) {
    // Being beside a portal means sharing its mesh, at whatever distance. The last valid location
    // is used, so a moment without one changes nothing.
    return portal && controller.GetLastValidAILocation().p_navMesh == portal->p_parent;
}

void CAiWaterPushBlock::UpdateController(CAIController* controller, float) {
    controller->GetOwner()->SetMovementSpeed(0);
    const CAIController* leader = controller->GetFollowing() ? controller->GetFollowing()->GetAIController() : nullptr;
    // Without a leader, or in mid-jump, he stays held and simply waits.
    if (!leader || controller->IsJumping()) return;

    AILocation landing;
    // Bank A is tested first, so it wins if both portals lie on one mesh.
    const bool toA = StandsBeside(*leader, m_pPortalA);
    if (toA || StandsBeside(*leader, m_pPortalB)) {
        AIPortal* bank = toA ? m_pPortalA : m_pPortalB;
        // He is on the leader's bank already, so the help is over.
        if (StandsBeside(*controller, bank)) return Reset(controller);
        cCustomNavFilter* filter = toA ? static_cast<cCustomNavFilter*>(&sc_blockerCheck) : controller->GetNavFilter();
        landing = {bank->p_parent, GetBestJumpTargetCell(controller->GetPos(), bank, filter)};
    } else if (controller->GetLastValidAILocation().p_navMesh != GetBlockMesh()) {
        landing = FindCornerFor(*controller);
    }
    // If the leader is on neither bank and he is on the block already, landing is still empty;
    // that gives jmpNone, and he stays where he is.
    const Jump jump = InRangeForJump(controller->GetPos(), landing);
    if (jump != jmpNone) controller->DoJump(landing, jump == jmpDouble);
}

AILocation CAiWaterPushBlock::FindCornerFor(const CAIController& controller) const {
    constexpr float kHeight = 2;  // in the world
    static constexpr struct {
        Characters::E_CharacterFilter type;
        float x, z;  // shares of the block's size, from its middle
    } kCorners[] = {
        {Characters::E_CharacterFilter_ThrennOfEarth, -0.25f, 0.25f},
        {Characters::E_CharacterFilter_ThrennOfAir, -0.25f, -0.25f},
        {Characters::E_CharacterFilter_ThrennOfForrest, 0.25f, -0.25f},
        {Characters::E_CharacterFilter_ThrennOfSea, 0.25f, 0.25f},
    };
    AINavMesh* block = GetBlockMesh();
    for (const auto& [type, x, z] : kCorners) {
        if (!block || type != controller.GetOwner()->GetCharacterType()) continue;
        const NVec3 size = m_pPushObject->GetPhysicsSize();
        // The shares are scaled by the block's size in its own space and then taken to the world.
        // On a block of 4 by 4, the first corner is at x = -1, z = 1.
        const NVec3 point = GetWorldPos(block, NVec3(x * size.x, 0, z * size.z));
        return {block, GetClosestFreeCell({point.x, kHeight, point.z}, block, nullptr)};
    }
    // Reached without a block or for a type not in the table; InRangeForJump turns the empty
    // location down.
    return {};
}

CAiWaterPushBlock::Jump CAiWaterPushBlock::InRangeForJump(const NVec3& from, const AILocation& landing) {
    constexpr float kNearest = 0.5f, kLongestSingle = 5, kLongestDouble = 10;
    if (!landing.p_navMesh || !landing.p_navCell || landing.p_navCell->flags & AINavCell::kHazard) return jmpNone;
    const float distanceSq = from.SquareDistance(GetWorldPos(landing.p_navMesh, landing.p_navCell->GetSafestPoint()));
    // Squares save the root. A distance of 0.5 or less counts as there already and 10 or more as
    // too far; 4 gives 16 < 25, a single jump, while exactly 5 needs a double.
    if (distanceSq <= kNearest * kNearest || distanceSq >= kLongestDouble * kLongestDouble) return jmpNone;
    return distanceSq < kLongestSingle * kLongestSingle ? jmpSingle : jmpDouble;
}

}  // namespace AI
