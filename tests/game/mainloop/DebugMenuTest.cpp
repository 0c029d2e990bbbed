/*
 * Feeds button values straight into the debug menu and reads the selected line and the bound
 * variables to see what they did. Entries work on the caller's own variables, so half of the tests
 * are about lifetime: an entry or overlay has to go when the thing it is bound to goes. The menu
 * is shared by the whole process, and the fixture closes it after each test.
 */
#include "game/System/DebugMenu/DebugMenu.h"

#include <cstdio>

#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "tests/Machine.h"
#include "tests/game/TestEntity.h"

using namespace RWS::DebugMenu;

class DebugMenu : public Machine {
protected:
    // Entries are bound to locals of the test, and the hook is kept outside it, so neither may
    // last into the next test.
    ~DebugMenu() override {
        RWS::DebugMenu::Close();
        SetPauseHook(nullptr);
    }
    // The release is part of a press: without it the next value of 1 would count as the button
    // being held.
    static void Press(ButtonID button) {
        PadInput(button, 1);
        PadInput(button, 0);
    }
    static std::string Selected() { return CDebugMenuManager::GetInst().GetSelected()->GetText(); }
};

TEST_F(DebugMenu, ValuesAreEdited) {
    bool flag = false;
    int number = 1;
    float real = 0.5f;
    CEntry* folder = Add("Physics");
    // A folder's name that is there already gives back the same folder. Later tests look folders
    // up in this way.
    EXPECT_EQ(Add("Physics"), folder);
    Add("Flag", flag, folder);
    Add("Number", number, folder, 0, 2);
    Add("Real", real, folder, 0, 1, 0.25f);
    SetActive(true);
    Press(ItemRight);
    EXPECT_TRUE(IsEntryOpen(folder) && HasChildren(folder));
    Press(ItemDown);
    Press(ItemLeft);
    EXPECT_EQ(Selected(), "Flag  on");
    Press(ItemDown);
    // From 1, three steps would lead to 4, but the range ends at 2.
    for (int i = 0; i < 3; ++i) Press(ItemRight);
    EXPECT_EQ(Selected(), "Number  2");
    Press(ItemDown);
    Press(ItemLeft);
    EXPECT_EQ(real, 0.25f);
    // An edit function of its own takes the place of step and range: left passes -1, so the value
    // becomes -7 although the entry was added with 0 to 1.
    SetEditFunc(folder->Find("Real"), [](void* data, int step) { *static_cast<float*>(data) = 7.0f * step; });
    Press(ItemLeft);
    EXPECT_EQ(real, -7);
    // Down from the last line goes round to the first.
    Press(ItemDown);
    EXPECT_EQ(Selected(), "Physics -");
    EXPECT_TRUE(flag && number == 2);
}

TEST_F(DebugMenu, OneButtonOpensAndCloses) {
    // Static, so that a lambda without captures can reach it.
    static std::string paused;
    SetPauseHook([](bool on) { paused += on ? '+' : '-'; });
    // As the remote feeds it: closing only while the menu is open, opening always.
    std::string seen;
    // The first three are one long press, which opens once and must not close again. After the
    // release the fifth closes, the sixth is still that press and must not reopen, and the ninth
    // opens anew.
    for (const float held : {1, 1, 1, 0, 1, 1, 0, 0, 1}) {
        if (IsActive()) PadInput(MenuClose, held);
        PadInput(MenuOpen, held);
        seen += IsActive() ? '1' : '0';
    }
    EXPECT_EQ(seen, "111100001");
    EXPECT_EQ(paused, "+-+");
}

TEST_F(DebugMenu, HeldButtonsRepeat) {
    int number = 0;
    Add("Number", number);
    SetActive(true);
    // Thirty steps of 33 ms hold the button for about a second. The value has to move more than
    // once, but far less often than in each step.
    for (int i = 0; i < 30; ++i) {
        PadInput(ItemRight, 1);
        host::sleep(33'000'000);
    }
    EXPECT_GT(number, 4);
    EXPECT_LT(number, 12);
}

TEST_F(DebugMenu, NothingStaysOfWhatIsGone) {
    struct Entity {
        // Puts health 8 bytes into the entity, so its address is not the entity's own and only a
        // search by range finds it.
        char name[8];
        int health = 3;
    };
    struct Item : CCustomItem {
        void TextFunc(char* text, int size) override { std::snprintf(text, static_cast<size_t>(size), "Teleport"); }
        // The entry vanishes in the middle of its own edit call, while the menu is still busy with
        // the press.
        void EditFunc(int) override { Remove("Item"); }
    };
    int other = 5;
    {
        Entity entity;
        Item item;
        Add("Health", entity.health);
        // Two entries share a name but not a variable; removal by address must take just this one.
        Add("Other", entity.health);
        Add("Other", other);
        Add("Item", &item, nullptr);
        SetActive(true);
        Press(ItemUp);
        EXPECT_EQ(Selected(), "Item  Teleport");
        Press(ItemRight);  // removes itself
        EXPECT_EQ(Selected(), "Health  3");
        Add("Item", &item, Add("Folder"));
        // Takes what is bound to any byte of the entity. The item lies outside that range, and its
        // entry goes when the item is destroyed at the end of the block.
        RemoveBoundTo(&entity, sizeof entity);
    }
    EXPECT_FALSE(HasChildren(Add("Folder")));
    EXPECT_EQ(Selected(), "Other  5");
}

TEST_F(DebugMenu, EntitiesTakeTheirEntriesAlong) {
    Open();
    RWS::AssetTracker::CAssetList* list =
        LoadStream("Level", assets::StreamWriter().Create(TestEntity("door")).Write());
    auto* door = static_cast<CTestEntity*>(list->FindEntity(assets::NameGUID("door")));
    Add("Number", door->m_number, Add("Doors"));
    delete list;
    EXPECT_FALSE(HasChildren(Add("Doors")));
}

TEST_F(DebugMenu, OverlaysCanBeTakenAway) {
    Open();
    static int s_cleared = 0;
    const auto clear = [] { ++s_cleared; };
    RWS::AssetTracker::CAssetList* list = RWS::CClassFactory::CreateInstance("CTestEntity");
    AddOverlay([] { OverlayText("the entity's"); }, static_cast<CTestEntity*>(list->FindEntity({}))->m_flag, clear);
    const auto draw = [] { OverlayText("another"); };
    AddOverlay(draw, g_showStatistics, clear);
    // Both overlays are still there, so clear runs twice. After the entity is deleted and the
    // other overlay removed, the second call must add nothing.
    ClearWarnings();
    delete list;
    RemoveOverlay(draw);
    ClearWarnings();
    EXPECT_EQ(s_cleared, 2);
}

TEST_F(DebugMenu, PresetsWaitForTheirEntries) {
    putOnDisc(
        "debugsetup.xml",
        "<debugsetup><set path=\"Physics/Show Physics\" value=\"1\"/><set path=\"Early\" value=\"2.5\"/></debugsetup>");
    float early = 0;
    // This entry is there before the presets are read, the other is added afterwards; a preset has
    // to reach both.
    Add("Early", early);
    Open();
    EXPECT_EQ(early, 2.5f);
    bool show = false;
    Add("Show Physics", show, Add("Physics"));
    EXPECT_TRUE(show);
}
