/*
 * Flies a camera along a chain of nodes and tells the game when the sequence starts and ends. A
 * selection message leads to BeginSequence, which prepares the curves and takes the first node.
 * Each update then waits at the node, sends its message, travels to the next and makes that the
 * current one, until none follows and EndSequence runs. Select and DeSelect frame the flight: they
 * switch AI, player controls, HUD and sound mix off and on.
 */
#include "game/Objects/Cameras/Fma/CFmaCamera.h"

#include "game/AI/Manager.h"
#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/CameraTime.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Manager.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MatrixInterpolator.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace Camera {

const RWS::ClassId CFmaCamera::kClassId = RWS::CClassFactory::Registrar<CFmaCamera>("CFmaCamera");

const RWS::AttributeTable<CFmaCamera> CFmaCamera::kAttributes = {
    {0, &CFmaCamera::m_msgStartNode, CFmaCameraNode::kMsgFormat},
    {1, &CFmaCamera::m_msgEndMessage},
    {4, &CFmaCamera::m_useBorders},
    {5, &CFmaCamera::m_IsSlowMoCam},
    {6, &CFmaCamera::m_SlowMoTargetSpeed},
    {7, &CFmaCamera::m_SlowMoInTime},
    {8, &CFmaCamera::m_SlowMoOutTime},
    {9, &CFmaCamera::m_Smooth},
    {10, &CFmaCamera::m_SmoothFactor},
    {11, &CFmaCamera::m_pauseFriendlyAI},
    {12, &CFmaCamera::m_pausePlayerControls},
    {13, &CFmaCamera::m_pauseEnemyAI},
    {14, RWS::TextOrNull<&CFmaCamera::m_mixerSettings>},
};

static void QueueIfNamed(const RWS::CEventId& id, RWS::CEventHandler* sender) {
    if (id.GetRecord()) RWS::QueueMsg(RWS::CMsg(id), sender);
}

// Starts at from when t is 0 and reaches to when t is 1, with the last two vectors as its
// velocities there. At 0.5 it is the midpoint plus an eighth of leaving minus an eighth of
// arriving.
static NVec3 Hermite(float t, const NVec3& from, const NVec3& to, const NVec3& leaving, const NVec3& arriving) {
    const float square = t * t, cube = square * t;
    return from + (to - from) * (3 * square - 2 * cube) + leaving * (cube - 2 * square + t) +
           arriving * (cube - square);
}

CFmaCamera::CFmaCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {
    ReplaceLinkedMsg(m_msgSequence, "StartFMAEvent");
}

CFmaCamera::~CFmaCamera() { CCameraDirector::Instance()->RemoveCamera(this); }

void CFmaCamera::HandleEvents(RWS::CMsg& msg) {
    CBaseCamera::HandleEvents(msg);
    // The base has handled the message first, so IsSelected tells whether this camera is now the
    // chosen one.
    if ((msg == m_Msg_Selected || msg == m_Msg_SmoothSelected) && IsSelected()) BeginSequence();
    // The start carries data and the end doesn't. Once the start has come through the queue, the
    // end may be sent directly.
    if (msg == m_msgSequence && msg.pData) m_startIsQueued = false;
}

void CFmaCamera::Select() {
    CBaseCamera::Select();
    UpdateAiEnabledState(false);
    if (m_pausePlayerControls) RWS::SendMsg("DisablePlayerControl");
    if (auto* hud = UIComponents::CUIHud::GetInstance()) hud->SetVisible(false);
    Audio::Manager& audio = *Audio::Manager::Instance();
    if (m_mixerSettings) audio.SetMixerSettings(audio.GetMixerSettings(m_mixerSettings), true, false);
}

void CFmaCamera::DeSelect() {
    CBaseCamera::DeSelect();
    SetCurrentNode(nullptr);  // it is still updated during a blend, and must not end a second time
    if (m_useBorders) {
        TellSequenceOver();
        QueueIfNamed(m_msgNotifyEnded, nullptr);  // also when this camera is gone by then
        RWS::SendMsg("MsgDisableCutsceneVisibility");
    }
    // Only a slow motion camera has a speed to give back; it returns to 1 over the level's own
    // time.
    if (m_IsSlowMoCam) RWS::MainLoop::Logic::SetTargetTimeModifier(1, m_SlowMoOutTime);
    UpdateAiEnabledState(true);
    if (m_pausePlayerControls) RWS::SendMsg("EnablePlayerControl");
    if (auto* hud = UIComponents::CUIHud::GetInstance()) hud->SetVisible(true);
    Audio::Manager& audio = *Audio::Manager::Instance();
    // If something else has changed the mix since Select, that one stays.
    if (m_mixerSettings && audio.GetCurrentMixer() == audio.GetMixerSettings(m_mixerSettings)) {
        audio.SetMixerSettings(audio.GetMixerSettings("Default"), true, false);
    }
}

