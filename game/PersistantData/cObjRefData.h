// Reference values for each kind of object, read from "ObjRefData.xml" when the program comes up: where the target icon
// floats above it, how large it counts.
//
//     <ObjRefData>
//         <object id="hive"> <data_item name="3DIconOffsetY" value="2.5"/> </object>
//     </ObjRefData>
//
// Names ignore letter case. Of two elements for one kind the later counts. Without the file nothing is known.
#pragma once

#include <array>
#include <optional>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace PersistantData {

enum eDataID {
    eDataID_3DIconOffsetX,
    eDataID_3DIconOffsetY,
    eDataID_3DIconOffsetZ,
    eDataID_CollisionRadius,
    eDataID_CollisionHeight,
    eDataID_CollisionOffset,
    eDataID_NumIDs,
    eDataID_None,
};

class cObjRefData {
public:
    static void Create();
    static void Destroy();
    static const cObjRefData* GetInst();  // null, and reported, without one

    // False, with the output untouched, when the file doesn't give the value.
    bool GetFloat(eDataID id, eObjType type, float* out) const;
    // All items so far are floats: asking for one as another type is reported, and false.
    bool GetInt(eDataID id, eObjType type, int*) const {
        return Refuse(id, type, "DataType_int || pItem->m_dataType == DataType_long");
    }
    bool GetUint(eDataID id, eObjType type, unsigned*) const { return Refuse(id, type, "DataType_uint"); }
    bool GetBool(eDataID id, eObjType type, bool*) const { return Refuse(id, type, "DataType_bool"); }
    bool GetStringPtr(eDataID id, eObjType type, const char**) const { return Refuse(id, type, "DataType_string"); }

private:
    using Items = std::array<std::optional<float>, eDataID_NumIDs>;

    cObjRefData();
    void Parse(const char* text);
    bool Refuse(eDataID id, eObjType type, const char* wanted) const;

    std::array<Items, eObjType_NumTypes> m_objData;
};

// Names of the file; an unknown one is reported and gives eObjType_None or eDataID_None.
eObjType GetType(const char* name);
eDataID GetDataID(const char* name);

}  // namespace PersistantData
