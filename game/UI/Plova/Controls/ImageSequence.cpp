/*
 * Loads a run of numbered textures by name and draws the one that the display frame selects.
 * LoadProps splits the first and last file names into base, number and digits, and rebuilds each
 * name between them. The display frame counts as the names do, so GetShownTexture takes off the
 * first number before it looks into the list.
 */
#include "game/UI/Plova/Controls/ImageSequence.h"

#include <charconv>
#include <cstdint>
#include <cstdio>
#include <string>

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

namespace {

// "folder/Anim0003.png" is "Anim", 3 and 4 digits.
struct FrameName {
    std::string base;
    int number = 0, digits = 0;
};

FrameName ParseFrame(const XAMLElement& xml, AttributeName attribute) {
    std::string path;
    SerialiseString(xml, attribute, path);
    // Without a slash the search result npos plus 1 wraps to 0, so the whole path is searched.
    // Digits in a folder name are passed over.
    const size_t digit = path.find_first_of("0123456789", path.find_last_of("/\\") + 1), dot = path.rfind('.');
    if (dot == path.npos || digit > dot) {
        xml.GetPlace().Fail("ImageSequence::ParseFrame - Invalid file name for image sequence");
        return {};
    }
    // The width is taken from the digits as written, so "0003" gives 4 and leading zeros can be
    // restored.
    FrameName name{path.substr(0, digit), 0, static_cast<int>(dot - digit)};
    std::from_chars(&path[digit], &path[dot], name.number);
    return name;
}

}  // namespace

void ImageSequence::LoadProps(const XAMLElement& xml) {
    Rectangle::LoadProps(xml);
    SerialiseInt(xml, "DisplayFrame", m_currentFrame);
    const FrameName first = ParseFrame(xml, "FirstFrame"), last = ParseFrame(xml, "LastFrame");
    if (first.base != last.base) {
        GetPlace().Fail("ImageSequence::LoadProps - first and last frames must have same base name");
    }
    if (last.number < first.number) {
        GetPlace().Fail("ImageSequence::LoadProps - last frame must have higher index number than first");
    }
    m_frameOffset = first.number;
    const std::string base = CreateStrippedTextureName(first.base);
    for (long number = first.number; number <= last.number; ++number) {
        char name[kRwTextureNameLength];
        // With 4 digits, 12 becomes "0012". snprintf returns the length it would have needed, so a
        // name that was cut short counts as missing.
        const bool fits = std::snprintf(name, sizeof name, "%s%0*ld", base.c_str(), first.digits, number) <
                          static_cast<int>(sizeof name);
        RwTexture* texture = fits ? UIManager::FindImageTexture(name) : nullptr;
        if (!texture) {
            GetPlace().Warn("the frame \"", name, "\" is no texture that is loaded");
            // Stopping at the first gap keeps the list contiguous, which the index arithmetic of
            // GetShownTexture relies on.
            break;
        }
        m_frames.emplace_back(texture);
        if (m_currentFrame < 0) m_currentFrame = first.number;
    }
}

RwTexture* ImageSequence::GetShownTexture() const {
    if (m_frames.empty()) return nullptr;
    // With frames 3 to 10, frame 11 gives 8 % 8 = 0, the first again, and frame 2 gives -1, thus
    // null. The 64 bits keep the subtraction from overflowing.
    const int64_t index = (int64_t{m_currentFrame} - m_frameOffset) % static_cast<int64_t>(m_frames.size());
    return index < 0 ? nullptr : static_cast<RwTexture*>(m_frames[static_cast<size_t>(index)]);
}

void ImageSequence::Draw(float opacity, PackedMatrix matrix, Window* window) {
    if (!BeginDraw(opacity, matrix, window)) return;
    if (const RwTexture* texture = GetShownTexture()) {
        Render::DrawTexturedRect(TopLeft, BottomRight, matrix, *GetFillColour(), opacity, texture);
    }
}

}  // namespace Plova
