/*
 * Keeps a list of subtitle lines and moves it along with the sound or movie that speaks. Init
 * reads the scripts once and hooks the object into the audio system; Start then picks a script by
 * its hash, or adds a single text when there is none. The tick messages lead to Update, which
 * reads the clock, brings in the next entry, moves the opacities and drops lines that have faded
 * below zero; the render message only draws. Shown lines and the running script point into
 * mScriptList, so that list must not change after Load.
 */
#include "game/UI/Screens/Films/CSubtitleManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <memory>
#include <utility>

#include "game/Objects/Settings/Options.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Audio/ISource.h"
#include "game/System/Audio/Subtitles.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UICore/Utils.h"
#include "libs/FBXml/FBXML.h"

namespace UI {

namespace {

constexpr char cFilename[] = "UI_Subtitles.xml";
constexpr RwV2d cPos{0.5f, 0}, cPromptPos{0.5f, 0.6f};
constexpr RwRGBA cColor{255, 255, 255, 255}, cShadowColor{0, 0, 0, 255};
constexpr float kSubtitleScreenWidth = 640;
// Times are stored in 64ths of a second and fades in 16ths, so their bit fields reach about 16384
// and 3.9 seconds. The instant rate fills a line in a hundredth of a second, less than a tick at
// 60 a second.
constexpr float kTimeUnitsPerSecond = 64, kFadeUnitsPerSecond = 16, kInstantFadeRate = 100;

// Without a table every key has a text, which says so.
const char16_t* FindSubtitleText(uint32_t key) {
    return Locale::IsLoaded() ? Locale::FindString(key, true, true) : nullptr;
}

// Whatever a file says.
int FitIntoField(float value, int lowest, int highest) {
    // The value is limited before the cast, because casting a float that an int can't hold is
    // undefined. A NaN fails the comparison and gives the lowest value.
    return value >= static_cast<float>(lowest) ? static_cast<int>(std::min(value, static_cast<float>(highest)))
                                               : lowest;
}

// A fade of 0.25 seconds is 4 units and gives 16 / 4 = 4, so the line is full after a quarter of a
// second. Zero units can't be divided by and take the instant rate.
float GetFadeRate(unsigned units) { return units ? kFadeUnitsPerSecond / static_cast<float>(units) : kInstantFadeRate; }

// The pair comes in holding the defaults, and sscanf writes only what it can read: "0.3" alone
// changes x and keeps the default y.
RwV2d ReadNumberPair(const char* text, RwV2d pair) {
    if (text) std::sscanf(text, "%f,%f", &pair.x, &pair.y);
    return pair;
}

Font::eJustify ReadJustification(const char* text) {
    if (UTILS::StringsEqualCI(text, "Left")) return Font::eJustifyLeft;
    if (UTILS::StringsEqualCI(text, "Right")) return Font::eJustifyRight;
    RWS_ASSERT(!text || UTILS::StringsEqualCI(text, "Centre"), "Invalid Justification " << text);
    return Font::eJustifyCentre;
}

// The meaning of mX depends on the justification: the left edge, the right edge or the middle of
// the text. Centred at 320 the box runs from 320 - 280 = 40 to 600; left-justified at 100 it is
// 640 - 100 - 80 = 460 wide.
Font::BBox GetSubtitleBox(const CSubtitleManager::sEntry& place) {
    constexpr float kMargin = 80, kCentredWidth = kSubtitleScreenWidth - kMargin;
    const auto x = static_cast<float>(place.mX), y = static_cast<float>(place.mY);
    const auto height = static_cast<float>(gREVCurrentEFBHeight);
    if (place.mJustify == Font::eJustifyLeft) return {x, y, kSubtitleScreenWidth - x - kMargin, height};
    if (place.mJustify == Font::eJustifyRight) return {0, y, x, height};
    return {x - kCentredWidth / 2, y, kCentredWidth, height};
}

}  // namespace

void CSubtitleManager::sEntry::SetTime(float seconds) {
    constexpr int kLatest = 0xFFFFF;
    const float units = kTimeUnitsPerSecond * seconds;
    // The cast below cuts towards zero, so anything above -1 still becomes 0 and anything below
    // kLatest + 1 still fits. 1.5 seconds are stored as 96.
    RWS_ASSERT(units > -1 && units < kLatest + 1, "Time Value out of range");
    mTime = FitIntoField(units, 0, kLatest);
}

float CSubtitleManager::sEntry::GetTime() const { return static_cast<float>(mTime) / kTimeUnitsPerSecond; }

// Fades shorter than a 16th of a second are cut to 0 and become instant; longer ones than 63 / 16
// seconds are shortened to that.
void CSubtitleManager::sEntry::SetFades(float inSeconds, float outSeconds) {
    constexpr int kSlowest = 63;
    mFadeInTime = FitIntoField(kFadeUnitsPerSecond * inSeconds, 0, kSlowest);
    mFadeOutTime = FitIntoField(kFadeUnitsPerSecond * outSeconds, 0, kSlowest);
}

float CSubtitleManager::sEntry::GetFadeInTimeR() const { return GetFadeRate(mFadeInTime); }
float CSubtitleManager::sEntry::GetFadeOutTimeR() const { return GetFadeRate(mFadeOutTime); }

// The 14-bit fields are signed and hold up to 8191 either way, so a place outside the picture is
// kept. The height is the one in force at the call: script entries are converted while loading,
// the default places anew at each drawing.
void CSubtitleManager::sEntry::SetScreenPos(float x, float y) {
    constexpr int kFarthest = 0x1FFF;
    mX = FitIntoField(kSubtitleScreenWidth * x, -kFarthest, kFarthest);
    mY = FitIntoField(static_cast<float>(gREVCurrentEFBHeight) * y, -kFarthest, kFarthest);
}

void CSubtitleManager::Init() {
    if (sInstance) return;
    sInstance = new CSubtitleManager;
    sInstance->Load();
    // The hooks use sInstance without asking whether it is there, so they are set after it is
    // made, and Release takes them away before deleting it. A failed Load doesn't matter here:
    // texts without a script are still shown.
    Audio::SetSubtitleHooks(
        {[](const char* key, Audio::ISource* sound) { sInstance->Start(key, sound, false, cTimeOut, nullptr); },
         [](Audio::ISource* sound) { sInstance->Stop(sound); }});
    RWS::DebugMenu::SetEditFunc(
        RWS::DebugMenu::Add("Render subtitles", UI::s_EnableSubtitles, RWS::DebugMenu::Add("UI")),
        UI::EnableSubsEditFunc);
}

void CSubtitleManager::Release() {
    Audio::SetSubtitleHooks({});
    delete std::exchange(sInstance, nullptr);
}

CSubtitleManager::CSubtitleManager() {
    constexpr uint16_t kOverMoviesAndWindows = 128;
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, kOverMoviesAndWindows);
    // The paused tick is linked too, so lines go on fading and timing out during a pause.
    for (const auto* id : {&RWS::iMsgRunningTick, &RWS::iMsgPausedTick, &ZoneMsg::ZoneDeactivate}) LinkMsg(*id);
}

