// The children of an entry, in the order in which they were added.
//
// The level's triggers keep thousands of values in one container, so a larger list has a hash index beside it.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace PersistantData {

class CEntry;

class CEntryList {
public:
    CEntryList();
    ~CEntryList();

    CEntry* Add(std::unique_ptr<CEntry> entry);  // its name must be new to the list
    CEntry* Find(uint32_t hash) const;
    void Remove(const CEntry* entry);
    void Clear();
    // Visits every child in order and destroys those for which the function returns true.
    template <class Function>
    void RemoveIf(Function function) {
        if (std::erase_if(m_entries, [&](auto& entry) { return function(*entry); })) Reindex();
    }

    size_t GetSize() const { return m_entries.size(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

private:
    struct Slot {
        uint32_t hash;
        uint32_t place;  // in m_entries, counted from 1; 0: free
    };
    static constexpr size_t kUnindexed = 8;  // so few are found faster by looking at each

    void Reindex();
    void Enter(uint32_t hash, size_t place);
    size_t FirstSlot(uint32_t hash) const { return hash * 0x9E3779B1u >> m_shift; }

    std::vector<std::unique_ptr<CEntry>> m_entries;
    std::vector<Slot> m_slots;  // a power of two, at most half of them taken
    int m_shift = 0;
};

}  // namespace PersistantData
