// Entries as bytes. An entry is u32 name hash, u32 (value size << 16 | children << 4 | type), the value padded with
// zeros to a multiple of 4, and the children. Numbers are big-endian, texts and custom blocks as they are.
#include <algorithm>
#include <climits>
#include <cstring>

#include "game/PersistantData/CEntry.h"
#include "game/System/Core/Debug.h"
#include "game/misc/ByteOrder.h"
#include "game/misc/CRC32.h"

namespace PersistantData {

namespace {

constexpr char kMagic[] = {'S', 'H', 'S', 'V'};
constexpr uint16_t kVersion = 4;
constexpr uint16_t kFlagNames = 1;  // every value is followed by u32 length and the name
constexpr int kHeaderSize = 16, kEntrySize = 8;
constexpr uint32_t kMaxChildren = 0xFFF;
constexpr int kMaxValueSize = 0xFFFC;
constexpr int kMaxDepth = 16;  // the game uses 3
constexpr int64_t kTooLarge = int64_t{1} << 40;

constexpr int RoundUp(int size) { return (size + 3) & ~3; }

struct EntryHeader {
    explicit EntryHeader(const uint8_t* in)
        : hash(GetBE32(in)), size(GetBE16(in + 4)), children(GetBE16(in + 6) >> 4), type(GetBE16(in + 6) & 0xF) {}
    uint32_t hash, size, children, type;
};

// Between memory and file; the same both ways.
void CopyValue(DataType type, uint8_t* out, const uint8_t* in, int size) {
    const bool isNumber = type >= DataType_int && type <= DataType_double;
    if (isNumber && std::endian::native == std::endian::little) {
        std::reverse_copy(in, in + size, out);
    } else if (size) {
        std::memcpy(out, in, size);
    }
}

// Walks a block's entries before anything is stored. Whatever SaveToBuffer could not have written is refused.
class Checker {
public:
    Checker(const uint8_t* in, const uint8_t* end, uint16_t flags) : m_in(in), m_end(end), m_flags(flags) {}

    bool CheckAll(uint32_t name) {
        return Left() >= kEntrySize && EntryHeader(m_in).hash == name && EntryHeader(m_in).type == DataType_container &&
               CheckEntry(0) && m_in == m_end;
    }

private:
    size_t Left() const { return m_end - m_in; }

    bool Skip(size_t size) {
        if (size > Left()) return false;
        m_in += size;
        return true;
    }

    static bool IsValueSound(const EntryHeader& entry, const uint8_t* value) {
        switch (entry.type) {
            case DataType_container:
                return entry.size == 0;
            case DataType_double:
                return entry.size == 8;
            case DataType_string:
                return entry.size == 0 || std::memchr(value, 0, entry.size);
            case DataType_custom:
                return entry.size > 0;
            default:
                return entry.type < DataType_custom && entry.size == 4;
        }
    }

    bool CheckEntry(int depth) {
        if (depth >= kMaxDepth || Left() < kEntrySize) return false;
        const EntryHeader entry(m_in);
        m_in += kEntrySize;
        const uint8_t* value = m_in;
        if (entry.size % 4 || !Skip(entry.size) || !IsValueSound(entry, value)) return false;
        if (m_flags & kFlagNames) {
            if (Left() < 4) return false;
            const uint32_t length = GetBE32(m_in);
            m_in += 4;
            if (!Skip(length)) return false;
        }
        return CheckChildren(entry, depth);
    }

    // Names differ among siblings and from their container's: another entry would take the value.
    bool CheckChildren(const EntryHeader& entry, int depth) {
        if (entry.children > Left() / kEntrySize) return false;
        std::vector<uint32_t> names{entry.hash};
        names.reserve(entry.children + 1);
        for (uint32_t i = 0; i < entry.children; ++i) {
            if (Left() < kEntrySize) return false;
            names.push_back(GetBE32(m_in));
            if (!CheckEntry(depth + 1)) return false;
        }
        std::sort(names.begin(), names.end());
        return std::adjacent_find(names.begin(), names.end()) == names.end();
    }

