#include "game/LoadSave/SlotImage.h"

#include <algorithm>
#include <string_view>

#include "game/PersistantData/SaveGroups.h"
#include "game/System/Core/Debug.h"

namespace LoadSave {

using namespace PersistantData;

bool SlotImage::Write(const SlotInfo& info, bool autoOnly) {
    CEntry* fullGroup = GetSaveRoot(ESDG_Full);
    CEntry* autoGroup = GetSaveRoot(ESDG_Auto);
    const bool keepFull = autoOnly && m_fullLength > 0;
    const int64_t fullLength = keepFull ? m_fullLength : fullGroup->GetRequiredSaveBufferSize();
    const bool fits = SlotInfo::kSize + fullLength + autoGroup->GetRequiredSaveBufferSize() < kSize;
    RWS_ASSERT(fits, "CLoadSaveManager::GenerateSaveData - Save data too large for save buffer");
    if (!fits) return false;

    info.Write(m_bytes.data());
    uint8_t* out = m_bytes.data() + SlotInfo::kSize;
    uint8_t* end = m_bytes.data() + kSize;
    if (!keepFull) m_fullLength = fullGroup->SaveToBuffer(out, static_cast<int>(end - out));
    out += m_fullLength;
    out += autoGroup->SaveToBuffer(out, static_cast<int>(end - out));
    std::fill(out, end, uint8_t{0});  // nothing of an older state stays in the file
    return true;
}

bool SlotImage::IsSlot(std::span<const uint8_t> bytes) {
    return bytes.size() == kSize && SlotInfo::Read(bytes.data()).mVersion == SlotInfo::kVersion;
}

SlotInfo SlotImage::ReadInfo(std::span<const uint8_t> bytes) {
    SlotInfo info = SlotInfo::Read(bytes.data());
    if (info.inUse && info.valid) return info;
    int length = kSize - SlotInfo::kSize;
    if (!CreateStash(GetSaveGroupToken(ESDG_Full))->LoadFromBuffer(&bytes[SlotInfo::kSize], &length)) return info;
    info.inUse = std::u16string_view(info.profileName) != SlotInfo::Deleted(0).profileName;
    info.valid = true;
    return info;
}

bool SlotImage::Load(std::span<const uint8_t> bytes) {
    ClearSaveRoot();
    m_fullLength = 0;
    if (!IsSlot(bytes)) return false;
    int length = kSize - SlotInfo::kSize;
    if (!GetSaveRoot(ESDG_Full)->LoadFromBuffer(&bytes[SlotInfo::kSize], &length)) return false;

    std::copy(bytes.begin(), bytes.end(), m_bytes.begin());
    m_fullLength = length;
    length = kSize - SlotInfo::kSize - m_fullLength;
    const uint8_t* autoBlock = m_bytes.data() + SlotInfo::kSize + m_fullLength;
    if (!GetSaveRoot(ESDG_Auto)->LoadFromBuffer(autoBlock, &length)) {
        RWS_WARNING("The auto-saved part of the profile is damaged and left out");
    }
    return true;
}

}  // namespace LoadSave
