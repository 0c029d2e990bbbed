#include "game/Objects/Triggers/Areas/ZoneTrigger.h"

#include <algorithm>

#include "game/Objects/Triggers/Activator.h"
#include "game/Objects/Triggers/InputInMsg.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Audio/Manager.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/UIScreenManager.h"

namespace Triggers {

using Transition = CZoneManager::sTransitionData;
using LoadingScreen = CZoneManager::sLoadingScreenData;
static constexpr uint32_t kTransitionTypes = CZoneManager::TransistionType_LoadingScreen + 1;

const RWS::ClassId ZoneTrigger::kClassId = RWS::CClassFactory::Registrar<ZoneTrigger>("ZoneTrigger");

const RWS::AttributeTable<ZoneTrigger> ZoneTrigger::kAttributes = {
    {0, RWS::TextOrNull<&ZoneTrigger::mZoneName>},
    {1, RWS::TextOrNull<&ZoneTrigger::mNewFilter>},
    {2, &ZoneTrigger::mTriggerEvent, &ZoneTrigger::Enter},
    {3, &ZoneTrigger::mTestEvent, &ZoneTrigger::Test},
    {4, &ZoneTrigger::mRelayEvent},
    {5, &ZoneTrigger::m_AlwaysTest},
    {7, RWS::Choice<kTransitionTypes, &ZoneTrigger::mTransOut, &Transition::mType>},
    {8, RWS::Into<&ZoneTrigger::mTransOut, &Transition::mTime>},
    {9, RWS::Choice<kTransitionTypes, &ZoneTrigger::mTransIn, &Transition::mType>},
    {10, RWS::Into<&ZoneTrigger::mTransIn, &Transition::mTime>},
    {11, RWS::TextOrNull<&ZoneTrigger::mLoadingScreen, &LoadingScreen::mScreenName>},
    {12, RWS::TextOrNull<&ZoneTrigger::mLoadingScreen, &LoadingScreen::mScreenText>},
    {13, RWS::TextOrNull<&ZoneTrigger::mFMVName>},
    {14, &ZoneTrigger::mQuitFlag},
    {15, &ZoneTrigger::mAudioTransitionStream},
    {16, RWS::Into<&ZoneTrigger::mTransIn, &Transition::bWaitIGC>},
    {ZoneMsg::ZoneLoadTransitions, &ZoneTrigger::LoadTransitionAudio},
    {RWS::iMsgRunningTick, &ZoneTrigger::Update, RWS::kAtTimes},
    {RWS::iMsgPausedTick, &ZoneTrigger::Update, RWS::kAtTimes},
};

ZoneTrigger::ZoneTrigger() { m_WorldPointList.reserve(kMostPoints); }

ZoneTrigger::~ZoneTrigger() {
    if (auto* audio = m_holdsAudio ? RWS::AssetTracker::FindList(mAudioTransitionStream) : nullptr)
        audio->DecRefCount();
}

// The offer lets the manager read the zone ahead. It has room for two only, so the door itself says where it leads.
void ZoneTrigger::PostCreate(const RWS::CAttributePacket*) {
    CZoneManager::GetInstance()->AddTransition(mZoneName, mNewFilter, &mTransIn, &mTransOut, &mLoadingScreen);
}

void ZoneTrigger::HandleEvents(RWS::CMsg& msg) {
    if (m_Triggered) return;
    AreaTriggerBase::HandleEvents(msg);
    if (!TestTypeFilter(msg)) {
        RWS::AnswerMsgAll(*this, msg, kAttributes);
    } else if (msg.pData && m_WorldPointList.size() < kMostPoints) {
        m_WorldPointList.push_back(static_cast<const AreaTriggerCollisionQuery*>(msg.pData)->Data.t.point);
    }
}

void ZoneTrigger::EnterEvent(RWS::CEventHandler*) {
    if (m_AlwaysTest) Enter();
}

void ZoneTrigger::Test(RWS::CMsg& input) {
    const auto isInside = [this](const RwV3d& point) { return PointInsideGeometry(&point); };
    if (IsPressed(input) && std::ranges::any_of(m_WorldPointList, isInside)) Enter();
    m_WorldPointList.clear();
}

void ZoneTrigger::Enter() {
    if (mIsZoneActive && IsActive()) EnableUpdates(true);
}

// The screen between zones pauses the game.
void ZoneTrigger::EnableUpdates(bool enable) {
    SetLinked(RWS::iMsgRunningTick, enable);
    SetLinked(RWS::iMsgPausedTick, enable);
}

void ZoneTrigger::Update() {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    // Asked for in every tick: that of the door before may still be there, but on its way out.
    if (!mQuitFlag && !screens.IsScreenBetweenZonesReadyForTransition()) return screens.StartScreenBetweenZones();
    EnableUpdates(false);
    m_Triggered = true;
    HUD::gScreenFader.FadeIn(HUD::eFC_ZoneTrigger, 1);
    CZoneManager& zones = *CZoneManager::GetInstance();
    if (mQuitFlag) {
        zones.Quit();
    } else {
        Audio::Manager::Instance()->DisableSfx();
        zones.Activate(mZoneName, mNewFilter, &mTransIn, &mTransOut, &mLoadingScreen);
    }
    if (mFMVName) zones.SetFMV(mFMVName);
    RWS::SendMsg(mRelayEvent);
}

void ZoneTrigger::LoadTransitionAudio() {
    if (!mAudioTransitionStream || m_holdsAudio) return;
    if (auto* loaded = RWS::AssetTracker::FindList(mAudioTransitionStream)) {
        loaded->IncRefCount();
        m_holdsAudio = true;
    } else if (RWS::FileSystem::Exists(mAudioTransitionStream)) {
        m_holdsAudio = RWS::FileSystem::StreamFile(mAudioTransitionStream) != nullptr;
    } else {
        const char* zone = GetAssetList()->GetName();
        RWS_WARNING("Zone trigger in \"" << (zone ? zone : "") << "\" references missing audio transition stream \""
                                         << mAudioTransitionStream << '"');
    }
}

}  // namespace Triggers
