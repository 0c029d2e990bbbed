// The windows of the real disc, as the library takes them.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/Objects/Characters/PlayerCount.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Controls/Grid.h"
#include "game/UI/Plova/Controls/TextBlock.h"
#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/XamlHud/HudMsgs.h"
#include "tests/game/RealDiscGame.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/ui/Element.h"
#include "tools/discgen/ui/Vocabulary.h"

// Faults are gathered as text, and an empty string means that all is well, so a failed expectation
// prints what is wrong. Windows are loaded under the one name "w" and have to be removed before
// the next takes it.
class DiscWindows : public RealDiscGame {
protected:
    static Plova::UIManager& Windows() { return *Plova::UIManager::GetInstance(); }

    // Measures a text against the box that the last layout gave it, so StartLayout must have run
    // before. Tickers are left out because they roll and may be longer than their box.
    static std::string FindMisfit(const Plova::TextBlock& block) {
        if (!block.GetText() || !*block.GetText() || block.IsTicker()) return "";
        const Font::TransformScope inUnits;
        const std::u16string text = block.GetText();
        const RwV2d room{block.BottomRight.x - block.TopLeft.x, block.BottomRight.y - block.TopLeft.y};
        float height = 0, widestWord = 0;
        block.GetFont()->CalcExtents(text.c_str(), block.GetFontSize(), nullptr, &height, room.x);
        // Cuts at spaces and line breaks: "ab cd" gives 0 to 2 and 3 to 5, then begin is 6 and the
        // loop ends. Without the min, the last word would end at npos and begin would wrap round
        // to 0.
        for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
            end = std::min(text.find_first_of(u" \n", begin), text.size());
            const std::u16string word = text.substr(begin, end - begin);
            widestWord = std::max(widestWord, block.GetFont()->GetStringWidth(word.c_str(), block.GetFontSize()));
        }
        // A word wider than the box is reported first, even if the text is too high as well. Half
        // a unit of height is forgiven: in a box of 20, 20.4 passes and 20.6 doesn't.
        const char* fault = widestWord > room.x ? "splits a word" : height > room.y + 0.5f ? "is too long" : nullptr;
        // Each UTF-16 unit is narrowed to a char, so letters beyond one byte come out garbled, but
        // in the report alone.
        return fault ? " \"" + std::string(text.begin(), text.end()) + "\" " + fault + ";" : "";
    }

    // Goes down through buttons and grids to the text blocks. An empty button hands on null, which
    // counts as no misfit, as does an element of another kind.
    static std::string FindMisfits(Plova::UIElement* element) {
        if (!element) return "";
        if (const Plova::TextBlock* block = element->GetAsTextBlock()) return FindMisfit(*block);
        if (const Plova::Button* button = element->GetAsButton()) return FindMisfits(button->GetChild());
        std::string misfits;
        if (const auto* grid = dynamic_cast<Plova::Grid*>(element)) {
            for (Plova::UIElement* child : grid->GetChildren()) misfits += FindMisfits(child);
        }
        return misfits;
    }

    // What the library reports, and the texts that don't fit.
    static std::string Inspect(const std::string& file) {
        // The capture is ended before either return, since googletest allows one capture of stderr
        // at a time.
        testing::internal::CaptureStderr();
        const bool loaded = Windows().LoadWindow(file.c_str(), "w");
        std::string faults = testing::internal::GetCapturedStderr();
        if (!loaded) return faults + " not loaded";
        // A text may fit at one width and wrap into too many lines at the other, so the window is
        // laid out anew for both. A text that fails twice is listed twice.
        for (const float width : {938.0f, 704.0f}) {
            Windows().GetWindow("w")->StartLayout(0, 0, width, 528);
            faults += FindMisfits(Windows().GetWindow("w")->GetChild());
        }
        Windows().RemoveWindow("w");
        return faults;
    }
};

TEST_F(DiscWindows, AllLoadInSilenceAndTheirTextsFitInEveryLanguage) {
    const std::unique_ptr<char[]> list(RWS::FileSystem::LoadFile("UITester.xml", nullptr, 1));
    const std::vector<discgen::Element> windows = discgen::ParseElement(list.get(), "UITester.xml").children;
    for (const discgen::Element& window : windows) {
        for (const std::string& stream : discgen::SplitList(window.Get("all"))) {
            // Windows may share streams, so one that is already loaded is skipped.
            if (!RWS::AssetTracker::FindList(stream.c_str())) RWS::FileSystem::StreamFile(stream.c_str());
        }
    }
    for (int language = Locale::eLocaleID_English; language <= Locale::eLocaleID_Spanish; ++language) {
        // The locale has to be set before the strings are loaded, and both before the windows,
        // whose texts are measured in that language.
        Locale::SetLocale(static_cast<Locale::eLocaleID>(language));
        Locale::LoadStringDB();
        for (const discgen::Element& window : windows) {
            EXPECT_EQ(Inspect(window.Get("id") + ".xaml"), "") << window.Get("id") << Locale::GetFileSuffix();
        }
    }
}

