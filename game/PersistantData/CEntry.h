// The store of everything that outlives a zone: a tree of typed, named values.
//
// Each value has a working copy, which the game reads and writes, and a committed copy, which a save writes and a
// revert returns to. Names are kept as hashes that ignore letter case. A look-up tries the entry itself before its
// children and goes no deeper. Buffers never shrink: a shorter value lies at the start of the old one's, and the size
// that is told is the buffer's. Reading or writing with another type than the entry's is reported, then done as far as
// the sizes allow.
//
// Game code uses the accessors of SaveDataValue.h.
#pragma once

#include <concepts>
#include <string>

#include "game/PersistantData/CEntryList.h"
#include "game/misc/StringHash.h"

namespace PersistantData {

// Saved files contain these numbers.
enum DataType : uint32_t {
    DataType_container,
    DataType_bool,
    DataType_int,
    DataType_uint,
    DataType_long,
    DataType_float,
    DataType_double,
    DataType_string,
    DataType_custom,  // a block of bytes
};

enum eSaveDataGroup {
    ESDG_Temp,  // lives as long as the program runs
    ESDG_Auto,  // written by every save
    ESDG_Full,  // written by full saves only
    ESDG_MaxNum,
};

struct EntryName {
    EntryName(const char* name) : hash(UTILS::GetStringHashCI(name)), text(name) {}
    EntryName(uint32_t value) : hash(value) {}
    uint32_t hash;
    const char* text = nullptr;  // when it is known
};

// How a variable is stored.
template <class T>
struct Stored;
template <DataType dataType, class StoredType>
struct StoredAs {
    static constexpr DataType type = dataType;
    using Type = StoredType;
};
template <>
struct Stored<bool> : StoredAs<DataType_bool, uint8_t> {};
template <>
struct Stored<int> : StoredAs<DataType_int, int32_t> {};
template <>
struct Stored<unsigned> : StoredAs<DataType_uint, uint32_t> {};
template <>
struct Stored<long> : StoredAs<DataType_long, int32_t> {};
template <>
struct Stored<float> : StoredAs<DataType_float, float> {};
template <>
struct Stored<double> : StoredAs<DataType_double, double> {};
template <class T>
concept Number = requires {
    Stored<T>::type;
};

class CEntry {
public:
    CEntry(EntryName name, DataType type) : mNameHash(name.hash), mType(type) {}

    uint32_t GetNameHash() const { return mNameHash; }
    DataType GetType() const { return mType; }
    const CEntryList& GetChildren() const { return mList; }

    // Each returns the entry that holds the value now. Text and custom blocks are copied. A null text is stored as
    // such; other null data leaves the value as it was, zero at first.
    CEntry* Set(EntryName name, DataType type, const void* data, int size = -1);
    CEntry* Set(EntryName name, const char* text) { return Set(name, DataType_string, text); }
    CEntry* Set(EntryName name, const void* data, int size) { return Set(name, DataType_custom, data, size); }
    template <Number T>
    CEntry* Set(EntryName name, const T& value) {
        const auto stored = static_cast<typename Stored<T>::Type>(value);
        return Set(name, Stored<T>::type, &stored);
    }
    CEntry* AddContainer(EntryName name) { return Set(name, DataType_container, nullptr); }

    // Each returns the entry, or null when there is none; then the output is as it was.
    template <Number T>
    const CEntry* Get(EntryName name, T& value) const {
        const CEntry* entry = FindTyped(name, Stored<T>::type);
        if (entry) {
            typename Stored<T>::Type stored{};
            entry->GetData(&stored, sizeof stored);
            value = static_cast<T>(stored);
        }
        return entry;
    }
    const CEntry* Get(EntryName name, const char*& text) const;  // the stored text, valid until the entry changes
    // size: how much fits into data, then how much was copied.
    const CEntry* Get(EntryName name, void* data, int& size) const;

    CEntry* Find(EntryName name, bool children) const;
    CEntry* FindContainer(EntryName name, bool create);
    void Remove(const CEntry* child) { mList.Remove(child); }
    void KillChildren() { mList.Clear(); }
    void Copy(const CEntry& source, bool killChildren);  // merges the working values below the source into this entry

    void Commit();
    bool Revert();  // false: there is nothing to return to
    void CommitRecursive();
    bool RevertRecursive();  // values that were never committed disappear, containers stay
    static void CommitGroup(eSaveDataGroup group);
    static void RevertGroup(eSaveDataGroup group);
    static void CommitAll();
    static void RevertAll();

    // The entry and all below it as a block: "SHSV", u16 version, u16 flags, u32 CRC-32 and u32 size of what follows,
    // then the entries. Big-endian.
    int GetRequiredSaveBufferSize() const;  // INT_MAX when something in the tree is too large for the format
    // Commits, then writes. 0, with nothing changed, when it doesn't fit.
    int SaveToBuffer(void* buffer, int bufferSize);
    // Merges a block that was made from an entry of this name, and commits. length: the bytes there are, then the
    // block's. False, with nothing changed, when the block is not sound in every detail.
    bool LoadFromBuffer(const void* buffer, int* length);

    // Developer lists of the tree.
    std::string DumpToBuffer() const;
    void DumpToTTY() const;
    bool DumpToFile(const char* name) const;

private:
    struct Buffer {
        std::unique_ptr<uint8_t[]> bytes;
        int size = 0;

        void Grow(int newSize);  // the new bytes are zero, the old ones gone
        void Reset();
        void CopyFrom(const Buffer& other);
    };

    const CEntry* FindTyped(EntryName name, DataType type) const;
    void SetData(const void* data, int size);
    int GetData(void* out, int size) const;
    int64_t GetSize(int depth) const;
    uint8_t* Save(uint8_t* out) const;
    const uint8_t* Load(const uint8_t* in, uint16_t flags);
    void Dump(std::string& out, int depth) const;

    CEntryList mList;
    uint32_t mNameHash;
    DataType mType;
    Buffer mData, mCommittedData;
};

}  // namespace PersistantData
