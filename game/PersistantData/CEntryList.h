// The children of an entry, in the order in which they were added.
//
// The level's triggers keep thousands of values in one container, so names are looked up in an index.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace PersistantData {

class CEntry;

class CEntryList {
public:
    CEntryList();
    ~CEntryList();

    CEntry* Add(std::unique_ptr<CEntry> entry);  // its name must be new to the list
    CEntry* Find(uint32_t hash) const;           // or null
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
    void Reindex();

    std::vector<std::unique_ptr<CEntry>> m_entries;
    std::unordered_map<uint32_t, CEntry*> m_index;  // by name
};

}  // namespace PersistantData