void CSubtitleManager::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRenderPrepared) {
        // The switch only hides the lines; Update keeps ageing them, so turning it on again shows
        // the right one.
        if (UI::s_EnableSubtitles) Render();
    } else if (msg == ZoneMsg::ZoneDeactivate) {
        StopActive();
        StopActiveScript();
    } else {
        Update(RWS::MainLoop::GetUpdateData()->FrameTick);
    }
}

bool CSubtitleManager::Load() {
    uint32_t size = 0;
    const std::unique_ptr<char[]> file(RWS::FileSystem::LoadFile(cFilename, &size, 2));
    if (!file) return false;
    const OwnedPtr<FbXML::RootElement> root = FbXML::RootElement::Create(file.get(), size, cFilename);
    // Entries keep only hashes and numbers, so the file's text and the element tree can both go at
    // the end of this function.
    if (root) ReadScript(root.get());
    return static_cast<bool>(root);
}

void CSubtitleManager::ReadScript(const FbXML::RootElement* root) {
    size_t entries = 0;
    for (auto element = root->GetChildElement("Script"); element; element = element.GetNextElementOfType()) {
        sScript& script = mScriptList.emplace_back(sScript{Locale::GenerateHash(element.GetAttribute("ID")), {}});
        for (auto text = element.GetChildElement("Text"); text; text = text.GetNextElementOfType()) {
            script.mList.push_back(ReadEntry(text));
        }
        RWS_ASSERT(std::ssize(script.mList) == element.GetChildCount(), "A subtitle script holds nothing but texts");
        entries += script.mList.size();
    }
    DBG_SECTION(DCS_GUI, "Subtitles: %zu scripts, %zu entries", mScriptList.size(), entries);
}

