/*
 * Loads a table of optional floats, indexed by object kind and data item, from an XML file and
 * answers lookups from it. Create makes the single instance, whose constructor reads the file and
 * hands the text to Parse. Parse walks the tags and uses GetType and GetDataID to turn names into
 * indices. Afterwards the table no longer changes, as the instance is held as const. Create must
 * come before GetInst, and Destroy invalidates the pointers that GetInst gave out.
 */
#include "game/PersistantData/cObjRefData.h"

#include <memory>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"
#include "game/misc/XmlParser.h"

namespace PersistantData {

namespace {

constexpr const char* kFileName = "ObjRefData.xml";
constexpr int kNameSize = 64;

// A name's position is its eObjType value, so a new kind needs its name at the same place as in
// the enumeration.
constexpr const char* kTypeNames[eObjType_NumTypes] = {
    "generic",
    "minionSpawner",
    "capstan",
    "hive",
    "guardPost",
    "spoke",
    "powerup",
    "warmachineboss",
    "VinesRock",
    "VinesStandAlone",
    "WolfDen",
    "PushRock",
    "Velkor",
    "Haystack",
    "DwarfDoor",
    "MinionRelic",
    "ElfSpawner",
    "Generator",
    "LotusFlower",
    "DwarfStatue",
    "GuardianTreeTorch",
    "GasPod",
    "ForgeDoor",
};
constexpr const char* kDataNames[eDataID_NumIDs] = {
    "3DIconOffsetX", "3DIconOffsetY", "3DIconOffsetZ", "CollisionRadius", "CollisionHeight", "CollisionOffset",
};

// The number of names when there is no such name.
template <size_t count>
size_t FindName(const char* const (&names)[count], const char* name) {
    size_t i = 0;
    while (i < count && !UTILS::StringsEqualCI(names[i], name)) ++i;
    return i;
}

std::unique_ptr<const cObjRefData> s_instance;

}  // namespace

eObjType GetType(const char* name) {
    const size_t type = FindName(kTypeNames, name);
    if (type < eObjType_NumTypes) return static_cast<eObjType>(type);
    RWS_WARNING("*WARNING* ObjRefData.xml contains an unrecognised object type: \"" << name << '"');
    return eObjType_None;
}

eDataID GetDataID(const char* name) {
    const size_t id = FindName(kDataNames, name);
    if (id < eDataID_NumIDs) return static_cast<eDataID>(id);
    RWS_WARNING("*WARNING* ObjRefData.xml contains an unrecognised data item: \"" << name << '"');
    return eDataID_None;
}

void cObjRefData::Create() {
    RWS_ASSERT(!s_instance, "ObjRefData created twice");
    if (!s_instance) s_instance.reset(new cObjRefData);
}

void cObjRefData::Destroy() {
    RWS_ASSERT(s_instance, "ObjRefData not created");
    s_instance.reset();
}

const cObjRefData* cObjRefData::GetInst() {
    RWS_ASSERT(s_instance, "Get on uninitialised singleton");
    return s_instance.get();
}

cObjRefData::cObjRefData() {
    if (!RWS::FileSystem::Exists(kFileName)) return;
    const std::unique_ptr<char[]> text(RWS::FileSystem::LoadFile(kFileName, nullptr, 1));
    if (text) Parse(text.get());
}

void cObjRefData::Parse(const char* text) {
    XmlParser xml(text);
    char name[kNameSize];
    Items* items = nullptr;  // of the object that is open, when its kind is known
    while (xml.ParseTag() == XmlParser::eTag) {
        if (xml.IsOpeningTag("object")) {
            xml.GetAttributeString("id", name, sizeof name);
            const eObjType type = GetType(name);
            // An unknown kind leaves this null, and its data items are then skipped without
            // further warnings.
            items = type == eObjType_None ? nullptr : &m_objData[type];
            // A later element replaces an earlier one whole. If the first "hive" gives
            // CollisionRadius and the second only 3DIconOffsetY, the radius is unknown again.
            if (items) items->fill({});
        } else if (xml.IsClosingTag("object")) {
            items = nullptr;
        } else if (items && xml.IsOpeningTag("data_item")) {
            xml.GetAttributeString("name", name, sizeof name);
            const eDataID id = GetDataID(name);
            float value = 0;
            // Without a readable number the entry stays empty, so that GetFloat returns false
            // instead of giving 0.
            if (id != eDataID_None && xml.GetAttributeFloat("value", value)) (*items)[id] = value;
        }
    }
}

bool cObjRefData::GetFloat(eDataID id, eObjType type, float* out) const {
    // The range checks must come before the indexing. They also turn away eDataID_None, which lies
    // behind eDataID_NumIDs.
    if (type >= eObjType_NumTypes || id >= eDataID_NumIDs || !m_objData[type][id]) return false;
    *out = *m_objData[type][id];
    return true;
}

bool cObjRefData::Refuse(eDataID id, eObjType type, const char* wanted) const {
    float value;
    const bool given = GetFloat(id, type, &value);
    // Reported only when the table holds a float for this pair; an item that the file doesn't give
    // is just false.
    RWS_ASSERT(!given, "Failed assertion pItem->m_dataType == " << wanted);
    return false;
}

}  // namespace PersistantData
