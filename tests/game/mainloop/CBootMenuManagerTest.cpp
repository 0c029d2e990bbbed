/*
 * Puts a small boot menu on the disc, opens the game and checks what was read from it and how a
 * player gets through it. The fixture lays out both files before it opens, since the menu is read
 * on opening. Lookups then go by name from the root entity. The input tests drive the same shared
 * manager with presses and frames and judge by whether it is still active.
 */
#include "game/System/BootMenu/CBootMenuManager.h"

#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "tests/game/ZoneGame.h"

using BootMenu::CBootMenuManager;

class BootRegistry : public ZoneGame {
protected:
    BootRegistry() {
        PutFile("ArenaForest", ZoneFile({Zone()}));
        // The entries differ on purpose: EnForest12 has a zone path and a filter but no textures,
        // ArenaForest names both a level and its zone, and the link writes its target in lower
        // case.
        putOnDisc("bootmenu.xml", R"(<bootmenu>
            <level name="EnForest1">
                <zone name="EnForest11" textures="ForestShared"/>
                <zone name="EnForest12" zone="Forest/Second" filter="Boss"/>
            </level>
            <level name="ArenaForest"><zone name="ArenaForest"/></level>
            <link name="Work in progress" target="enforest12"/>
            <quickboot target="ArenaForest"/>
        </bootmenu>)");
        Open();
    }
    static CBootMenuManager& Menu() { return *CBootMenuManager::GetInstance(); }
    static const BootMenu::CBootEntity* Find(const char* name) { return Menu().GetRootEntity()->FindByName(name); }
};

TEST_F(BootRegistry, KnowsZonesByName) {
    ASSERT_TRUE(Find("ENFOREST12"));
    EXPECT_STREQ(Find("EnForest12")->GetZoneName(), "Forest/Second");
    EXPECT_STREQ(Find("EnForest12")->GetFilter(), "Boss");
    EXPECT_STREQ(Find("EnForest12")->GetParent()->GetEntityName(), "EnForest1");
    ASSERT_TRUE(Find("ArenaForest"));
    EXPECT_STREQ(Find("ArenaForest")->GetParent()->GetEntityName(), "ArenaForest") << "the zone, not its level";
    EXPECT_FALSE(Find("EnForest1")) << "a level is no zone";
    EXPECT_STREQ(Menu().GetRootEntity()->FindSharedTexturesName("EnForest11"), "ForestShared");
    // Null stands both for a zone that names no shared textures and for a name that is not there
    // at all.
    EXPECT_FALSE(Menu().GetRootEntity()->FindSharedTexturesName("EnForest12"));
    EXPECT_FALSE(Menu().GetRootEntity()->FindSharedTexturesName("Nowhere"));
    EXPECT_EQ(Menu().GetQuickBoot(), Find("ArenaForest"));
}

TEST_F(BootRegistry, IsEmptyWithoutItsFile) {
    // Nothing at all, a text cut off inside a tag, and an end without a beginning. Each must leave
    // a root that can be asked for its children, not a null one.
    for (const char* text : {"", "<bootmenu><level name=", "</level>"}) {
        Close();
        putOnDisc("bootmenu.xml", text);
        Open();
        EXPECT_TRUE(Menu().GetRootEntity()->GetChildren().empty());
        EXPECT_FALSE(Menu().GetQuickBoot());
    }
}

TEST_F(BootRegistry, LetsAPlayerPointAtAZone) {
    Menu().SetActive(true);
    host::remote(0).pointing = true;
    Frames(2);                   // the remote is reported after the first
    host::remote(0).y = -0.18f;  // it moves to the second line, between a quarter and half of the way down
    Frames();
    Press(WPAD_BUTTON_A);
    EXPECT_TRUE(Menu().IsActive()) << "the second level was opened";
    Press(WPAD_BUTTON_A);
    EXPECT_FALSE(Menu().IsActive()) << "its only zone was started";

    Press(WPAD_BUTTON_2);
    Press(WPAD_BUTTON_RIGHT);
    EXPECT_TRUE(Menu().IsActive()) << "the first entry of the debug menu leads back";
    // Two presses lead out: the first leaves the menu active, only the second closes it.
    Press(WPAD_BUTTON_LEFT);
    EXPECT_TRUE(Menu().IsActive());
    Press(WPAD_BUTTON_LEFT);
    EXPECT_FALSE(Menu().IsActive()) << "the zone goes on";
}

TEST_F(BootRegistry, LetsAPlayerChooseAZone) {
    // Set before the menu is used, so that the last check can tell a store begun afresh from one
    // carried over: carried over, it would read 1.
    Settings::SetSaveDataValue("DataTriggers", "Door", 1, PersistantData::ESDG_Full);
    Menu().SetActive(true);
    // The list has three lines, two levels and the link, so three steps up go to the link, to
    // ArenaForest and back to EnForest1.
    Press(WPAD_BUTTON_UP);  // round to the link
    Press(WPAD_BUTTON_UP);
    Press(WPAD_BUTTON_UP);
    Press(WPAD_BUTTON_A);  // into the first level
    // Out of the level and in again, which must not close the menu; down then goes to its second
    // zone.
    Press(WPAD_BUTTON_LEFT);
    Press(WPAD_BUTTON_RIGHT);
    EXPECT_TRUE(Menu().IsActive());
    Press(WPAD_BUTTON_DOWN);
    Press(WPAD_BUTTON_A);
    EXPECT_FALSE(Menu().IsActive());
    int door = -1;
    Settings::GetSaveDataValue("DataTriggers", "Door", door, PersistantData::ESDG_Full);
    EXPECT_EQ(door, -1) << "play begins without what was reached before";
}
