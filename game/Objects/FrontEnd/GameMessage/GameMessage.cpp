/*
 * Runs a message box from opening to answer. Open prepares text and box and then lets SetOpen link
 * the ticks and the drawing; from then on Tick reads the pad, and Accept turns a page or calls
 * Close. The drawing feeds back into this, because it finds mNextPage, by which Accept and Select
 * tell whether the last page is showing. Text, question and callback are to be set before Open.
 */
#include "game/Objects/FrontEnd/GameMessage/GameMessage.h"

#include <algorithm>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"

namespace HUD {

static constexpr char kAppearedContainer[] = "GameMessageActivated";

const RWS::ClassId GameMessage::kClassId = RWS::CClassFactory::Registrar<GameMessage>("GameMessage");

const RWS::AttributeTable<GameMessage> GameMessage::kAttributes = {
    {0, &GameMessage::m_MsgRecvEnableGameMessage, &GameMessage::OnEnable},
    {1, &GameMessage::m_MsgSendDisableGameMessage},
    {2, [](GameMessage& self, const auto& command) { self.m_pcMessageID = command.GetAs_char_ptr(); }},
    {3, &GameMessage::m_bGameMsgAppearOnce},
    {4, &GameMessage::m_bHasYesNoOption},
    {5, &GameMessage::m_MsgSendYes},
    {6, &GameMessage::m_MsgSendNo},
    {7, RWS::Choice<Font::eJustifyExpand + 1, &GameMessage::m_FontJustficationType>},
    {8, &GameMessage::mLineMax},
    {9, &GameMessage::mBottomAlign},
    {10, &GameMessage::m_bVAlign},
    {RWS::iMsgRunningTick, &GameMessage::Tick, RWS::kAtTimes},
    {RWS::iMsgPausedTick, &GameMessage::Tick, RWS::kAtTimes},
    {RWS::iMsgRenderPrepared, &GameMessage::Render, RWS::kAtTimes},
};

// A closed one must leave at once: SetOpen would clear the shared flag and set the logic running
// while another message may be open.
GameMessage::~GameMessage() {
    if (!m_bGameMessageActive) return;
    RWS::SendMsg("AudioUnfreezeSFX");
    SetOpen(false);
    RWS::SendMsg(Characters::EnablePlayerControl);
}

void GameMessage::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    mLineMax = std::max(mLineMax, 1);  // on pages without a line the text would never end
}

// That the entry exists is enough, and the value read is ignored. Open writes the entry, and a
// direct call of Open skips this test.
void GameMessage::OnEnable() {
    bool appeared;
    if (m_bGameMsgAppearOnce &&
        Settings::GetSaveDataValue(kAppearedContainer, m_pcMessageID.c_str(), appeared, PersistantData::ESDG_Full)) {
        return;
    }
    Open();
}

void GameMessage::SetOpen(bool open) {
    constexpr uint16_t kOverNearlyAll = 1;
    SetLinked(RWS::iMsgRunningTick, open);
    SetLinked(RWS::iMsgPausedTick, open);
    SetLinked(RWS::iMsgRenderPrepared, open, kOverNearlyAll);
    sm_GMActive = m_bGameMessageActive = open;
    open ? RWS::MainLoop::Logic::Paused() : RWS::MainLoop::Logic::Running();
}

void GameMessage::Open() {
    RWS_ASSERT(!sm_GMActive, "GameMessage triggered while another one already active");
    RWS_ASSERT(!m_bGameMessageActive, "GameMessage Already Active");
    // Done before SetOpen, so that the first drawing finds its text and box ready.
    CreateGameMsgBoxData();
    SetOpen(true);
    sm_bThumbX = sm_bThumbY = false;
    RWS::SendMsg(Characters::DisablePlayerControl);
    mCloseDelay = 0;
    if (m_bGameMsgAppearOnce) {
        Settings::SetSaveDataValue(kAppearedContainer, m_pcMessageID.c_str(), true, PersistantData::ESDG_Full);
    }
    RWS::SendMsg("AudioFreezeSFX");
}

// The callback runs while this message still counts as open. The level's messages follow after
// SetOpen, when the shared flag is down.
void GameMessage::Close() {
    RWS::SendMsg("AudioUnfreezeSFX");
    if (mCloseCallback) {
        const eCallbackResult answer = m_bYesActive ? eCallbackResult_Yes : eCallbackResult_No;
        mCloseCallback(this, mCloseCallbackParam, m_bHasYesNoOption ? answer : eCallbackResult_Closed);
    }
    SetOpen(false);
    RWS::SendMsg(m_MsgSendDisableGameMessage);
    if (m_bHasYesNoOption) RWS::SendMsg(m_bYesActive ? m_MsgSendYes : m_MsgSendNo);
    RWS::SendMsg(Characters::EnablePlayerControl);
}

