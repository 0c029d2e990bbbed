/*
 * Runs the question boxes that lie over the game, from zooming in to sending the answer. A new box
 * puts itself at the front of sMsgBoxList; all boxes are updated and drawn, but only the front one
 * gets input. A box goes from opening to open to closing to none, and Update then deletes it. The
 * event of the chosen option goes out when the box ends, while the callback runs as soon as it
 * starts to close.
 */
#include "game/UI/UICore/MessageBox.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <numbers>
#include <ranges>
#include <span>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Locale/Locale.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/UICore/Utils.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwRGBA.h"

namespace MessageBox {

namespace {

constexpr float cFontSize = 12, cWidthLimit = 480, kScreenWidth = 640;
constexpr float kZoomRate = 8;  // in a second
constexpr float kFlashSeconds = 0.75f;
constexpr RwRGBA cBackColor{0, 0, 0, 176}, cTextColor{224, 224, 224, 192};
constexpr RwRGBAReal sFlashColor[] = {{224 / 255.0f, 224 / 255.0f, 224 / 255.0f, 192 / 255.0f},
                                      {0.8f, 0.651f, 0.2f, 1}};

// The buttons held at the last Update, shared by all boxes.
uint32_t LastPress = 0;
LeadingPointer s_pointer;

// Null means that there is no such option, and stays null. A key without a text gives an empty
// string instead, so its option still counts.
const char16_t* FetchMessage(const char* key) {
    if (!key) return nullptr;
    const char16_t* text = Locale::FindString(key);
    return text ? text : u"";
}

std::string GetEventName(Event event) { return event && event->GetName() ? event->GetName() : ""; }

// Serves both keys and finished texts, as SetText and AddOption have an overload for each. Options
// that are null are skipped by AddOption, so the ones after them move up.
template <class Text>
CMsgBox* CreateWith(Text text, std::initializer_list<std::pair<Text, Event>> options) {
    auto* box = new CMsgBox;
    box->Init();
    box->SetText(text);
    for (const auto& [option, event] : options) box->AddOption(option, event);
    return box;
}

void FollowPointer(CMsgBox& box, bool pressed) {
    InputDevices::GetPointerPosition query{0};
    RWS::SendMsg(InputDevices::GetPointerPositionEvent, &query);
    s_pointer.Update(query.GetSight(), {query.pos.x, query.pos.y}, pressed && query.clicked);
    if (s_pointer.Leads() && s_pointer.IsSeen()) box.OnPoint(s_pointer.GetPlace());
}

}  // namespace

// Joining the list hands the box over: Update and DeleteAll delete what is in it, so a box must
// come from new.
CMsgBox::CMsgBox() : mFont(Font::FindFont("SmallFont")) {
    sMsgBoxList.insert(sMsgBoxList.begin(), this);
    LastPress = ~0u;  // what is held now is no press
    s_pointer = {};
}

CMsgBox::~CMsgBox() { std::erase(sMsgBoxList, this); }

void CMsgBox::Init() {
    mText = {};
    std::ranges::fill(mOptions, sItem{});
    mOptionCount = mActiveOption = 0;
    SetCallback(nullptr, nullptr);
    // A box that is already open gets its new contents without zooming in again.
    if (mState != eStateOpen) {
        mState = eStateOpening;
        mScale = 0;
    }
    mDisplayTime = 0;
    bCanCancel = false;
}

void CMsgBox::SetText(const char* key) { SetText(FetchMessage(key)); }

void CMsgBox::SetText(const char16_t* text) {
    mText.mString = text ? std::optional<std::u16string>(text) : std::nullopt;
    ComputeTextFrameBBoxes();
}

void CMsgBox::AddOption(const char* key, Event event) { AddOption(FetchMessage(key), event); }

void CMsgBox::AddOption(const char16_t* text, Event event) {
    if (!text || mOptionCount == kMaxOptions) return;
    mOptions[mOptionCount++] = {text, GetEventName(event), {}};
    ComputeTextFrameBBoxes();
}

// Goes by position and touches nothing but the events. AddOption overwrites the whole entry, so
// the options must be added first.
void CMsgBox::SetEvents(Event first, Event second, Event third, Event fourth) {
    sItem* option = mOptions;
    for (const Event event : {first, second, third, fourth}) option++->mEventID = GetEventName(event);
}

void CMsgBox::SetCallback(Callback callback, void* context) {
    mCloseCallback = callback;
    mp_callbackContext = context;
}

void CMsgBox::Close(bool immediate) {
    if (!IsAsking()) return;
    // The immediate way skips both the zoom and the callback, but End still sends the event.
    if (immediate) return End();
    if (mCloseCallback && mOptionCount > 0) mCloseCallback(mActiveOption, mp_callbackContext);
    if (IsAsking()) mState = eStateClosing;  // the callback may have ended it
}

void CMsgBox::End() {
    mScale = 0;
    mState = eStateNone;
    const std::string event = mOptionCount > 0 ? mOptions[mActiveOption].mEventID : "";
    if (!event.empty()) RWS::SendMsg(event.c_str());
}

void CMsgBox::OnSelect() {
    // A box without options can't be closed this way.
    if (mOptionCount > 0 && MinDisplayTimeReached()) Close(false);
}

void CMsgBox::OnCancel() {
    if (bCanCancel && MinDisplayTimeReached()) Close(false);
}

// An answer that was given stands, though its event goes out later.
void CMsgBox::Choose(uint32_t option) {
    if (mOptionCount < 2 || !IsAsking()) return;
    // The remainder wraps the choice round: with three options, 3 becomes 0. The check above rules
    // out a division by zero.
    mActiveOption = option % mOptionCount;
    mFlashTime = 0;
}

void CMsgBox::OnPoint(RwV2d pixel) {
    const float size = cFontSize * mScale;
    if (pixel.x < mMainRect.x || pixel.x > mMainRect.x + mMainRect.w) return;
    for (uint32_t option = 0; option < mOptionCount; ++option) {
        const float middle = mOptions[option].mBBox.y + size / 2;
        // Rows are two text heights apart and each reaches one height up and down, so they meet
        // without a gap. The active option is left out, or a resting pointer would restart its
        // flashing in every frame.
        if (std::abs(pixel.y - middle) < size && option != mActiveOption) Choose(option);
    }
}

bool CMsgBox::Update(float seconds) {
    mFlashTime += seconds;
    if (mFlashTime > kFlashSeconds) mFlashTime = 0;
    if (mState == eStateOpen) {
        mDisplayTime += seconds;
    } else if (mState == eStateOpening && (mScale += kZoomRate * seconds) >= 1) {
        mScale = 1;
        mState = eStateOpen;
        mDisplayTime = 0;
    } else if (mState == eStateClosing && (mScale -= kZoomRate * seconds) <= 0) {
        End();
    }
    return mState != eStateNone;
}

// Lays everything out for the present scale, centred on the screen. At full scale the gap is 24: a
// text 20 high with two options makes a box of 20 + 3 * 24 = 92, with the options 44 and 68 below
// its top.
void CMsgBox::ComputeTextFrameBBoxes() {
    if (!mText.mString || !mFont) return;
    const float size = cFontSize * mScale, gap = 2 * size;
    const std::span options(mOptions, mOptionCount);
    Font::BBox box;
    mFont->CalcExtents(mText.mString->c_str(), size, &box.w, &box.h, cWidthLimit * mScale);
    float down = box.h;
    if (!options.empty()) box.h += gap * static_cast<float>(mOptionCount + 1);
    for (const sItem& option : options) box.w = std::max(box.w, mFont->GetStringWidth(option.mString->c_str(), size));
    box.x = (kScreenWidth - box.w) / 2;
    box.y = (static_cast<float>(gREVCurrentEFBHeight) - box.h) / 2;
    mText.mBBox = box;
    for (sItem& option : options) option.mBBox = {box.x, box.y + (down += gap), box.w, box.h};
    mMainRect = {box.x - gap, box.y - gap / 2, box.w + 2 * gap, box.h + gap};
}

RwRGBA CMsgBox::GetFlashColour() const {
    // A cosine wave: 1 at the start, 0 after 0.375 seconds and 1 again at 0.75, so the colour
    // doesn't jump when mFlashTime starts over.
    const float share = (1 + std::cos(2 * std::numbers::pi_v<float> * mFlashTime / kFlashSeconds)) / 2;
    const auto mix = [share](float RwRGBAReal::*channel) {
        return std::lerp(sFlashColor[1].*channel, sFlashColor[0].*channel, share);
    };
    return RwRGBAFromRwRGBAReal({mix(&RwRGBAReal::red), mix(&RwRGBAReal::green), mix(&RwRGBAReal::blue), 1});
}

void CMsgBox::Render(RwCamera* camera) {
    // The scale changes while the box zooms, so the places are worked out anew for each picture.
    ComputeTextFrameBBoxes();
    if (!mText.mString || !mFont || mScale <= 0) return;
    const UI::Utils::OverlayStates overlay;
    const RwRenderStateScope source(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    const RwRenderStateScope destination(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
    // No texture, so the background is a plain colour.
    const RwRenderStateScope raster(rwRENDERSTATETEXTURERASTER, 0);
    const auto faded = [this](RwRGBA colour, RwUInt8 alpha) {
        // Fades with the zoom: at half scale the background's 176 becomes 88.
        colour.alpha = static_cast<RwUInt8>(alpha * mScale);
        return colour;
    };
    const auto print = [&](const sItem& item, RwRGBA colour) {
        // The alpha of the given colour is replaced, so flashing and resting options are equally
        // opaque.
        colour = faded(colour, cTextColor.alpha);
        mFont->Print(item.mString->c_str(), &item.mBBox, cFontSize * mScale, &colour, Font::eJustifyCentre);
    };

    RwIm2DVertex corners[4];
    UI::Utils::InitailiseIM2DBox(corners, mMainRect.x, mMainRect.y, mMainRect.w, mMainRect.h, RwIm2DGetNearScreenZ(),
                                 1 / RwCameraGetNearClipPlane(camera), faded(cBackColor, cBackColor.alpha), 0, 0, 1, 1);
    UI::Utils::RenderIM2DBox(corners, 4);
    print(mText, cTextColor);
    for (uint32_t option = 0; option < mOptionCount; ++option) {
        print(mOptions[option], option == mActiveOption && this == sMsgBoxList.front() ? GetFlashColour() : cTextColor);
    }
}

bool CanCreate(bool needsGlobalStream, bool needsStringTable) {
    return (!needsGlobalStream || RWS::AssetTracker::FindList("GlobalStream")) &&
           (!needsStringTable || Locale::IsLoaded());
}

CMsgBox* Create(const char* key, const char* option1, Event event1, const char* option2, Event event2,
                const char* option3, Event event3, const char* option4, Event event4) {
    // The caller gets null while the stream or the texts aren't loaded. The overload for finished
    // texts doesn't need the string table.
    if (!CanCreate(true, true)) return nullptr;
    return CreateWith(key, {{option1, event1}, {option2, event2}, {option3, event3}, {option4, event4}});
}

CMsgBox* Create(const char16_t* text, const char16_t* option1, Event event1, const char16_t* option2, Event event2,
                const char16_t* option3, Event event3, const char16_t* option4, Event event4) {
    if (!CanCreate(true, false)) return nullptr;
    return CreateWith(text, {{option1, event1}, {option2, event2}, {option3, event3}, {option4, event4}});
}

void Update(float seconds) {
    // A copy: an answer may bring the next question.
    for (CMsgBox* box : std::vector(sMsgBoxList)) {
        if (!box->Update(seconds)) delete box;
    }
    if (!IsOpen()) return;  // a new box takes every button for held, so nothing need be remembered
    InputDevices::GetPadButtons pad{.port = 0, .forText = true};
    RWS::SendMsg(InputDevices::GetPadButtonsEvent, &pad);
    // Only buttons that weren't held last time: 0110 after 0010 leaves 0100. After a new box
    // LastPress is all ones, so a held button must be let go before it counts.
    const uint32_t pressed = pad.buttons & ~std::exchange(LastPress, pad.buttons);
    CMsgBox& newest = *sMsgBoxList.front();
    FollowPointer(newest, pressed);
    // The pad takes the choice back from the pointer.
    if (pressed & (EButton_DPad_Up | EButton_DPad_Down)) s_pointer.Yield();
    if (pressed & EButton_DPad_Up) newest.OnUp();
    if (pressed & EButton_DPad_Down) newest.OnDown();
    if (pressed & EButton_Accept) newest.OnSelect();
    if (pressed & EButton_Face_Top) newest.OnCancel();
}

void Render(RwCamera* camera) {
    // The newest box is at the front of the list, so going backwards draws it last, on top of the
    // others.
    for (CMsgBox* box : sMsgBoxList | std::views::reverse) box->Render(camera);
}

// The destructor takes each box off the list, which ends the loop. Neither callbacks nor events go
// out.
void DeleteAll() {
    while (IsOpen()) delete sMsgBoxList.front();
}

}  // namespace MessageBox
