#include "game/PersistantData/CEntry.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <unordered_map>

#include "game/PersistantData/SaveGroups.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/HostIO.h"
#include "platform/host/host.h"

namespace PersistantData {

namespace {

// What a value of the type takes; custom blocks tell it themselves.
int SizeOf(DataType type, const void* data, int size) {
    switch (type) {
        case DataType_container:
            return 0;
        case DataType_bool:
            return 1;
        case DataType_double:
            return 8;
        case DataType_string:
            return data ? static_cast<int>(std::strlen(static_cast<const char*>(data))) + 1 : 0;
        case DataType_custom:
            return size;
        default:
            return 4;
    }
}

// Two names with one hash share a value, which spoils both.
void ReportClash(EntryName name) {
    if (!name.text) return;
    static std::unordered_map<uint32_t, std::string> s_names;
    const std::string& first = s_names.try_emplace(name.hash, name.text).first->second;
    if (!UTILS::StringsEqualCI(first.c_str(), name.text)) {
        RWS_WARNING("Saved values \"" << first << "\" and \"" << name.text << "\" have the same hash");
    }
}

}  // namespace

void CEntry::Buffer::Grow(int newSize) {
    if (newSize <= size) return;
    bytes = std::make_unique<uint8_t[]>(newSize);
    size = newSize;
}

void CEntry::Buffer::Reset() {
    bytes.reset();
    size = 0;
}

void CEntry::Buffer::CopyFrom(const Buffer& other) {
    Grow(other.size);
    if (other.bytes) std::memcpy(bytes.get(), other.bytes.get(), other.size);
}

CEntry* CEntry::Set(EntryName name, DataType type, const void* data, int size) {
    const bool hasSize = type != DataType_custom || size > 0;
    RWS_ASSERT(hasSize, "Must specify size when persisting custom data.");
    if (!hasSize) return nullptr;
    if constexpr (kDeveloper) ReportClash(name);

    CEntry* entry = Find(name, true);
    if (!entry) entry = mList.Add(std::make_unique<CEntry>(name, type));
    RWS_ASSERT(entry->mType == type, "Type Mismatch");
    entry->SetData(data, SizeOf(type, data, size));
    return entry;
}

void CEntry::SetData(const void* data, int size) {
    if (mType == DataType_string) {
        if (!data) return mData.Reset();
        // Bytes of another type may lack the zero that ends a text.
        const bool ends = size && !static_cast<const uint8_t*>(data)[size - 1];
        mData.Grow(ends ? size : size + 1);
        mData.bytes[ends ? size - 1 : size] = 0;
    } else {
        mData.Grow(SizeOf(mType, nullptr, size));
        if (data && mType != DataType_custom && size < mData.size) std::memset(mData.bytes.get(), 0, mData.size);
    }
    if (data && mData.bytes) std::memcpy(mData.bytes.get(), data, std::min(size, mData.size));
}

int CEntry::GetData(void* out, int size) const {
    const int copied = std::min(size, mData.size);
    if (copied > 0) std::memcpy(out, mData.bytes.get(), copied);
    return copied;
}

const CEntry* CEntry::FindTyped(EntryName name, DataType type) const {
    const CEntry* entry = Find(name, true);
    RWS_ASSERT(!entry || entry->mType == type, "Type Mismatch");
    return entry;
}

const CEntry* CEntry::Get(EntryName name, const char*& text) const {
    const CEntry* entry = FindTyped(name, DataType_string);
    if (entry)
        text = entry->mType == DataType_string ? reinterpret_cast<const char*>(entry->mData.bytes.get()) : nullptr;
    return entry;
}

const CEntry* CEntry::Get(EntryName name, void* data, int& size) const {
    const CEntry* entry = FindTyped(name, DataType_custom);
    if (entry) size = entry->GetData(data, size);
    return entry;
}

CEntry* CEntry::Find(EntryName name, bool children) const {
    if (mNameHash == name.hash) return const_cast<CEntry*>(this);
    return children ? mList.Find(name.hash) : nullptr;
}

CEntry* CEntry::FindContainer(EntryName name, bool create) {
    CEntry* entry = Find(name, true);
    return entry || !create ? entry : AddContainer(name);
}

void CEntry::Copy(const CEntry& source, bool killChildren) {
    if (killChildren) KillChildren();
    for (const auto& child : source.mList) {
        CEntry* copy = Set(child->mNameHash, child->mType, child->mData.bytes.get(), child->mData.size);
        copy->Copy(*child, false);
    }
}

void CEntry::Commit() {
    if (mData.bytes) {
        mCommittedData.CopyFrom(mData);
    } else {
        mCommittedData.Reset();
    }
}

bool CEntry::Revert() {
    if (mData.bytes && !mCommittedData.bytes) return false;
    mData.CopyFrom(mCommittedData);
    return true;
}

void CEntry::CommitRecursive() {
    Commit();
    for (const auto& child : mList) child->CommitRecursive();
}

bool CEntry::RevertRecursive() {
    const bool reverted = Revert();
    mList.RemoveIf([](CEntry& child) { return !child.RevertRecursive(); });
    return reverted;
}

void CEntry::CommitGroup(eSaveDataGroup group) {
    if (CEntry* root = GetSaveRoot(group)) root->CommitRecursive();
}

void CEntry::RevertGroup(eSaveDataGroup group) {
    if (CEntry* root = GetSaveRoot(group)) root->RevertRecursive();
}

void CEntry::CommitAll() {
    for (int group = 0; group < ESDG_MaxNum; ++group) CommitGroup(static_cast<eSaveDataGroup>(group));
}

void CEntry::RevertAll() {
    for (int group = 0; group < ESDG_MaxNum; ++group) RevertGroup(static_cast<eSaveDataGroup>(group));
}

void CEntry::Dump(std::string& out, int depth) const {
    const auto read = [&]<class T>(T value) {
        GetData(&value, sizeof value);
        return value;
    };
    const char* text = mType == DataType_string && mData.bytes ? reinterpret_cast<const char*>(mData.bytes.get()) : "";
    const int name = static_cast<int>(mNameHash);
    char line[64];
    line[0] = 0;
    switch (mType) {
        case DataType_container:
            std::snprintf(line, sizeof line, "[%d]", name);
            break;
        case DataType_bool:
            std::snprintf(line, sizeof line, "[%d] BOOL   %i", name, read(uint8_t{}));
            break;
        case DataType_int:
            std::snprintf(line, sizeof line, "[%d] INT    %i", name, read(int32_t{}));
            break;
        case DataType_uint:
            std::snprintf(line, sizeof line, "[%d] UINT   %i", name, read(int32_t{}));
            break;
        case DataType_long:
            std::snprintf(line, sizeof line, "[%d] LONG   %i", name, read(int32_t{}));
            break;
        case DataType_float:
            std::snprintf(line, sizeof line, "[%d] FLOAT  %f", name, read(float{}));
            break;
        case DataType_double:
            std::snprintf(line, sizeof line, "[%d] DOUBLE %g", name, read(double{}));
            break;
        case DataType_string:
            std::snprintf(line, sizeof line, "[%d] STRING ", name);
            break;
        case DataType_custom:
            std::snprintf(line, sizeof line, "[%d] CUSTOM %db", name, mData.size);
            break;
    }
    out.append(depth, '\t').append(line).append(text).append("\n");
    for (const auto& child : mList) child->Dump(out, depth + 1);
}

std::string CEntry::DumpToBuffer() const {
    std::string text;
    Dump(text, 0);
    return text;
}

void CEntry::DumpToTTY() const { host::log("****** DUMP START ******\n" + DumpToBuffer() + "****** DUMP END ******"); }

bool CEntry::DumpToFile(const char* name) const {
    const std::string text = DumpToBuffer();
    RWS::Utils::DebugIO::HostIO file;
    return file.Open(("host0:" + std::string(name)).c_str()) && file.Write(text.data(), text.size());
}

}  // namespace PersistantData