// A hint doesn't roll: what is too long is never read.
TEST_F(DiscWindows, HintsFitInEveryLanguage) {
    std::vector<std::string> keys;
    for (const auto& file : std::filesystem::directory_iterator("disc/text")) {
        std::ifstream lines(file.path());
        for (std::string line; std::getline(lines, line);) {
            // The key runs to the first space: "hint_a Some words" gives "hint_a". A key found in
            // the files of several languages is listed, and later tried, several times.
            if (line.starts_with("hint_")) keys.push_back(line.substr(0, line.find(' ')));
        }
    }
    // Without keys the loops below would pass without having tested anything.
    ASSERT_FALSE(keys.empty());
    g_numPlayers = 2;  // who are both told their buttons
    Plova::Window& hint = *Windows().GetWindow("UI_TutorialsText");
    for (int language = Locale::eLocaleID_English; language <= Locale::eLocaleID_Spanish; ++language) {
        Locale::SetLocale(static_cast<Locale::eLocaleID>(language));
        Locale::LoadStringDB();
        for (const std::string& key : keys) {
            UIComponents::TutorialData text{key.c_str()};
            RWS::SendMsg("MsgShowTutorialText", &text);
            hint.StartLayout(0, 0, 704, 528);
            EXPECT_EQ(FindMisfits(hint.GetChild()), "") << key;
        }
    }
    // The count is global and would otherwise reach the tests that follow.
    g_numPlayers = 0;
}

// Builds one window that holds each element of the vocabulary that isn't abstract, with its
// attributes filled in, and expects the library to load it without a word on stderr.
TEST_F(DiscWindows, TheLibraryKnowsTheToolsVocabulary) {
    const std::map<std::string, std::string> samples = {
        {"point", "1,2"},    {"margin", "1,2,3,4"}, {"colour", "#FF102030"}, {"name", "b"},
        {"button", "b"},     {"event", "[Game]e"},  {"texture", "UI_Disc"},  {"frame", "UILoadingIndicator00.png"},
        {"font", "fontHUD"}, {"key", "ui_yes"}};
    discgen::Sources sources("disc");
    discgen::Element window{"Window", {}};
    window.Add("Grid");
    for (const auto& [name, kind] : discgen::ReadVocabulary(sources, "ui/vocabulary.txt").elements) {
        if (kind.isAbstract) continue;
        discgen::Element& element = name == "Window" ? window : window.children[0].Add(name);
        for (const auto& [attribute, value] : kind.attributes) {
            if (attribute == "Fill") continue;  // it would put its other name out of work
            const auto sample = samples.find(value.name);
            // A value with a fixed list of words gets the last of them, a kind named in samples
            // its sample, and the rest "1". A margin thus becomes "1,2,3,4".
            element.Set(attribute, !value.words.empty()      ? value.words.back()
                                   : sample != samples.end() ? sample->second
                                                             : "1");
        }
    }
    testing::internal::CaptureStderr();
    EXPECT_TRUE(Windows().LoadWindow(discgen::WriteElement(window), "all.xaml", "w"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST_F(DiscWindows, PadAndPointerReachEveryButtonOfTheMenus) {
    for (const char* file : {"UI_MainMenu.xaml", "UI_Pause.xaml", "UI_TestParts.xaml"}) {
        ASSERT_TRUE(Windows().LoadWindow(file, "w"));
        Frames(4);
        Plova::Window& window = *Windows().GetWindow("w");
        std::vector<Plova::Button*> drawn;
        // The list covers the buttons of other windows too, so those of "w" are picked out.
        for (Plova::Button* button : Windows().GetPointers().GetDrawnButtons()) {
            if (&button->GetWindow() == &window) drawn.push_back(button);
        }
        ASSERT_GE(drawn.size(), 4u) << file;
        std::vector<Plova::Button*> reached{drawn.front()};
        // A search outwards from the first button: newly found ones are appended while the loop
        // runs. It goes by index because push_back may move the vector's contents and would
        // invalidate iterators.
        for (size_t i = 0; i < reached.size(); ++i) {
            const RwV2d pixel = Plova::Render::ToPixels().Apply(reached[i]->GetDrawnCentre());
            // Exactly one button may cover the middle of this one; two would mean that they
            // overlap there, none that the pointer can't reach it.
            EXPECT_EQ(std::ranges::count_if(drawn, [&](auto* button) { return button->CoversPixel(pixel); }), 1)
                << file;
            for (const uint16_t way : {WPAD_BUTTON_UP, WPAD_BUTTON_DOWN, WPAD_BUTTON_LEFT, WPAD_BUTTON_RIGHT}) {
                // The press before may have moved the focus, so it is put back before each
                // direction.
                window.SetFocus(reached[i], 0);
                Press(way);
                Plova::Button* next = window.GetNavigator().GetButton(0);
                if (next && !std::ranges::count(reached, next)) reached.push_back(next);
            }
        }
        EXPECT_EQ(reached.size(), drawn.size()) << file;
        Windows().RemoveWindow("w");
    }
}
