#include "game/Objects/InteractiveObjects/Volumes/CGrabber.h"

#include <algorithm>
#include <cmath>

#include "game/AI/Manager.h"
#include "game/AI/Rand.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Effects/Instances/AttachedEffect.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Interaction {

static bool s_showGrabbers = false;

const RWS::ClassId CGrabber::kClassId = RWS::CClassFactory::Registrar<CGrabber>("CGrabber");

const RWS::AttributeTable<CGrabber> CGrabber::kAttributes = {
    {RWS::iMsgRunningTick, &CGrabber::Tick},
    {0, &CGrabber::m_radius},
    {1, &CGrabber::m_moveSpeed},
    {2, &CGrabber::m_acceleration},
    {3, &CGrabber::m_healthDrainRate},
    {4, &CGrabber::m_spawnDistance},
    {5, RWS::TextOrNull<&CGrabber::m_pSfxNameSpawn>},
    {6, RWS::TextOrNull<&CGrabber::m_pSfxNameChase>},
    {7, RWS::TextOrNull<&CGrabber::m_pSfxNameGrab>},
    {8, &CGrabber::m_msgOnEnable, &CGrabber::Enable},
    {9, &CGrabber::m_msgOnDisable, &CGrabber::Disable},
    {10, RWS::TextOrNull<&CGrabber::m_pCueEnable>},
    {11, RWS::TextOrNull<&CGrabber::m_pCueDisable>},
    {12, RWS::TextOrNull<&CGrabber::m_pCueChase>},
    {13, RWS::TextOrNull<&CGrabber::m_pCueGrab>},
    {14, RWS::TextOrNull<&CGrabber::m_pParamName>},
    {15, &CGrabber::m_paramRange},
};

static AILocation FindLocation(const NVec3& place) {
    AILocation location;
    AI::GetPositionOnNavMesh(&location, place, AI::kDefaultTolerance);
    return location;
}

static float GetHeightAt(const AILocation& location, const NVec3& place) {
    const auto corner = [&](int i) { return location.p_navMesh->ToWorld(location.p_navCell->vertices[i]); };
    const NVec3 origin = corner(0), up = (corner(1) - origin).CrossProduct(corner(2) - origin);
    return origin.y + AI::Level(up).DotProduct(origin - place) / up.y;
}

CGrabber::CGrabber(const RWS::CAttributePacket& packet) : Entity(packet) {
    RWS::DebugMenu::Add("Show Details", s_showGrabbers, RWS::DebugMenu::Add("Grabber"));
}

CGrabber::~CGrabber() {
    StopLoop();
    RWS::DebugMenu::Remove("Grabber");
}

void CGrabber::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    m_sfxSpawn.Setup(Effects::FindAttachedEffect(packet, m_pSfxNameSpawn, Effects::NameMatch::kExact), nullptr);
    m_sfxChase.Setup(Effects::FindAttachedEffect(packet, m_pSfxNameChase, Effects::NameMatch::kExact), nullptr);
    m_sfxGrab.Setup(Effects::FindAttachedEffect(packet, m_pSfxNameGrab, Effects::NameMatch::kExact), nullptr);
}

void CGrabber::PostCreate(const RWS::CAttributePacket* packet) {
    CInteractiveObject::PostCreate(packet);
    SetIsVisible(m_enabled);
}

void CGrabber::CreateDefaultCollider() {
    CreateSensorSphere(m_radius);
    SetSensorOnly(true);
}

void CGrabber::OnHit(const Physics::SHitInfo& hit) {
    if (!m_enabled) return;
    CInteractiveObject::OnHit(hit);
    const Context* context = GetInteractionContext(hit.m_otherCollObject->GetHolder());
    if (!context) return;
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    character.SetSlowed(true);
    m_damageDone += m_healthDrainRate * RWS::MainLoop::GetUpdateData()->FrameTick;
    if (!(m_damageDone >= 1)) return;
    const float points = std::floor(m_damageDone);
    m_damageDone -= points;
    character.ReceiveDamage({.damage = points, .sourcePoint = GetNVecPos()});
}

NVec3 CGrabber::FindSpawnPoint(Characters::CAIController* controller, float distance) const {
    if (!controller) return GetNVecPos();
    const float start = AI::frand(0, 360);
    for (float degrees = 0; degrees < 360; degrees += 45) {
        NVec3 way{0, 0, distance};
        way.RotateAboutOriginInXZPlane(RWS::Utils::DegToRad(start + degrees));
        NVec3 candidate = controller->GetPos() + way;
        const AILocation location = FindLocation(candidate);
        if (location.p_navMesh != controller->GetLastValidAILocation().p_navMesh) continue;
        if (location.p_navCell) candidate.y = GetHeightAt(location, candidate);  // the ground may rise towards it
        return candidate;
    }
    return controller->GetPos();
}

void CGrabber::Enable() {
    m_enabled = true;
    SetIsVisible(true);
    m_velocity = {};
    m_damageDone = 0;
    MoveTo(FindSpawnPoint(AI::Manager::Instance()->GetFocusPlayer(), m_spawnDistance));
    PlaceEffects();
    m_sfxSpawn.Start(CZoneManager::GetInstance()->GetActiveZone(), false, false);
    m_begSound = Audio::PlayInActiveZone(m_pCueEnable, GetPosition());
    m_loopIsDue = m_begSound.GetNativePointer() != nullptr;
    if (!m_loopIsDue) StartLoop(false);
}

