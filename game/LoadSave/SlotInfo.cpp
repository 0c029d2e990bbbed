#include "game/LoadSave/SlotInfo.h"

#include <cmath>
#include <cstring>
#include <iterator>

#include "game/misc/ByteOrder.h"
#include "game/misc/TextUtils.h"

namespace LoadSave {

SlotInfo SlotInfo::Deleted(int64_t now) {
    SlotInfo info;
    RWS::Utils::Char2WCHAR("Deleted", info.profileName, std::size(info.profileName));
    info.saveTime = now;
    info.mVersion = kVersion;
    info.valid = true;
    return info;
}

void SlotInfo::Write(uint8_t* out) const {
    std::memset(out, 0, kSize);
    for (size_t i = 0; i < std::size(profileName) && profileName[i]; ++i) PutBE16(out + 2 * i, profileName[i]);
    PutBEReal(out + 128, playTime);
    PutBE64(out + 136, static_cast<uint64_t>(saveTime));
    PutBE32(out + 144, static_cast<uint32_t>(mVersion));
    PutBE32(out + 148, inUse);
    PutBE32(out + 152, valid);
}

SlotInfo SlotInfo::Read(const uint8_t* in) {
    SlotInfo info;
    for (size_t i = 0; i + 1 < std::size(info.profileName); ++i) info.profileName[i] = GetBE16(in + 2 * i);
    const float playTime = GetBEReal(in + 128);
    if (std::isfinite(playTime) && playTime > 0) info.playTime = playTime;
    info.saveTime = static_cast<int64_t>(GetBE64(in + 136));
    info.mVersion = static_cast<int32_t>(GetBE32(in + 144));
    info.inUse = GetBE32(in + 148) != 0;
    info.valid = GetBE32(in + 152) != 0;
    return info;
}

}  // namespace LoadSave