CSubtitleManager::sEntry CSubtitleManager::ReadEntry(FbXML::Element text) {
    sEntry entry;
    entry.mStringHash = Locale::GenerateHash(text.GetAttribute("Id"));
    if (const FbXML::Attribute time = text.FindAttribute("Time")) entry.SetTime(time.GetDataFloat());
    const RwV2d position = ReadNumberPair(text.GetAttribute("Pos"), cPos);
    entry.SetScreenPos(position.x, position.y);
    const RwV2d fades = ReadNumberPair(text.GetAttribute("Fade"), {0, 0});
    entry.SetFades(fades.x, fades.y);
    entry.mJustify = ReadJustification(text.GetAttribute("Justify"));
    return entry;
}

const CSubtitleManager::sScript* CSubtitleManager::FindScript(const char* name) const {
    return FindScript(Locale::GenerateHash(name));
}

const CSubtitleManager::sScript* CSubtitleManager::FindScript(uint32_t hash) const {
    // With two scripts of the same ID the first in the file is found.
    const auto found = std::ranges::find(mScriptList, hash, &sScript::mIDHash);
    return found == mScriptList.end() ? nullptr : &*found;
}

bool CSubtitleManager::Start(const char* soundFile, Audio::ISource* source, bool prompt, float timeOut,
                             TimerCallback timer) {
    return Start(GetFileNameHash(soundFile), source, prompt, timeOut, timer);
}

bool CSubtitleManager::Start(uint32_t hash, Audio::ISource* source, bool prompt, float timeOut, TimerCallback timer) {
    if (!Settings::Options::GetSubtitles()) return false;
    const sScript* script = FindScript(hash);
    if (!script) {
        // The text is shown, but the result stays false because no script runs for it.
        Add(FindSubtitleText(hash), source, timeOut, prompt);
        return false;
    }
    // Asking again for the running script doesn't restart it; it keeps its first sound and timer.
    if (script == mActiveScript.mScript) return true;
    mActiveScript = {script, 0, source, timer};
    mCurrentTime = 0;
    // If the clock is running already, a first entry that is due appears now instead of a tick
    // later. Lines of an earlier script stay until an entry of this one replaces them.
    Update(0);
    return true;
}

void CSubtitleManager::Stop(const char* soundFile) { Stop(GetFileNameHash(soundFile)); }

void CSubtitleManager::Stop(uint32_t hash) {
    if (mActiveScript.mScript && (hash == 0 || hash == mActiveScript.mScript->mIDHash)) {
        StopActiveScript();
        StopActive();
    }
    // Lines are matched by the address of their text, not by its letters.
    const char16_t* text = FindSubtitleText(hash);
    for (sActiveEntry& line : mActiveList) {
        if (line.mString != text) continue;
        line.mSoundHandle = nullptr;
        line.mTimeOut = 0;
        // The absolute value keeps a line that is already fading out on its way; a plain minus
        // would bring it back.
        line.mFadeDir = -std::abs(line.mFadeDir);
    }
}

void CSubtitleManager::Stop(Audio::ISource* source) {
    if (!source) return;  // a movie's lines have none
    // The pointer is only compared, not used. It must leave both the script and the lines, or
    // AdvanceScript would go on asking a deleted sound for its time.
    if (mActiveScript.mSoundHandle == source) StopActiveScript();
    for (sActiveEntry& line : mActiveList) {
        if (line.mSoundHandle != source) continue;
        line.mSoundHandle = nullptr;
        line.mFadeDir = -std::abs(line.mFadeDir);
        // From opacity 0 the next step that isn't zero takes the line below zero, so it vanishes
        // without a fade.
        line.mFadeVal = 0;
    }
}

CSubtitleManager::sActiveEntry* CSubtitleManager::Add(const char16_t* text, Audio::ISource* source, float timeOut,
                                                      bool prompt) {
    if (!text || std::ranges::count(mActiveList, text, &sActiveEntry::mString)) return nullptr;
    for (sActiveEntry& line : mActiveList) {
        if (!prompt || !line.bPrompt) continue;
        line.mFadeVal = 0;
        line.mFadeDir = -1;
    }
    return &mActiveList.emplace_front(sActiveEntry{nullptr, text, timeOut, 0, kInstantFadeRate, source, prompt});
}