void CFmaCamera::UpdateAiEnabledState(bool enabled) const {
    AI::Manager& manager = *AI::Manager::Instance();
    if (m_pauseFriendlyAI) manager.SetPlayersEnabled(enabled);
    if (m_pauseEnemyAI) manager.SetEnemiesEnabled(enabled);
    // Goes over a copy, so that a controller which changes the manager's list when it is switched
    // can't upset the loop.
    for (Characters::CAIController* controller : std::vector(manager.GetAIControllers())) {
        if (controller->IsPlayer() ? m_pauseFriendlyAI : m_pauseEnemyAI) controller->SetEnabled(enabled);
    }
}

void CFmaCamera::BeginSequence() {
    constexpr float kAtOnce = 0.01f;
    // Built at each start, from where the nodes are now. A smooth flight reads the tangents that
    // this writes into them.
    BuildNodeList();
    SetCurrentNode(CFmaCameraNode::Find(m_msgStartNode));
    if (m_useBorders) {
        // Set before the message is queued: an end that comes before the start is delivered must
        // see it and queue up behind.
        m_startIsQueued = true;
        RWS::QueueMsg(RWS::CMsg(m_msgSequence, RWS::MsgWordFromInt(true)), this);
        QueueIfNamed(m_msgNotifyStart, this);
        RWS::SendMsg("MsgEnableCutsceneVisibility");
    }
    // A camera without slow motion also sets the speed, to 1, and so ends a slow motion that still
    // runs.
    RWS::MainLoop::Logic::SetTargetTimeModifier(m_IsSlowMoCam ? m_SlowMoTargetSpeed : 1,
                                                m_IsSlowMoCam ? m_SlowMoInTime : kAtOnce);
    RWS_ASSERT(m_pThisNode, GetDebugName() << ": its start node doesn't answer");
    // The end message goes out even without a start node, so that a level waiting for it can go
    // on.
    if (!m_pThisNode) return EndSequence();
    // A smooth camera isn't placed by SetCurrentNode. Without this it would glide in from wherever
    // it stood, and the lag below would start there too.
    SetMatrix(m_pThisNode->GetMatrix());
    m_LagPos = GetNVecPos();
    m_LagAt = GetAt();
}

void CFmaCamera::EndSequence() {
    // Clears m_flies, so later updates return early and the end message isn't queued again.
    SetCurrentNode(nullptr);
    TellSequenceOver();
    QueueIfNamed(m_msgEndMessage, this);
}

// The end must not overtake a start that still waits in the queue, or the sequence would run for good.
void CFmaCamera::TellSequenceOver() {
    if (m_startIsQueued) return RWS::QueueMsg(RWS::CMsg(m_msgSequence), this);
    RWS::SendMsg(m_msgSequence);
}

// At each node the curves run parallel to the line between its neighbours.
void CFmaCamera::BuildNodeList() const {
    // Nodes may form a ring, which would keep this search going for good. The flight itself looks
    // up each next node by message and isn't held to this number.
    constexpr size_t kMostNodes = 50;
    std::vector<CFmaCameraNode*> nodes;
    for (CFmaCameraNode* node = CFmaCameraNode::Find(m_msgStartNode); node && nodes.size() < kMostNodes;
         node = CFmaCameraNode::Find(node->GetMsgNextNode())) {
        nodes.push_back(node);
    }
    for (size_t index = 0; index + 1 < nodes.size(); ++index) {
        CFmaCameraNode &from = *nodes[index], &to = *nodes[index + 1];
        // The ends of the chain have one neighbour, so the node itself stands in for the other and
        // the curve leaves or arrives along the straight line.
        const CFmaCameraNode& before = index > 0 ? *nodes[index - 1] : from;
        const CFmaCameraNode& after = index + 2 < nodes.size() ? *nodes[index + 2] : to;
        const float way = (to.GetNVecPos() - from.GetNVecPos()).Length(), turn = (to.GetAt() - from.GetAt()).Length();
        // The direction comes from the neighbours, the length from the stretch. With nodes at (0,
        // 0, 0), (4, 0, 0) and (4, 0, 3) the middle one's direction is (0.8, 0, 0.6), taken 4 long
        // on the way in and 3 long on the way out.
        from.m_Tangent_Pos_Out = Direction(to.GetNVecPos() - before.GetNVecPos()) * way;
        from.m_Tangent_At_Out = Direction(to.GetAt() - before.GetAt()) * turn;
        to.m_Tangent_Pos_In = Direction(after.GetNVecPos() - from.GetNVecPos()) * way;
        to.m_Tangent_At_In = Direction(after.GetAt() - from.GetAt()) * turn;
    }
}

