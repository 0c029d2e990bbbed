/*
 * Finds the attach text in the user data of a clump's frames and turns it into entries. The search
 * tries the clump's own frame, then the ancestors of each atomic's frame, and takes the first text
 * it meets. Parsing cuts the text at semicolons, then each part at its separators, and every cut
 * shortens the view that the next one reads.
 */
#include "game/Objects/Effects/Instances/AttachData.h"

#include <cstdlib>
#include <optional>
#include <string_view>

#include "game/System/Core/Debug.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace Effects {

namespace {

constexpr size_t kLongestPart = 31;
constexpr long kAtRoot = 9997, kAtTagZero = 9998, kAtNoTag = kNoTag;

// What stands before the separator; the text keeps what stands behind it.
std::string_view TakeUpTo(std::string_view& text, char separator) {
    const std::string_view front = text.substr(0, text.find(separator));
    // Without a separator the front is the whole text, and the minimum keeps the cut from running
    // past its end.
    text.remove_prefix(std::min(front.size() + 1, text.size()));
    return front;
}

// The view isn't zero-terminated, hence the copy. Text without a leading number gives 0.
long ReadNumber(std::string_view text) { return std::strtol(std::string(text).c_str(), nullptr, 10); }

SFX_attach_tag TagAt(long place) {
    if (place == kAtRoot) return {ATTACHTYPE_ROOT};
    if (place == kAtTagZero) return {ATTACHTYPE_LOCAL};
    // Negative places count from -1, so -1 becomes tag 0 and -2 tag 1. The cast below keeps 8
    // bits: 300 becomes 44.
    const long tag = place < 0 ? -(place + 1) : place;
    return {place < 0 ? ATTACHTYPE_WORLD : ATTACHTYPE_LOCAL, tag == kAtNoTag ? kNoTagIndex : static_cast<uint8_t>(tag)};
}

bool ReadTrailTags(std::string_view list, SFX_type& type) {
    for (bool more = true; more;) {
        // Checked before each write, so one bone too many rejects the list instead of overrunning
        // the array.
        if (type.m_num_tags == SFX_type::kMaxTags) return false;
        // Must be read before the cut removes the separator. A list that ends in '~' therefore
        // gets a last tag 0.
        more = list.find('~') != list.npos;
        type.m_tag_array[type.m_num_tags++] = {ATTACHTYPE_TRAIL, static_cast<uint8_t>(ReadNumber(TakeUpTo(list, '~'))),
                                               1};
    }
    return true;
}

std::optional<AttachEntry> ReadAttachEntry(std::string_view text) {
    if (text.find('@') == text.npos) return std::nullopt;
    const std::string_view name = TakeUpTo(text, '@'), place = TakeUpTo(text, '@');
    if (name.size() > kLongestPart || place.size() > kLongestPart) return std::nullopt;
    AttachEntry entry{std::string(name), {}};
    // A trail returns here, so its name and a LINKED part have no effect on its flags.
    if (place.find('~') != place.npos) return ReadTrailTags(place, entry.type) ? std::optional(entry) : std::nullopt;
    SFX_attach_tag& tag = entry.type.m_tag_array[entry.type.m_num_tags++];
    tag = TagAt(ReadNumber(place));
    // Just the first character counts; a missing part gives 0, which is not linked.
    tag.m_linked_to_anim = static_cast<uint8_t>(ReadNumber(text.substr(0, 1)));
    tag.m_constant = name == "Constant";
    return entry;
}

}  // namespace

std::vector<AttachEntry> ParseAttachText(const char* text) {
    std::vector<AttachEntry> entries;
    // The text must not be null, though FindAttachText may return null. A semicolon at the end
    // adds no empty part, but a doubled one does and is reported.
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view part = TakeUpTo(rest, ';');
        if (const std::optional<AttachEntry> entry = ReadAttachEntry(part)) {
            entries.push_back(*entry);
        } else {
            RWS_WARNING("An effect can't be attached by \"" << std::string(part) << '"');
        }
    }
    return entries;
}

const char* GetSFXInfoFromFrame(const RwFrame* frame) {
    for (RwInt32 i = 0; frame && i < RwFrameGetUserDataArrayCount(frame); ++i) {
        const RpUserDataArray* array = RwFrameGetUserDataArray(frame, i);
        // The length check comes first because substr throws when it starts past the end.
        if (array->name.size() < 2 || std::string_view(array->name).substr(2) != "sfx_attach_data") continue;
        RWS_ASSERT(array->format == rpSTRINGUSERDATA, "SFX Attach User Data must be in string format");
        return RpUserDataArrayGetString(array, 0);
    }
    return nullptr;
}

const char* FindSFXInfo(const RpAtomic* atomic) {
    for (const RwFrame* frame = atomic->frame; frame;) {
        // Stepping up before looking skips the atomic's own frame. Above the root the frame is
        // null, which yields no text and ends the loop.
        frame = RwFrameGetParent(frame);
        if (const char* text = GetSFXInfoFromFrame(frame)) return text;
    }
    return nullptr;
}

const char* FindAttachText(const RpClump* clump) {
    constexpr std::string_view kLabel = "6.sfx_attach_data:";
    const char* text = GetSFXInfoFromFrame(clump->frame);
    for (size_t i = 0; !text && i < clump->atomics.size(); ++i) text = FindSFXInfo(clump->atomics[i]);
    return text && std::string_view(text).starts_with(kLabel) ? text + kLabel.size() : text;
}

}  // namespace Effects