CSubtitleManager::sActiveEntry* CSubtitleManager::Add(const sEntry* entry, Audio::ISource* source) {
    RWS_ASSERT(entry, "entry");
    // Older lines go first, even when the entry has no text: that is how an entry clears the
    // screen.
    StopActive();
    if (!entry || entry->mStringHash == 0) return nullptr;
    // The time-out of 0 leaves the line standing until another entry, or a stop, sends it away.
    sActiveEntry* line = Add(FindSubtitleText(entry->mStringHash), source, 0, false);
    if (!line) return nullptr;
    line->mScriptEntry = entry;
    line->mFadeDir = entry->GetFadeInTimeR();
    return line;
}

void CSubtitleManager::StopActive() {
    for (sActiveEntry& line : mActiveList) {
        line.mSoundHandle = nullptr;
        // Lines on their way out keep their rate. The others start from the opacity they have: at
        // 0.5 and a rate of 4 a line is gone after an eighth of a second.
        if (line.mFadeDir <= 0) continue;
        line.mFadeDir = -(line.mScriptEntry ? line.mScriptEntry->GetFadeOutTimeR() : line.mFadeDir);
    }
}

// Returns how far its clock has gone on; the given seconds while that hasn't begun.
float CSubtitleManager::AdvanceScript(float seconds) {
    auto& [script, next, sound, timer] = mActiveScript;
    // The sound's play time is in milliseconds and goes before the timer. With neither, the time
    // stays 0 and no entry comes up.
    const float time = sound ? 0.001f * sound->GetPlayTime() : timer ? timer() : 0;
    if (time <= 0) return seconds;
    // A clock that jumps back gives a step of 0, and mCurrentTime waits until it is passed again.
    const float step = std::max(time - mCurrentTime, 0.0f);
    mCurrentTime += step;
    // At most one entry is taken in a call, so after a long gap the entries due catch up one at a
    // time. next is a reference, and raising it moves the script itself on.
    if (next < script->mList.size() && script->mList[next].GetTime() <= mCurrentTime) {
        const sEntry& entry = script->mList[next++];
        Add(&entry, sound);
        if (entry.mStringHash == 0 && next == script->mList.size()) StopActiveScript();
    }
    return step;
}

void CSubtitleManager::Update(float seconds) {
    const float step = mActiveScript.mScript ? AdvanceScript(seconds) : seconds;
    for (sActiveEntry& line : mActiveList) {
        // The top is limited to 1 but the bottom is left open, since a value below zero marks the
        // line for removal. A rate of 4 and a step of 1/60 add about 0.067.
        line.mFadeVal = std::min(line.mFadeVal + step * line.mFadeDir, 1.0f);
        if (line.mTimeOut == 0) continue;
        line.mTimeOut -= step;
        if (line.mTimeOut > 0) continue;
        line.mTimeOut = 0;
        line.mFadeDir = -std::abs(line.mFadeDir);
    }
    // A line at exactly 0 stays, because a new one still has that opacity when the clock hasn't
    // moved.
    mActiveList.remove_if([](const sActiveEntry& line) { return line.mFadeVal < 0; });
    // The script is read again here, as AdvanceScript may have ended it.
    const sScript* script = mActiveScript.mScript;
    if (script && mActiveScript.mIdx == script->mList.size() && mActiveList.empty()) StopActiveScript();
}

void CSubtitleManager::Render() const {
    constexpr float kSize = 20, kShadowOffset = 2;
    for (const sActiveEntry& line : mActiveList) {
        const Font::CFont* font = Font::FindFont(nullptr);
        RWS_ASSERT(font, "Font not found");
        if (!font) return;
        sEntry place;
        const RwV2d position = line.bPrompt ? cPromptPos : cPos;
        place.SetScreenPos(position.x, position.y);
        // A script's entry replaces the default place as a whole, justification included.
        if (line.mScriptEntry) place = *line.mScriptEntry;
        // The shadow is printed first, two units right and down, so that the text lies over it.
        // Both share the line's opacity, which Update has kept between 0 and 1.
        for (auto [colour, offset] : {std::pair{cShadowColor, kShadowOffset}, std::pair{cColor, 0.0f}}) {
            colour.alpha = static_cast<RwUInt8>(255 * line.mFadeVal);
            Font::BBox box = GetSubtitleBox(place);
            box.x += offset;
            box.y += offset;
            font->Print(line.mString, &box, kSize, &colour, static_cast<Font::eJustify>(place.mJustify));
        }
    }
}

}  // namespace UI
