#include "game/PersistantData/CEntryList.h"

#include <bit>

#include "game/PersistantData/CEntry.h"

namespace PersistantData {

CEntryList::CEntryList() = default;
CEntryList::~CEntryList() = default;

CEntry* CEntryList::Add(std::unique_ptr<CEntry> entry) {
    CEntry* added = entry.get();
    m_entries.push_back(std::move(entry));
    if (m_entries.size() > kUnindexed) {
        if (m_entries.size() * 2 > m_slots.size()) {
            Reindex();
        } else {
            Enter(added->GetNameHash(), m_entries.size());
        }
    }
    return added;
}

CEntry* CEntryList::Find(uint32_t hash) const {
    if (m_slots.empty()) {
        for (const auto& entry : m_entries) {
            if (entry->GetNameHash() == hash) return entry.get();
        }
        return nullptr;
    }
    for (size_t slot = FirstSlot(hash); m_slots[slot].place; slot = (slot + 1) & (m_slots.size() - 1)) {
        if (m_slots[slot].hash == hash) return m_entries[m_slots[slot].place - 1].get();
    }
    return nullptr;
}

void CEntryList::Remove(const CEntry* entry) {
    RemoveIf([&](const CEntry& other) { return &other == entry; });
}

void CEntryList::Clear() {
    m_entries.clear();
    m_slots.clear();
}

void CEntryList::Reindex() {
    m_slots.clear();
    if (m_entries.size() <= kUnindexed) return;
    const size_t count = std::bit_ceil(m_entries.size() * 4);
    m_slots.resize(count);
    m_shift = 32 - std::countr_zero(count);
    for (size_t i = 0; i < m_entries.size(); ++i) Enter(m_entries[i]->GetNameHash(), i + 1);
}

void CEntryList::Enter(uint32_t hash, size_t place) {
    size_t slot = FirstSlot(hash);
    while (m_slots[slot].place) slot = (slot + 1) & (m_slots.size() - 1);
    m_slots[slot] = {hash, static_cast<uint32_t>(place)};
}

}  // namespace PersistantData