void GameMessage::SetText(const char* id, Font::eJustify justification) {
    m_pcMessageID = id ? id : "";
    m_FontJustficationType = justification;
    m_NoLookup = false;
}

void GameMessage::SetTextNoLookup(const char16_t* text, Font::eJustify justification) {
    SetText(nullptr, justification);
    m_pwcMessageBoxText = text;
    // Must follow SetText, which clears the flag.
    m_NoLookup = true;
}

// A null leaves the event as the attributes set it. Call this before Open, which looks up the two
// words only if there is a question.
void GameMessage::EnableYesNo(const RWS::CEventId* yes, const RWS::CEventId* no) {
    m_bHasYesNoOption = true;
    if (yes) m_MsgSendYes = *yes;
    if (no) m_MsgSendNo = *no;
}

void GameMessage::SetCallback(Callback closed, void* parameter) {
    mCloseCallback = closed;
    mCloseCallbackParam = parameter;
}

const char16_t* GameMessage::FindText(const char* id) { return Locale::FindString(id); }

const char16_t* GameMessage::GetMessageString() const {
    const char16_t* text = m_NoLookup ? m_pwcMessageBoxText : FindText(m_pcMessageID.c_str());
    return text ? text : u"";
}

void GameMessage::CreateGameMsgBoxData() {
    PlaceBox();
    mFont = Font::FindFont(nullptr);
    mCurrentPage = m_pwcMessageBoxText = GetMessageString();
    mNextPage = nullptr;
    // A count of zero makes Render count the lines of the new text.
    mLineCount = mCurrentLine = 0;
    if (!m_bHasYesNoOption) return;
    sYesString = FindText("ui_yes");
    sNoString = FindText("ui_no");
}

void GameMessage::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (!m_bGameMessageActive) return;
    RWS::MainLoop::Logic::Paused();  // another one may have closed meanwhile
    mCloseDelay += frame.ActualFrameTick;
    CheckForPadInput();
}

void GameMessage::CheckForPadInput() {
    constexpr float kShortestShowing = 0.1f;  // seconds
    InputDevices::GetPadButtons pad{.port = 0, .forText = true};
    RWS::SendMsg(InputDevices::GetPadButtonsEvent, &pad);
    // Keeps the buttons that are down now but weren't at the last tick: 0100 before and 0110 now
    // leave 0010.
    const unsigned pressed = pad.buttons & ~std::exchange(m_uiLastPressMask, pad.buttons);
    if (!CheckForThumbInput()) {
        if (pressed & EButton_DPad_Left) Select(true);
        if (pressed & EButton_DPad_Right) Select(false);
    }
    // A button still held from opening the box counts as pressed at the first tick, and the delay
    // keeps it from closing the box. Such a press is dropped, not saved up, so the button has to
    // be released and pressed again.
    if ((pressed & EButton_Accept) && mCloseDelay >= kShortestShowing) Accept();
}

// Acts once for each push: going from 0.3 to 0.7 selects, and staying at 0.7 does nothing until
// the stick has come back to 0.5 or less. Both flags can't be true together, so the left one alone
// tells yes from no.
bool GameMessage::CheckForThumbInput() {
    constexpr float kPushed = 0.5f;
    const bool wasLeft = std::exchange(sm_bThumbX, sm_Thumbx > kPushed);
    const bool wasRight = std::exchange(sm_bThumbY, sm_Thumbx < -kPushed);
    const bool acts = (sm_bThumbX && !wasLeft) || (sm_bThumbY && !wasRight);
    if (acts) Select(sm_bThumbX);
    return acts;
}

// The choice can change only on the last page, where the two words are drawn.
void GameMessage::Select(bool yes) {
    if (m_bHasYesNoOption && !mNextPage) m_bYesActive = yes;
}

void GameMessage::Accept() {
    if (!mNextPage) return Close();
    mCurrentPage = mNextPage;
    // Keeps the line number in step with the page: with three lines a page it runs 0, 3, 6. The
    // drawing needs it to tell how many lines are left.
    mCurrentLine += mLineMax;
}

}  // namespace HUD
