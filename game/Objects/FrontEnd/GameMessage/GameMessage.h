// A text at the foot of the screen that stops the game until the first player has read it, and may ask yes or no.
//
// Accept turns the pages and closes it. One at a time: while one is open, nobody can set the logic running.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Font/CFont.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace HUD {

class GameMessage : public RWS::Entity<GameMessage, CBaseBehaviour> {
public:
    enum eCallbackResult { eCallbackResult_Closed, eCallbackResult_Yes, eCallbackResult_No };
    using Callback = void (*)(GameMessage* message, void* parameter, eCallbackResult result);

    ~GameMessage() override;  // an open one gives the game back, and tells the level nothing
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    static bool IsGameMessageActive() { return sm_GMActive; }
    void Open();
    void Close();

    // For messages that the program makes.
    void SetText(const char* id, Font::eJustify justification);
    void SetTextNoLookup(const char16_t* text, Font::eJustify justification);  // the text stays the caller's
    void EnableYesNo(const RWS::CEventId* yes, const RWS::CEventId* no);       // either may be null
    void SetCallback(Callback closed, void* parameter);
    static const char16_t* FindText(const char* id);
    static void PassThumbstickValue(float value) { sm_Thumbx = value; }  // left is positive

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<GameMessage> kAttributes;

    void OnEnable();
    void SetOpen(bool open);
    void CreateGameMsgBoxData();
    const char16_t* GetMessageString() const;

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void CheckForPadInput();
    bool CheckForThumbInput();
    void Select(bool yes);
    void Accept();

    // GameMessageRender.cpp
    static constexpr float kTextSize = 14;
    void PlaceBox();
    void Render();
    const char16_t* RenderTextOnScreen(const char16_t* text, const RwRGBA* colour, float size,
                                       Font::eJustify justification) const;
    static void RenderArrow();
    void RenderYesNo() const;
    void RenderAccept() const;

    static inline bool sm_GMActive = false;
    static inline bool sm_bThumbX = false, sm_bThumbY = false;  // the stick is still to the left, to the right
    static inline float sm_Thumbx = 0;
    static inline const char16_t *sYesString = nullptr, *sNoString = nullptr;

    RWS::CEventId m_MsgRecvEnableGameMessage, m_MsgSendDisableGameMessage, m_MsgSendYes, m_MsgSendNo;
    std::string m_pcMessageID;
    bool m_bGameMsgAppearOnce = false, m_bHasYesNoOption = false, m_NoLookup = false;
    bool mBottomAlign = true, m_bVAlign = false;
    Font::eJustify m_FontJustficationType = Font::eJustifyLeft;
    int mLineMax = 3;
    Callback mCloseCallback = nullptr;
    void* mCloseCallbackParam = nullptr;

    bool m_bGameMessageActive = false, m_bYesActive = true;
    float mCloseDelay = 0;  // seconds since it opened
    unsigned m_uiLastPressMask = 0;

    Font::CFont* mFont = nullptr;
    Font::BBox mMsgBBox;
    const char16_t *m_pwcMessageBoxText = nullptr, *mCurrentPage = nullptr;
    const char16_t* mNextPage = nullptr;  // null on the last; known once a page has been drawn
    int mLineCount = 0, mCurrentLine = 0;
};

}  // namespace HUD
