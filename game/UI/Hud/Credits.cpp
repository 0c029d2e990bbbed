/*
 * Reads credits.xml into a list of lines and scrolls them up the screen for a given time, with a
 * logo in the place of one line. The Credits functions share one state, s_roll. Play fills it and
 * blocks the HUD's buttons, and each Update advances the clock, checks for a skip and draws.
 * EndSequence, on a skip or when the time is up, lifts the block and flushes the logo, but lines
 * and duration stay until the next Play or Destroy.
 */
#include "game/UI/Hud/Credits.h"

#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Layout/sUILayout.h"
#include "game/UI/Hud/Loading/cAsyncTexture.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/Values/XmlAttributes.h"
#include "game/misc/XmlParser.h"
#include "platform/console/pad.h"
#include "platform/rw/draw/RwIm2D.h"

namespace HUD {

namespace {

// A line is a text's key, or stands for itself.
std::u16string Translate(const std::string& line) {
    // Without a loaded language or a matching text, each byte is widened by itself: ASCII comes
    // out right, but UTF-8 sequences aren't decoded.
    const char16_t* text = Locale::IsLoaded() ? Locale::FindString(Locale::GenerateHash(line.c_str())) : nullptr;
    return text ? text : std::u16string(line.begin(), line.end());
}

// ReadTag must let totalHeight grow with lines, since RenderText takes the length of the scroll
// from it.
struct CreditsRoll {
    // In pixels.
    static constexpr float bodyPointSize = 20, bodyHeight = 30, kBoxHeight = 24;
    static constexpr float kCurtain = 44;  // at the right edge of the movie behind them
    static constexpr float kLogoWidth = 128, kLogoHeight = 62, mobiImageHeight = 124;
    static constexpr RwRGBA kTextColour{255, 255, 255, 255}, kShadowColour{0, 0, 0, 255};

    void LoadXML();
    void ReadTag(const XmlParser& xml);
    void RenderText() const;
    void RenderMobiLogo(const Font::BBox& box) const;

