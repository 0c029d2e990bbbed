#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/AI/Manager.h"
#include "game/Objects/InteractiveObjects/ObjectEvents.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

namespace Interaction {

static std::vector<CMovingPlatform*> g_movingPlatforms;  // the oldest first
static bool s_showJumpBoxes = false, s_showPlatforms = false;

const RWS::ClassId CMovingPlatform::kClassId = RWS::CClassFactory::Registrar<CMovingPlatform>("CMovingPlatform");

const RWS::AttributeTable<CMovingPlatform> CMovingPlatform::kAttributes = {
    {Physics::iMsgPhysicsTick, &CMovingPlatform::OnPhysicsTick},
    {RWS::iMsgRenderPrepared, &CMovingPlatform::ShowDetails, RWS::kForDevelopers},
    {ZoneMsg::ZoneActivate, &CMovingPlatform::OnZoneActivate},
    {ZoneMsg::ZoneDeactivate, &CMovingPlatform::ReleaseZoneResources},
    {Object::GetMovingPlatformsInBBox, &CMovingPlatform::OfferIfInBox},
    {0, RWS::Into<&CMovingPlatform::mPlatformName>},
    {1, RWS::Into<&CMovingPlatform::mPathNodeName>},
    {2, &CMovingPlatform::mSpeed},
    {3, &CMovingPlatform::mIsMoving},
    {4, &CMovingPlatform::mSnapsToStart},
    {5, &CMovingPlatform::mKillWhenSquash},
    {6, &CMovingPlatform::mStopAtEnd},
    {7, RWS::TextOrNull<&CMovingPlatform::mAudioCue>},
    {8, &CMovingPlatform::mStartMsg, &CMovingPlatform::Start},
    {9, &CMovingPlatform::mStopMsg, &CMovingPlatform::Stop},
    {10, &CMovingPlatform::mRefreshPortalsMsg, &CMovingPlatform::Refresh},
    {11, &CMovingPlatform::mEnableHazardMsg, &CMovingPlatform::EnableHazard},
    {12, &CMovingPlatform::mDisableHazardMsg, &CMovingPlatform::DisableHazard},
    {13, RWS::Choice<gNoNavMesh + 1, &CMovingPlatform::mPortalGeneration>},
    {14, &CMovingPlatform::mRespotOverride},
    {15,
     [](CMovingPlatform& self, const auto& command) {
         self.m_savedPosition.Read(command);
         self.m_savedMoving.Read(command);
     }},
    {16, 16 + kNumChecks - 1,
     +[](CMovingPlatform& self, const RWS::CAttributeCommand& command) { self.ReadCheck(command, 16); }},
    {24, [](CMovingPlatform& self, const auto& command) { self.AllowEnemies(command.GetAs_bool()); }},
    {25, [](CMovingPlatform& self, const auto& command) { self.SetVertOffset(command.GetAs_float()); }},
    {RWS::iMsgRunningTick},  // for the animation
};

CMovingPlatform::CMovingPlatform(const RWS::CAttributePacket& packet) : Entity(packet) {
    m_collisionGroup = Physics::eCollisionFilterKinematic;
    RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add("InteractiveObjects");
    RWS::DebugMenu::Add("Show Moving Platform JumpBox", s_showJumpBoxes, menu);
    RWS::DebugMenu::Add("Show Moving Platform", s_showPlatforms, menu);
}

CMovingPlatform::~CMovingPlatform() {
    m_savedPosition.Write(mCurrentPos);
    if (m_registeredWithAI) {
        AI::Manager::Instance()->UnRegisterMovingPlatform(this);
        AI::Manager::Instance()->UnRegisterPortalBuilder(this);
    }
    std::erase(g_movingPlatforms, this);
}

void CMovingPlatform::PostCreate(const RWS::CAttributePacket* packet) {
    CMovingGround::PostCreate(packet);
    GetColliderScale(&m_scale);
    SAnimationStart();
    m_savedMoving.Restore(mIsMoving);
    m_resumes = m_savedPosition.Restore(mCurrentPos) && mCurrentPos > 0;
    g_movingPlatforms.push_back(this);
}

void CMovingPlatform::CreateDefaultCollider() {
    RWS_ASSERT(GetPhysicsObjectsCount() > 0,
               "Interaction::CMovingPlatform::CreateDefaultCollider - Moving platforms must have bdyn asset");
    MeasureBody();
    const RwMatrix above{.pos = {0, 1, 0}};
    if (Physics::CPhysicsObject* sensor = CreateBoxCollider({m_physicsSize.x, 1, m_physicsSize.z}, &above, true, 0)) {
        sensor->SetNoContactResponse(true);
    }
}

CMovingPlatform* CMovingPlatform::GetMovingPlatform(uint32_t id) {
    for (CMovingPlatform* platform : g_movingPlatforms) {
        if (platform->mPlatformName.id == id) return platform;
    }
    return nullptr;
}

CMovePathNode* CMovingPlatform::GetPathNode() {
    if (!mPathNode) mPathNode = CMovePathNode::FindNode(mPathNodeName.id, mPathNodeName.text);
    return mPathNode.GetNativePointer();
}

void CMovingPlatform::EnableHazard() {
    if (AINavMesh* mesh = GetDynamicNavMesh()) mesh->flags |= AINavMesh::kHazard;
}

void CMovingPlatform::DisableHazard() {
    if (AINavMesh* mesh = GetDynamicNavMesh()) mesh->flags &= ~AINavMesh::kHazard;
}

static RwMatrix ScaledBy(RwMatrix place, const RwV3d& scale) {
    RwMatrixScale(&place, &scale, rwCOMBINEPRECONCAT);
    RwMatrixUpdate(&place);
    RwMatrixOptimize(&place);
    return place;
}

// Its box at each node; a ring is taken once.
std::vector<RwMatrix> CMovingPlatform::CollectPath() {
    std::vector<const CMovePathNode*> nodes;
    std::vector<RwMatrix> boxes;
    for (CMovePathNode* node = GetPathNode(); node && !std::ranges::count(nodes, node); node = node->GetNextNode()) {
        nodes.push_back(node);
        boxes.push_back(ScaledBy(*node->GetMatrix(), m_physicsSize));
    }
    return boxes;
}

void CMovingPlatform::OnZoneActivate() {
    if (!GetPathNode()) return;
    if (mPortalGeneration != gNoNavMesh) CreateMesh(CollectPath(), mPortalGeneration == gOverlap);
    if (GetDynamicNavMesh() && mRespotOverride) GetDynamicNavMesh()->flags |= AINavMesh::kAlwaysSafe;
    if (!std::exchange(m_registeredWithAI, true)) {
        AI::Manager::Instance()->RegisterMovingPlatform(this);
        AI::Manager::Instance()->RegisterPortalBuilder(this);
    }
    RwMatrix place;
    mPathNode->GetPositionOnPath(mCurrentPos, place);
    UpdateDynamicMeshPosition(place);
    if (m_resumes) MoveTo(place);
}

void CMovingPlatform::OnPhysicsTick(RWS::CMsg& msg) {
    mRealVel = {};
    if (mIsMoving && GetPathNode()) Travel(static_cast<const Physics::SPhysicsUpdateData*>(msg.pData)->m_timeStep);
    if (mPortalGeneration == gBuilder) RefreshPortals();
}

// The mesh first: riders whom the computer leads are kept on it, where it is now.
void CMovingPlatform::Travel(float seconds) {
    RwMatrix place;
    const bool atEnd = mPathNode->GetPositionOnPath(mCurrentPos, place);
    UpdateDynamicMeshPosition(place);
    mRealVel = place.pos - GetNVecPos();
    MoveTo(place);
    for (size_t i = 0; i < m_prevInteractiveObjects.size(); ++i) {
        HandleCarryInteraction(m_prevInteractiveObjects[i], mRealVel);
    }
    if (mSpeed < 0 || !atEnd) mCurrentPos = std::max(mCurrentPos + mSpeed * seconds, 0.0f);
    if (atEnd && mSnapsToStart) {
        mCurrentPos = 0;
    } else if (atEnd && mStopAtEnd) {
        Stop();
    }
}

void CMovingPlatform::MoveTo(const RwMatrix& place) {
    const RwMatrix scaled = ScaledBy(place, m_scale);
    Respot(&scaled, &place);
}

void CMovingPlatform::UpdateDynamicMeshPosition(const RwMatrix& place) {
    if (AINavMesh* mesh = GetDynamicNavMesh()) AI::SetNavMeshMatrix(mesh, ScaledBy(place, {1, 1, 1}));
}

void CMovingPlatform::GetBoundBox(RwBBox& box) const {
    const RwMatrix cube = ScaledBy(*GetMatrix(), m_physicsSize);
    NVec3 reach;
    for (const RwV3d& edge : {cube.right, cube.up, cube.at}) {
        reach += NVec3(std::abs(edge.x), std::abs(edge.y), std::abs(edge.z)) / 2;
    }
    box.inf = GetNVecPos() - reach;
    box.sup = GetNVecPos() + reach;
}

void CMovingPlatform::OfferIfInBox(RWS::CMsg& msg) {
    auto* search = static_cast<GetMovingPlatformsInBBoxParams*>(msg.pData);
    if (!search) return;
    const auto liesBeyond = [](const RwBBox& a, const RwBBox& b) {
        return a.inf.x > b.sup.x || a.inf.y > b.sup.y || a.inf.z > b.sup.z;
    };
    RwBBox box;
    GetBoundBox(box);
    if (!liesBeyond(box, search->searchBox) && !liesBeyond(search->searchBox, box)) search->platforms.push_back(this);
}

void CMovingPlatform::ShowDetails() {
    if (s_showJumpBoxes) {
        RwBBox box;
        GetBoundBox(box);
        constexpr float kHalfJump = 3, kHalfJumpHeight = 0.5f;
        DebugLib::Box(NVec3(box.inf) - NVec3(kHalfJump, 0, kHalfJump),
                      NVec3(box.sup) + NVec3(kHalfJump, kHalfJumpHeight, kHalfJump), DebugLib::g_colYellow);
    }
    if (!s_showPlatforms) return;
    const auto [x, y, z] = GetNVecPos();
    DebugLib::PrintXYZ(x, y, z, "Pos: %.4f, %.4f, %.4f", x, y, z);
    DebugLib::PrintXYZ(x, y + 0.5f, z, "Speed: %.4f", mRealVel.Length());
    if (GetPathNode()) DebugLib::PrintXYZ(x, y + 1, z, "Path Pos: %.4f", mCurrentPos);
}

}  // namespace Interaction
