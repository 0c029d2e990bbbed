/*
 * Writes string tables to the disc, loads them and looks their texts up by key and hash, from
 * whole and from damaged files. The language must be set before its table is loaded, which Use
 * does in one step. The remaining tests take localised file names, the region and the menu's
 * buttons from what lies on the disc. Loaded tables outlast a test, so the fixture closes them.
 */
#include "game/System/Locale/Locale.h"

#include "game/System/Core/Debug.h"
#include "game/System/Locale/cStringTableDebugItem.h"
#include "game/UI/UICore/MenuCommands.h"
#include "tests/Machine.h"
#include "tools/assets/StringTableWriter.h"

class Texts : public Machine {
protected:
    ~Texts() override { Locale::Close(); }

    // Three entries, one of them empty and one with a letter beyond ASCII. The counts and the
    // damaged bytes in the tests below rely on there being three.
    static std::string Write(std::u16string quit) {
        assets::StringTableWriter table;
        table.Add("menu_quit", std::move(quit));
        table.Add("menu_empty", u"");
        table.Add("menu_name", u"Fünf Reiche");
        const std::vector<uint8_t> bytes = table.Write();
        // Built from a range, so that the zero bytes of the table do not end the string.
        return {bytes.begin(), bytes.end()};
    }
    static void Use(Locale::eLocaleID locale) {
        Locale::SetLocale(locale);
        Locale::LoadStringDB();
    }
};

TEST_F(Texts, AreFoundByKeyAndHash) {
    using Locale::FindString;
    EXPECT_EQ(std::u16string(FindString("menu_quit")), u"No Strings Loaded");
    putOnDisc("Strings.English", Write(u"Quit"));
    Use(Locale::eLocaleID_English);
    EXPECT_EQ(std::u16string(FindString("Menu_Quit")), u"Quit");
    EXPECT_EQ(FindString("menu_quit"), FindString(Locale::GenerateHash("menu_quit")));
    EXPECT_EQ(std::u16string(FindString("menu_name")), u"Fünf Reiche");
    EXPECT_EQ(Locale::StringLength(FindString("menu_empty")), 0u);
    // A missing key gives a text that can be shown, but a missing hash, like an empty key, gives
    // null, which the caller has to check for.
    EXPECT_EQ(std::u16string(FindString("menu_missing")), u"NO STRING");
    EXPECT_EQ(FindString(Locale::GenerateHash("menu_missing")), nullptr);
    EXPECT_EQ(FindString(""), nullptr);
}

TEST_F(Texts, CanBeLeafedThrough) {
    cStringTableDebugItem item;
    char text[40];
    // Without a table there is nowhere to step to, and the place must stay at the first.
    item.EditFunc(1);
    item.TextFunc(text, sizeof text);
    EXPECT_STREQ(text, "1 of 0: ");
    putOnDisc("Strings.English", Write(u"Quit"));
    Use(Locale::eLocaleID_English);
    for (int i = 0; i < 3; ++i) {
        item.TextFunc(text, sizeof text);
        // Only the beginning is compared, because the table is sorted by hash and not in the order
        // of adding.
        EXPECT_TRUE(std::string(text).starts_with(std::to_string(i + 1) + " of 3: ")) << text;
        item.EditFunc(1);
    }
    // The third step above went round to the first text, so one step back goes round to the last.
    // Had it stopped at the end, this would show "2 of 3".
    item.EditFunc(-1);
    item.TextFunc(text, sizeof text);
    EXPECT_TRUE(std::string(text).starts_with("3 of 3: ")) << text;
}

TEST_F(Texts, KeepTheirPlaceWhenTheLanguageChanges) {
    putOnDisc("Strings.English", Write(u"Quit"));
    putOnDisc("Strings.German", Write(u"Beenden"));
    putOnDisc("Strings.French", "damaged");
    Use(Locale::eLocaleID_English);
    const char16_t* english = Locale::FindString("menu_quit");
    // Loading the language in use once more must not move its texts.
    Use(Locale::eLocaleID_English);
    EXPECT_EQ(Locale::FindString("menu_quit"), english);
    Use(Locale::eLocaleID_German);
    EXPECT_EQ(std::u16string(Locale::FindString("menu_quit")), u"Beenden");
    // Read through the old pointer after the change: a language once loaded stays in memory, so
    // whoever holds a text may keep it.
    EXPECT_EQ(std::u16string(english), u"Quit");
    Use(Locale::eLocaleID_French);
    EXPECT_EQ(std::u16string(Locale::FindString("menu_quit")), u"Beenden") << "better than none";
    // Going back finds the table kept from before, hence the same address.
    Use(Locale::eLocaleID_English);
    EXPECT_EQ(Locale::FindString("menu_quit"), english);
}

