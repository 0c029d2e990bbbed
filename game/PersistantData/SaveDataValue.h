// Values that outlive a zone, by group, container and key.
//
//     int opened = 0;
//     Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, key, opened, PersistantData::ESDG_Temp);
//
// Reading makes nothing: without the value it returns false and leaves the variable alone, so set the default first.
// Writing with an empty key does nothing. Types: bool, int, unsigned, long, float, double; enumerations count as int.
#pragma once

#include <type_traits>

#include "game/PersistantData/CEntry.h"

namespace Settings {

// Where the level's triggers and objects keep theirs.
inline constexpr const char* sc_containerDataTriggers = "DataTriggers";
// Which camera was selected, and its state.
inline constexpr const char* sc_containerCamera = "Cam";

// Null when there is no such container, or no key to look for.
PersistantData::CEntry* FindSaveDataContainer(const char* container, const char* key,
                                              PersistantData::eSaveDataGroup group, bool create);

template <class T>
void SetSaveDataValue(const char* container, const char* key, const T& value, PersistantData::eSaveDataGroup group) {
    PersistantData::CEntry* entry = FindSaveDataContainer(container, key, group, true);
    if (!entry) return;
    if constexpr (std::is_enum_v<T>) {
        entry->Set(key, static_cast<int>(value));
    } else {
        entry->Set(key, value);
    }
}

template <class T>
bool GetSaveDataValue(const char* container, const char* key, T& value, PersistantData::eSaveDataGroup group) {
    const PersistantData::CEntry* entry = FindSaveDataContainer(container, key, group, false);
    return entry && entry->Get(key, value);
}

void SetSaveDataValueCustom(const char* container, const char* key, const void* data, int size,
                            PersistantData::eSaveDataGroup group);
// size: how much fits into data, then how much was copied. The owner of a block decides its byte order.
bool GetSaveDataValueCustom(const char* container, const char* key, void* data, int& size,
                            PersistantData::eSaveDataGroup group);
void DeleteSaveDataContainer(const char* container, PersistantData::eSaveDataGroup group);

}  // namespace Settings
