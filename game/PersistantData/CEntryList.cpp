#include "game/PersistantData/CEntryList.h"

#include "game/PersistantData/CEntry.h"

namespace PersistantData {

CEntryList::CEntryList() = default;
CEntryList::~CEntryList() = default;

CEntry* CEntryList::Add(std::unique_ptr<CEntry> entry) {
    m_index[entry->GetNameHash()] = entry.get();
    return m_entries.emplace_back(std::move(entry)).get();
}

CEntry* CEntryList::Find(uint32_t hash) const {
    const auto found = m_index.find(hash);
    return found == m_index.end() ? nullptr : found->second;
}

void CEntryList::Remove(const CEntry* entry) {
    RemoveIf([&](const CEntry& other) { return &other == entry; });
}

void CEntryList::Clear() {
    m_index.clear();
    m_entries.clear();
}

void CEntryList::Reindex() {
    m_index.clear();
    for (const auto& entry : m_entries) m_index[entry->GetNameHash()] = entry.get();
}

}  // namespace PersistantData
