/*
 * Writes an ObjRefData.xml to the test machine's disc, has cObjRefData read it and asks for single
 * numbers by object type and data id. The data belongs to one shared instance, which has to be
 * created after the file is in place and is destroyed after each test.
 */
#include "game/PersistantData/cObjRefData.h"

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "tests/Machine.h"

using namespace PersistantData;

namespace {

class ObjRefData : public Machine {
protected:
    ~ObjRefData() override { cObjRefData::Destroy(); }

    static float Get(eObjType type, eDataID id) {
        // GetFloat leaves the value alone when it has nothing to give, so -1 means not found.
        float value = -1;
        cObjRefData::GetInst()->GetFloat(id, type, &value);
        return value;
    }
};

TEST_F(ObjRefData, ReadsWhatTheFileGives) {
    // Unknown objects and items are skipped. The text breaks off after "spoke", whose closing tag
    // is already damaged, and what was read up to there still counts.
    putOnDisc("ObjRefData.xml", R"(<?xml version="1.0"?>
        <ObjRefData>
            <object id="hive"><data_item name="3DIconOffsetX" value="1"/></object>
            <object id="unknown"><data_item name="3DIconOffsetX" value="9"/></object>
            <object id="CAPSTAN">
                <data_item name="collisionradius" value="2.5"/>
                <data_item name="Nonsense" value="3"/>
            </object>
            <object id="hive"><data_item name="3DIconOffsetY" value="-4"/></object>
            <object id="spoke"><data_item name="3DIconOffsetX" value="6"/></object
            <object id="powerup"><data_item name="3DIconOffsetX")");
    cObjRefData::Create();
    EXPECT_EQ(Get(eObjType_Capstan, eDataID_CollisionRadius), 2.5f);
    EXPECT_EQ(Get(eObjType_Capstan, eDataID_CollisionHeight), -1);
    EXPECT_EQ(Get(eObjType_Hive, eDataID_3DIconOffsetX), -1);  // the later element counts
    EXPECT_EQ(Get(eObjType_Hive, eDataID_3DIconOffsetY), -4);
    EXPECT_EQ(Get(eObjType_Spoke, eDataID_3DIconOffsetX), 6);
    EXPECT_EQ(Get(eObjType_None, eDataID_3DIconOffsetX), -1);
}

TEST_F(ObjRefData, KnowsNothingWithoutTheFile) {
    // Creation works without a file and leaves an instance that can be asked.
    cObjRefData::Create();
    EXPECT_EQ(Get(eObjType_Hive, eDataID_3DIconOffsetX), -1);
}

}  // namespace