    const uint8_t *m_in, *m_end;
    uint16_t m_flags;
};

// The length of a block that is sound in every detail and was made from an entry of this name; else 0.
int CheckBlock(const uint8_t* header, int available, uint32_t name) {
    if (available < kHeaderSize || std::memcmp(header, kMagic, sizeof kMagic) != 0) return 0;
    const bool isReadable = GetBE16(header + 4) == kVersion;
    RWS_ASSERT(isReadable, "Wrong Save Version");
    if (!isReadable) return 0;

    const uint32_t size = GetBE32(header + 12);
    if (size > static_cast<uint32_t>(available - kHeaderSize)) return 0;
    const uint8_t* entries = header + kHeaderSize;
    if (CRC32::Create(entries, size) != GetBE32(header + 8)) return 0;
    if (!Checker(entries, entries + size, GetBE16(header + 6)).CheckAll(name)) return 0;
    return static_cast<int>(kHeaderSize + size);
}

}  // namespace

int64_t CEntry::GetSize(int depth) const {
    if (depth >= kMaxDepth || mList.GetSize() > kMaxChildren || mData.size > kMaxValueSize) return kTooLarge;
    int64_t size = kEntrySize + RoundUp(mData.size);
    for (const auto& child : mList) size += child->GetSize(depth + 1);
    return size;
}

int CEntry::GetRequiredSaveBufferSize() const {
    return static_cast<int>(std::min<int64_t>(kHeaderSize + GetSize(0), INT_MAX));
}

uint8_t* CEntry::Save(uint8_t* out) const {
    const int size = RoundUp(mData.size);
    PutBE32(out, mNameHash);
    PutBE32(out + 4, static_cast<uint32_t>(size) << 16 | static_cast<uint32_t>(mList.GetSize()) << 4 | mType);
    out += kEntrySize;
    std::memset(out, 0, size);
    CopyValue(mType, out, mCommittedData.bytes.get(), mData.size);
    out += size;
    for (const auto& child : mList) out = child->Save(out);
    return out;
}

int CEntry::SaveToBuffer(void* buffer, int bufferSize) {
    const bool fits = GetRequiredSaveBufferSize() <= bufferSize;
    RWS_ASSERT(fits, "Buffer Too Small");
    if (!fits) return 0;
    CommitRecursive();

    auto* header = static_cast<uint8_t*>(buffer);
    const auto size = static_cast<uint32_t>(Save(header + kHeaderSize) - header - kHeaderSize);
    std::memcpy(header, kMagic, sizeof kMagic);
    PutBE16(header + 4, kVersion);
    PutBE16(header + 6, 0);
    PutBE32(header + 8, CRC32::Create(header + kHeaderSize, size));
    PutBE32(header + 12, size);
    return static_cast<int>(kHeaderSize + size);
}

bool CEntry::LoadFromBuffer(const void* buffer, int* length) {
    const auto* header = static_cast<const uint8_t*>(buffer);
    const int size = CheckBlock(header, *length, mNameHash);
    if (!size) return false;
    Load(header + kHeaderSize, GetBE16(header + 6));
    CommitRecursive();
    *length = size;
    return true;
}

// The entry of the block's name: this one, or a child.
const uint8_t* CEntry::Load(const uint8_t* in, uint16_t flags) {
    const EntryHeader header(in);
    const auto type = static_cast<DataType>(header.type);
    in += kEntrySize;

    uint8_t number[8];
    const void* value = header.size ? in : nullptr;
    if (type >= DataType_int && type <= DataType_double) {
        CopyValue(type, number, in, header.size);
        value = number;
    }
    CEntry* entry = Set(header.hash, type, value, header.size);
    in += header.size;
    if (flags & kFlagNames) in += 4 + GetBE32(in);
    for (uint32_t i = 0; i < header.children; ++i) in = entry->Load(in, flags);
    return in;
}

}  // namespace PersistantData
