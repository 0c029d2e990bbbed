// One value of one entity that outlives its zone for as long as the level is played: a door's "opened".
//
//     Settings::SavedState m_savedOpened{*this, "_Opened"};   // a member
//     {2, RWS::Into<&CDoor::m_savedOpened>},                  // the data says whether it is wanted back
//     m_savedOpened.Write(m_opened);                          // at every change
//     m_savedOpened.Restore(m_opened);                        // in PostCreate
//
// It is always written, and read only when wanted. Its key is the entity's instance identifier, which a constructor
// doesn't know yet, and the suffix. Read it with the type that it was written with.
#pragma once

#include "game/PersistantData/SaveDataValue.h"

namespace RWS {
class CAttributeCommand;
class CAttributeHandler;
}  // namespace RWS

namespace Settings {

class SavedState {
public:
    SavedState(const RWS::CAttributeHandler& owner, const char* suffix, bool wanted = false)
        : m_owner(owner), m_suffix(suffix), m_wanted(wanted) {}

    void Read(const RWS::CAttributeCommand& wanted);
    bool IsWanted() const { return m_wanted; }

    template <class T>
    void Write(const T& value) const {
        SetSaveDataValue(sc_containerDataTriggers, GetKey().text, value, PersistantData::ESDG_Temp);
    }
    // False, and the value stays, when it isn't wanted or was never written.
    template <class T>
    bool Restore(T& value) const {
        return m_wanted && GetSaveDataValue(sc_containerDataTriggers, GetKey().text, value, PersistantData::ESDG_Temp);
    }

    // The same for a value that is kept as its bytes.
    template <class T>
    void WriteBytes(const T& value) const {
        SetSaveDataValueCustom(sc_containerDataTriggers, GetKey().text, &value, sizeof value,
                               PersistantData::ESDG_Temp);
    }
    template <class T>
    bool RestoreBytes(T& value) const {
        int size = sizeof value;
        return m_wanted &&
               GetSaveDataValueCustom(sc_containerDataTriggers, GetKey().text, &value, size, PersistantData::ESDG_Temp);
    }

    // For other groups.
    struct Key {
        char text[80];
    };
    Key GetKey() const;

private:
    const RWS::CAttributeHandler& m_owner;
    const char* m_suffix;
    bool m_wanted;
};

}  // namespace Settings