TEST_F(Texts, AreRefusedWhenDamaged) {
    const std::string good = Write(u"Quit");
    struct Row {
        const char* what;
        size_t at;
        char value;
    };
    // Each row spoils one byte. Byte 7 is the low end of the entry count, so 4 claims one more
    // than the three written. The entries begin at byte 8, each a hash followed by the place of
    // its text: 8 points back into the entries, and 0x21 is odd, where no UTF-16 unit may begin.
    constexpr Row kRows[] = {
        {"another version", 3, 1},          {"too many entries", 5, 1},       {"one entry more", 7, 4},
        {"hashes out of order", 8, '\xff'}, {"a text beyond the end", 14, 1}, {"a text in the table", 15, 8},
        {"half a unit off", 15, 0x21},
    };
    for (const Row& row : kRows) {
        std::string bad = good;
        bad[row.at] = row.value;
        // Needed in each round, since a table already loaded stays in use when the next one is
        // refused.
        Locale::Close();
        putOnDisc("Strings.English", bad);
        Use(Locale::eLocaleID_English);
        EXPECT_FALSE(Locale::IsLoaded()) << row.what;
    }
    // Each length short of the whole one, from no bytes up to a file that lacks only its last.
    for (size_t size = 0; size < good.size(); ++size) {
        Locale::Close();
        putOnDisc("Strings.English", good.substr(0, size));
        Use(Locale::eLocaleID_English);
        EXPECT_FALSE(Locale::IsLoaded()) << size << " bytes";
    }
}

TEST_F(Texts, NameTheLanguagesOwnFiles) {
    putOnDisc("movies/intro.mo", "x");
    putOnDisc("movies/Intro_Spanish.mo", "x");
    char name[32];
    Locale::SetLocale(Locale::eLocaleID_Spanish);
    // The extension asked for replaces the old one, the backslash is turned, and the language goes
    // in before the dot. The disc spells it "Intro", so case does not matter in the search, but
    // the result keeps the caller's spelling.
    EXPECT_TRUE(Locale::GetLocalisedFilename("movies\\intro.avi", name, "mo", sizeof name));
    EXPECT_STREQ(name, "movies/intro_Spanish.mo");
    // Italian has no file of its own, so the plain name is given.
    Locale::SetLocale(Locale::eLocaleID_Italian);
    EXPECT_TRUE(Locale::GetLocalisedFilename("movies/intro", name, "mo", sizeof name));
    EXPECT_STREQ(name, "movies/intro.mo");
    // The name has 15 characters and needs 16 bytes with its end.
    EXPECT_FALSE(Locale::GetLocalisedFilename("movies/intro", name, "mo", 8)) << "no room";
    EXPECT_FALSE(Locale::GetLocalisedFilename("movies/outro", name, "mo", sizeof name));

    // Takes the assert that the unknown language raises, for this one call; the language set
    // before must remain.
    RWS::SetAssertObserver([](const char*) {});
    Locale::SetLocale(Locale::eLocaleID_Unknown);
    RWS::SetAssertObserver(nullptr);
    EXPECT_EQ(Locale::GetLocale(), Locale::eLocaleID_Italian);
}

TEST_F(Texts, KnowTheirRegion) {
    // The ids differ only in their last letter, so that alone decides the region.
    for (const auto& [id, region] : {std::pair{"FIVE", Locale::eRegionID_US},
                                     {"FIVP", Locale::eRegionID_EUR},
                                     {"FIVJ", Locale::eRegionID_Unknown}}) {
        putOnDisc("Config.xml", std::string("<config><product id=\"") + id + "\"/></config>");
        Locale::LoadConfig();
        EXPECT_EQ(Locale::GetRegionID(), region) << id;
    }
}

TEST_F(Texts, ComeWithTheDiscsButtons) {
    // The names are matched without regard to case.
    putOnDisc("Config.xml", R"(<config><buttons accept="OnCircle" cancel="oncross"/></config>)");
    UI::LoadMenuButtons();
    EXPECT_EQ(UI::GetMenuAccept(), UI::eCmd_OnCircle);
    EXPECT_EQ(UI::GetMenuCancel(), UI::eCmd_OnCross);
    putOnDisc("Config.xml", R"(<config><buttons accept="anything"/></config>)");
    UI::LoadMenuButtons();
    EXPECT_EQ(UI::GetMenuAccept(), UI::eCmd_OnCircle) << "an unknown one changes nothing";
}