    bool playing = false;
    std::vector<std::u16string> lines;
    // Index of the logo's entry in lines; -1 matches none.
    int mobiLogoLineNum = -1;
    float totalHeight = 0;
    float duration = 0, elapsed = 0;  // seconds; the first stays when the next file names none
    cAsyncTexture mobiLogo;
} s_roll;

void CreditsRoll::LoadXML() {
    // Cleared before the file is opened, so a missing file doesn't bring back the lines of an
    // earlier run.
    lines.clear();
    mobiLogoLineNum = -1;
    totalHeight = 0;
    const std::unique_ptr<char[]> file(RWS::FileSystem::LoadFile("credits.xml", nullptr, 1));
    if (!file) return;
    XmlParser xml(file.get());
    while (xml.ParseTag() == XmlParser::eTag) ReadTag(xml);
}

void CreditsRoll::ReadTag(const XmlParser& xml) {
    constexpr int kHeadingSize = 128, kNameSize = 1024;
    const bool heading = xml.IsOpeningTag("heading");
    if (heading || xml.IsOpeningTag("name")) {
        char text[kNameSize];
        // A tag that yields no text adds neither a line nor height.
        if (!xml.GetAttributeString("text", text, heading ? kHeadingSize : kNameSize)) return;
        lines.push_back(Translate(text));
        totalHeight += bodyHeight;
    } else if (xml.IsOpeningTag("mobilogo")) {
        mobiLogoLineNum = static_cast<int>(lines.size());
        // The empty entry holds the logo's place, so the index in mobiLogoLineNum belongs to no
        // text.
        lines.emplace_back();
        totalHeight += mobiImageHeight;
    } else if (xml.IsOpeningTag("time")) {
        // Stands when ParseAttribute writes nothing.
        float minutes = 1;
        ParseAttribute(xml, "duration", &minutes);
        // 1.5 minutes give 90 seconds. The product is tested because a large finite number can
        // still overflow when multiplied. With 0 the roll ends at the next Update.
        duration = std::isfinite(60 * minutes) ? 60 * minutes : 0;
    }
}

void CreditsRoll::RenderText() const {
    constexpr float kHighest = -256;  // a long line wraps, and is still seen after its top has left
    const Font::CFont* font = GetSmallFont();
    const float bottom = sUILayout::DeviceHeight();
    float left, top, right, safeBottom;
    UI_Manager::GetSafeFrame(&left, &top, &right, &safeBottom);
    // The first line starts at the bottom edge and ends totalHeight above the top. With bottom
    // 480, totalHeight 720 and duration 60, y is 480 - 1200 * 0.5 = -120 after 30 seconds. Update
    // draws only while elapsed is below duration, which keeps a duration of 0 out of the division.
    Font::BBox box{left, bottom - (totalHeight + bottom) * elapsed / duration, right - left - kCurtain, kBoxHeight};
    SuspendZTesting();
    // Ends at the first line below the screen, as the later ones lie lower still.
    for (int line = 0; line < std::ssize(lines) && box.y < bottom; ++line, box.y += bodyHeight) {
        if (line == mobiLogoLineNum) {
            if (box.y > kHighest) RenderMobiLogo(box);
            // The loop adds bodyHeight as well, so the logo moves the next line down by 62 + 30 =
            // 92 pixels.
            box.y += kLogoHeight;
        } else if (font && box.y > kHighest) {
            // Printed before the text, which then covers it.
            const Font::BBox shadowBox{box.x + 1, box.y + 2, box.w, box.h};
            font->Print(lines[line].c_str(), &shadowBox, bodyPointSize, &kShadowColour, Font::eJustifyRight);
            font->Print(lines[line].c_str(), &box, bodyPointSize, &kTextColour, Font::eJustifyRight);
        }
    }
    ResumeZTesting();
}

void CreditsRoll::RenderMobiLogo(const Font::BBox& box) const {
    // The adjusted width is taken off the right edge, so the logo lines up with the
    // right-justified text.
    const float width = sUILayout::DevicePixelAspectRatioAdjust(kLogoWidth);
    RenderQuad(mobiLogo.GetRaster(), box.x + box.w - width, box.y, width, kLogoHeight,
               RwIm2DGetNearScreenZ() + 0.00001f, &kTextColour);
}

cSimpleButtons& GetHudButtons() { return *Manager::GetInst()->GetButtons(); }

}  // namespace

void Credits::Play(bool) {
    // A call during the roll doesn't restart it.
    if (s_roll.playing) return;
    s_roll.LoadXML();
    s_roll.mobiLogo.Reset();
    s_roll.mobiLogo.Load("UI_mobicliplogo.img");
    s_roll.elapsed = 0;
    s_roll.playing = true;
    GetHudButtons().Block(true);
}

void Credits::EndSequence() {
    // Without a running roll, the pause and the button block are left as they are.
    if (!s_roll.playing) return;
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    s_roll.playing = false;
    GetHudButtons().Block(false);
    s_roll.mobiLogo.Flush();
}

bool Credits::IsPlaying() { return s_roll.playing; }

void Credits::Update(float seconds) {
    if (!s_roll.playing) return;
    cSimpleButtons& buttons = GetHudButtons();
    // Lifted just while A and B are read. The block returns below if the roll goes on; EndSequence
    // leaves it off.
    buttons.Block(false);
    s_roll.elapsed += seconds;
    const bool skipped = buttons.Pressed(WPAD_BUTTON_A) && buttons.Held(WPAD_BUTTON_B);
    if (s_roll.elapsed >= s_roll.duration || skipped) return EndSequence();
    buttons.Block(true);
    s_roll.RenderText();
}

void Credits::Destroy() {
    s_roll.playing = false;
    s_roll.lines.clear();
    // LoadXML keeps the old duration when the file names none, so it is cleared here; such a roll
    // then ends at its first Update.
    s_roll.duration = 0;
    s_roll.mobiLogo.Reset();
}

}  // namespace HUD