void CFmaCamera::SetCurrentNode(CFmaCameraNode* node) {
    constexpr float sc_fmaCameraTolerance = 0.0001f;
    m_flies = node != nullptr;
    m_pThisNode = node;
    m_pNextNode = nullptr;
    m_waitTimer = m_travelDistance = m_currentDistance = 0;
    mbMessageSetNodeSent = false;
    if (!node) return;
    m_waitTimer = node->GetWait();
    SetFOV(node->GetFov());
    if (!m_Smooth) SetMatrix(node->GetMatrix());
    m_pNextNode = CFmaCameraNode::Find(node->GetMsgNextNode());
    const float distance = m_pNextNode ? (m_pNextNode->GetNVecPos() - node->GetNVecPos()).Length() : 0;
    // Nodes in practically the same place keep a distance of 0. The update then moves on without
    // dividing by it.
    if (distance > sc_fmaCameraTolerance) m_travelDistance = distance;
}

void CFmaCamera::UpdatePosAndOri(float dt, const TrackingList&) {
    if (!m_flies || dt == 0) return;
    if (!m_pThisNode) return EndSequence();
    m_waitTimer = std::fmax(m_waitTimer - dt, 0.0f);
    if (m_waitTimer > 0) {
        // Lagging behind, it may not have reached the node yet and goes on gliding through the
        // wait.
        if (m_Smooth) LagTowards(m_pThisNode->GetNVecPos(), m_pThisNode->GetAt(), dt);
        return;
    }
    // Once for each stay, and before the check for a next node, so that the last node's message is
    // queued ahead of the end message.
    if (!std::exchange(mbMessageSetNodeSent, true)) QueueIfNamed(m_pThisNode->GetMsgSetNode(), this);
    if (!m_pNextNode) return EndSequence();
    if (m_travelDistance > 0) {
        const float speed = GetTravelSpeed();
        // At 5 metres a second, half a second covers 2.5 metres, a share of 0.25 on a way of 10.
        // With no speed the whole way is done in this update.
        m_currentDistance = speed > 0 ? std::fmin(m_currentDistance + dt * speed, m_travelDistance) : m_travelDistance;
        StandBetweenNodes(m_currentDistance / m_travelDistance, dt);
    }
    // Also true at once for nodes in the same place, where both distances are 0.
    if (m_currentDistance >= m_travelDistance) SetCurrentNode(m_pNextNode.GetNativePointer());
}

float CFmaCamera::GetTravelSpeed() const {
    constexpr float kLastOfItsSpeed = 0.1f;  // slowing down to nothing, it would never arrive
    const float speed = m_pThisNode->GetSpeed();
    if (!m_Smooth || !(speed > 0)) return speed;
    // From 5 metres a second towards a node without speed it slows to 0.5, and is at 2.75 halfway.
    const float nextSpeed = m_pNextNode->GetSpeed() > 0 ? m_pNextNode->GetSpeed() : speed * kLastOfItsSpeed;
    return std::lerp(speed, nextSpeed, m_currentDistance / m_travelDistance);
}

void CFmaCamera::StandBetweenNodes(float share, float dt) {
    const CFmaCameraNode &from = *m_pThisNode, &to = *m_pNextNode;
    SetFOV(std::lerp(from.GetFov(), to.GetFov(), share));
    if (m_Smooth) {
        // The target runs along the curve and the camera glides after it, so it may still be short
        // of a node when the next stretch begins.
        LagTowards(Hermite(share, from.GetNVecPos(), to.GetNVecPos(), from.m_Tangent_Pos_Out, to.m_Tangent_Pos_In),
                   Hermite(share, from.GetAt(), to.GetAt(), from.m_Tangent_At_Out, to.m_Tangent_At_In), dt);
    } else {
        RWS::Utils::InterpolateMatrices(GetMatrix(), from.GetMatrix(), to.GetMatrix(), share);
        FrameSyncObjects();
    }
}

void CFmaCamera::LagTowards(const NVec3& position, const NVec3& look, float dt) {
    m_LagPos = Glide(m_LagPos, position, m_SmoothFactor, dt);
    m_LagAt = Glide(m_LagAt, look, m_SmoothFactor, dt);
    Stand(m_LagPos, m_LagAt);  // upright: what turns it sideways and then up would lean it more and more
}

}  // namespace Camera