void CGrabber::Disable() {
    m_enabled = false;
    SetIsVisible(false);
    for (Sfx::EffectWrapper* effect : {&m_sfxSpawn, &m_sfxChase, &m_sfxGrab}) effect->Stop(true);
    StopLoop();
}

void CGrabber::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (kDeveloper && s_showGrabbers) ShowDetails(frame.ActualFrameTick);
    if (!m_enabled) return;
    if (m_loopIsDue && !(m_begSound && m_begSound->IsPlaying())) {
        if (m_begSound) m_begSound->Stop(false);
        m_begSound = nullptr;
        m_loopIsDue = false;
        StartLoop(m_sfxGrab.IsActive());
    }
    if (!m_sfxSpawn.IsActive() && FindLocation(GetNVecPos()).p_navMesh) Chase(frame.FrameTick);
    PlaceEffects();
    ChooseEffect();
}

void CGrabber::Chase(float seconds) {
    constexpr float kArrived = 0.1f;
    const Characters::CAIController* player = AI::Manager::Instance()->SelectClosestPlayer(GetNVecPos());
    if (!player || !player->GetOwner()) return;
    const NVec3 way = AI::Level(player->GetPos() - GetNVecPos());
    const float distance = way.Length();
    if (distance > kArrived) {
        const float share = distance < m_radius ? distance / m_radius : 1;
        const float fastest = std::max(m_moveSpeed, 0.0f) * share * (2 - share);
        m_velocity += way * (m_acceleration / distance);
        if (const float speed = m_velocity.Length(); speed > fastest) m_velocity *= fastest / speed;
        MoveTo(GetNVecPos() + m_velocity * seconds);
    } else {
        m_velocity = {};
    }
    if (!m_loopingSound || !(m_paramRange > 0)) return;
    if (m_pParamName) m_loopingSound->SetParameterPercentage(m_pParamName, std::min(distance / m_paramRange, 1.0f));
    m_loopingSound->SetPosition(&GetPosition()->x);
}

void CGrabber::MoveTo(const NVec3& place) {
    RwMatrix matrix = *GetMatrix();
    matrix.pos = SnapToGround(place, kNearGround, kFarGround);  // from close above, or it would leave for the roof
    Respot(&matrix);
}

void CGrabber::ChooseEffect() {
    const bool grabs = !m_currInteractingObjects.empty();
    Sfx::EffectWrapper &wanted = grabs ? m_sfxGrab : m_sfxChase, &other = grabs ? m_sfxChase : m_sfxGrab;
    const bool changes = other.IsActive() && other.Stop(true);
    if (changes || !m_sfxSpawn.IsActive()) wanted.Start(CZoneManager::GetInstance()->GetActiveZone(), true, false);
    if (changes) m_loopIsDue ? StopLoop() : StartLoop(grabs);
}

void CGrabber::PlaceEffects() {
    for (Sfx::EffectWrapper* effect : {&m_sfxSpawn, &m_sfxChase, &m_sfxGrab}) effect->SetMatrix(*GetMatrix());
}

void CGrabber::StartLoop(bool grabs) {
    StopLoop();
    m_loopingSound = Audio::PlayInActiveZone(grabs ? m_pCueGrab : m_pCueChase, GetPosition());
    if (m_loopingSound && m_pParamName) m_loopingSound->SetParameter(m_pParamName, 0);
}

void CGrabber::StopLoop() {
    if (m_loopingSound) m_loopingSound->Stop(true);
    m_loopingSound = nullptr;
}

void CGrabber::ShowDetails(float seconds) {
    if constexpr (!kDeveloper) return;
    constexpr float kTextSize = 10;
    if (DebugLib::ButtonPressed(DebugLib::btUp)) RWS::SendMsg(m_msgOnEnable);
    if (DebugLib::ButtonPressed(DebugLib::btDn)) RWS::SendMsg(m_msgOnDisable);
    m_pulse.Update(seconds);
    DebugLib::Sphere(GetNVecPos(), m_radius, m_pulse);
    const DebugLib::Col colour = m_enabled ? DebugLib::Col{128, 255, 192, 255} : DebugLib::Col{128, 128, 128, 255};
    const auto named = [](const char* cue) { return cue ? cue : "<None>"; };
    DebugLib::Print(colour, kTextSize, "Enable Cue = %s", named(m_pCueEnable));
    DebugLib::Print(colour, kTextSize, "Disable Cue = %s", named(m_pCueDisable));
    DebugLib::Print(colour, kTextSize, "Chase Cue = %s", named(m_pCueChase));
    DebugLib::Print(colour, kTextSize, "Grab Cue = %s", named(m_pCueGrab));
    if (float value = 0; m_loopingSound && m_pParamName && m_loopingSound->GetParameter(m_pParamName, value)) {
        DebugLib::Print(colour.Scaled(0.5f), kTextSize, "%s = %f", m_pParamName, value);
    }
}

}  // namespace Interaction
