#include <cmath>
#include <string>
#include <vector>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Plova/Controls/Image.h"
#include "game/UI/Plova/Controls/ImageSequence.h"
#include "game/UI/Plova/Controls/SegmentedBar.h"
#include "game/UI/Plova/Controls/TextBlock.h"
#include "game/UI/UITester/UITester.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "tests/game/windows/WindowGame.h"

namespace {

std::string Track(const std::string& kind, const std::string& target, const std::string& property,
                  std::initializer_list<std::pair<float, const char*>> keys, std::string key = "") {
    if (key.empty()) key = "Spline" + kind;
    std::string xaml = "<" + kind + "AnimationUsingKeyFrames Storyboard.TargetName='" + target +
                       "' Storyboard.TargetProperty='" + property + "'>";
    for (const auto& [time, value] : keys) {
        xaml += "<" + key + "KeyFrame KeyTime='0:0:" + std::to_string(time) + "' Value='" + value + "'/>";
    }
    return xaml + "</" + kind + "AnimationUsingKeyFrames>";
}

std::string Widths(const char* target, std::initializer_list<std::pair<float, const char*>> keys) {
    return Track("Double", target, "(FrameworkElement.Width)", keys);
}

std::string WithStoryboard(const std::string& tracks,
                           const std::string& content = "<Image x:Name='a' Width='7'/><Image x:Name='b' Width='7'/>") {
    return "<Window NavInitialButton='a'><Window.Resources><Storyboard x:Key='S'>" + tracks +
           "</Storyboard></Window.Resources><Grid x:Name='root'>" + content + "</Grid></Window>";
}

// Writes down its elements' names and opacities as they are drawn.
struct DrawingLog : Plova::IUICustomRenderer {
    bool RenderCallBack(Plova::UIElement* element, float opacity, Plova::PackedMatrix, Plova::Window*) override {
        names += element->NameString + (opacity == 1 ? "" : "~");
        if (then) then();
        return true;
    }
    std::string names;
    std::function<void()> then;
};

}  // namespace

class Storyboards : public WindowGame {
protected:
    // The widths of "a" at the start and after each tenth of a second, with what was heard between them.
    std::string Play(Plova::AnimPlayback playback, int steps) {
        playback.cb = Ended;
        playback.pCbData = static_cast<WindowGame*>(this);
        EXPECT_TRUE(Windows().StartAnimation("w", "S", playback));
        const std::string first = Watch(0);
        return first + Watch(steps);
    }
    std::string Watch(int steps) {
        std::string seen;
        for (int step = steps ? 1 : 0; step <= steps; ++step) {
            if (steps) Windows().Update(0.1f);
            seen += std::to_string(std::lround(Find("a").Width)) + " ";
            if (const std::string heard = Heard(); !heard.empty()) seen += heard + " ";
        }
        return seen;
    }
};

TEST_F(Storyboards, PlayAsTheyAreAsked) {
    using namespace Plova;
    const std::string plain = Widths("a", {{0, "0"}, {0.2f, "20"}, {0.4f, "100"}});
    const std::string longer = Widths("b", {{0, "0"}, {0.4f, "1"}});
    const struct {
        std::string tracks;
        AnimPlayback playback;
        int steps;
        const char* seen;
    } cases[] = {
        {plain, {}, 5, "0 10 20 60 100 S:ended 100 "},
        {plain, {.speed = 2}, 2, "0 20 100 S:ended "},
        {plain, {.mode = EAnimPlay_Backwards, .posOffset = 0.25f}, 3, "60 20 10 0 S:ended "},
        {plain, {.mode = EAnimPlay_PingPong, .speed = 2}, 5, "0 20 100 20 0 S:ended 0 "},
        {plain, {.mode = EAnimPlay_PingPong, .loop = true, .speed = 2}, 6, "0 20 100 20 0 20 100 "},
        {plain, {.loop = true, .speed = 2}, 4, "0 20 100 20 100 "},
        {plain, {.speed = 3, .useTargetTime = true, .targetTime = 0.25f}, 1, "0 10 S:ended "},  // across a key
        {plain, {.speed = 5, .useTargetTime = true, .targetTime = 0.75f}, 1, "0 60 S:ended "},  // and the end
        {Widths("a", {{0.2f, "0"}, {0.4f, "20"}}), {}, 4, "7 7 0 10 20 S:ended "},
        {Widths("a", {{0, "0"}, {0.2f, "20"}}) + longer, {.mode = EAnimPlay_Backwards}, 4, "20 20 20 10 0 S:ended "},
        {Widths("a", {{0, "0"}, {0.1f, "10"}, {0.1f, "50"}, {0.3f, "70"}}), {}, 3, "0 50 60 70 S:ended "},
        {"", {}, 2, "7 7 S:ended 7 "},
        {Widths("a", {}), {}, 1, "7 7 S:ended "},
        {Widths("nobody", {{0, "0"}, {9, "1"}}) + plain, {.speed = 2}, 2, "0 20 100 S:ended "},
        {Track("Thickness", "a", "(FrameworkElement.Width)", {{0, "1,2,3,4"}}), {}, 1, "7 7 S:ended "},
    };
    for (const auto& [tracks, playback, steps, seen] : cases) {
        Load("w", WithStoryboard(tracks));
        EXPECT_EQ(Play(playback, steps), seen) << tracks;
        Windows().RemoveWindow("w");
    }
}

TEST_F(Storyboards, ArePausedTurnedStoppedAndStartedAnew) {
    using namespace Plova;
    Load("w", WithStoryboard(Widths("a", {{0, "0"}, {0.2f, "20"}}) + Widths("b", {{0, "0"}, {0.4f, "1"}})));
    EXPECT_FALSE(Windows().StartAnimation("w", "s"));
    EXPECT_FALSE(Windows().StopAnimations("w"));
    EXPECT_FLOAT_EQ(Windows().GetMaxAnimTime("w", "S"), 0.4f);
    EXPECT_EQ(Play({}, 3), "0 10 20 20 ");
    EXPECT_EQ(Windows().GetNumberOfAnimationsPlaying("w", "S"), 1u);
    Windows().ModifyAnimation("w", "S", EAnimPlay_Backwards, false, 1, false);
    EXPECT_EQ(Watch(2), "20 10 ");
    Windows().PauseAnimation("w", "S", 0.125f);
    EXPECT_EQ(Watch(2), "5 5 ");
    EXPECT_EQ(Play({.mode = EAnimPlay_PingPong, .speed = 2}, 4), "0 S:stopped 20 20 20 0 S:ended ");
    EXPECT_EQ(Play({.mode = EAnimPlay_PingPong}, 1), "0 10 ");
    Windows().SetWindowEnabled("w", false);
    EXPECT_EQ(Watch(1), "10 ");
    EXPECT_TRUE(Windows().StopAnimations("w"));
    EXPECT_EQ(Heard(), "S:stopped");
}

TEST_F(Storyboards, CallbacksMayStartThemAgainAndRemoveTheirWindow) {
    const std::string xaml = WithStoryboard(Widths("a", {{0, "0"}, {0.1f, "1"}}));
    const auto start = [this](const char* window) {
        Windows().StartAnimation(window, "S", {.cb = Ended, .pCbData = static_cast<WindowGame*>(this)});
    };
    for (const char* window : {"w", "later"}) Load(window, xaml);
    int calls = 0;
    whenHeard = [&](const std::string&) {
        start("w");
        if (++calls < 2) return;
        start("later");
        for (const char* window : {"w", "later"}) Windows().RemoveWindow(window);
        Load("w", xaml);
    };
    start("w");
    for (int i = 0; i < 5; ++i) Windows().Update(0.1f);
    EXPECT_EQ(Heard(), "S:ended S:ended");
    EXPECT_EQ(Find("a").Width, 7);
}

TEST_F(Storyboards, MoveEveryKindOfValue) {
    const std::string transform = "(UIElement.RenderTransform).(TransformGroup.Children)";
    const std::string tracks =
        Track("Color", "a", "(Shape.Fill).(SolidColorBrush.Color)", {{0, "#FFFF0000"}, {1, "#00000000"}}) +
        Track("Int32", "a", "(Panel.ZIndex)", {{0, "0"}, {1, "3"}}) +
        Track("Point", "b", "(PlovaCustomControls:PlovaImage.MaxUV)", {{0, "0,1"}, {1, "1,3"}}) +
        Track("Thickness", "b", "(FrameworkElement.Margin)", {{0, "0"}, {1, "2,4,6,8"}}) +
        Track("Double", "b", transform + "[3].(TranslateTransform.Y)", {{0, "0"}, {1, "10"}}) +
        Track("Object", "b", "(UIElement.Visibility)", {{0, "{x:Static Visibility.Hidden}"}, {1, "Visibility.Visible"}},
              "DiscreteObject") +
        Track("String", "a", "(PlovaCustomControls:PlovaButton.NavUp)", {{0, "root"}, {1, "b"}}, "DiscreteString");
    Load("w", WithStoryboard(tracks, "<Button x:Name='a'/><Image x:Name='b'><Image.RenderTransform/></Image>"));
    Windows().StartAnimation("w", "S");
    Windows().Update(0.5f);
    Plova::UIElement &a = Find("a"), &b = Find("b");
    EXPECT_EQ(*a.GetFillColour(), Plova::kWhite);  // it has the focus, and the track moves its colour at rest
    a.LoseFocus();
    EXPECT_EQ(*a.GetFillColour(), (RwRGBA{128, 0, 0, 128}));
    EXPECT_EQ(a.ZIndex, 1);
    EXPECT_EQ(a.Navigate(Plova::NavDir_Up), &Find("root"));
    Plova::PackedMatrix matrix;
    b.CheckAndApplyRenderTransform(matrix);
    EXPECT_EQ((std::vector{b.GetMaxUV()->x, b.GetMaxUV()->y, b.Margin.Top, b.Margin.Right, matrix.Translate.y}),
              (std::vector<float>{0.5, 2, 2, 3, 5}));
    EXPECT_FALSE(b.IsVisible());
}

TEST_F(Storyboards, AreStartedByTheLastTriggerOfAnEvent) {
    std::string xaml = WithStoryboard(Widths("a", {{0, "1"}}));
    xaml.insert(xaml.find("<Grid"), R"(<Window.Triggers>
        <EventTrigger RoutedEvent="FrameworkElement.Loaded"><BeginStoryboard Storyboard="S"/></EventTrigger>
        <EventTrigger RoutedEvent="FrameworkElement.Loaded" SourceName="b"><BeginStoryboard Storyboard="S"/></EventTrigger>
        </Window.Triggers>)");
    Load("w", xaml);
    Plova::Window& window = *Windows().GetWindow("w");
    window.GetTriggers()->EventReceived(Plova::eventVisible, &Find("a"), window);
    window.GetTriggers()->EventReceived(Plova::eventHidden, &Find("b"), window);
    EXPECT_EQ(Find("a").Width, 7);
    window.GetTriggers()->EventReceived(Plova::eventVisible, &Find("b"), window);
    EXPECT_EQ(Find("a").Width, 1);
}

class WindowLayout : public WindowGame {
protected:
    std::string Drawn() {
        Frames();
        return std::exchange(log.names, "");
    }
    DrawingLog log;
};

TEST_F(WindowLayout, ChildrenArePlacedByMarginsSizesAndAlignments) {
    const struct {
        const char* attributes;
        std::vector<float> corners;
    } cases[] = {
        {"", {0, 0, 640, 100}},
        {"Margin='10'", {10, 0, 640, 100}},
        {"Margin='10,20,30,40' Width='5' Height='5'", {10, 20, 610, 60}},
        {"Margin='10,0,30,0' Width='100' HorizontalAlignment='Center'", {260, 0, 360, 100}},
        {"Margin='20' HorizontalAlignment='Left'", {20, 0, 660, 100}},
        {"margin='0,0,5,6' WIDTH='10' Height='20' HorizontalAlignment='Right' VerticalAlignment='Bottom'",
         {625, 74, 635, 94}},
        {"Margin='0,80,0,80' Height='20' VerticalAlignment='Center'", {0, 70, 640, 90}},
        {"Width='10' HorizontalAlignment='Top'", {0, 0, 640, 100}},
    };
    for (const auto& [attributes, corners] : cases) {
        Load("w",
             std::string("<Window><Grid><Grid Margin='50,30' Width='640.9' Height='100' HorizontalAlignment='Left' "
                         "VerticalAlignment='Top'><Button ") +
                 attributes + "><Image x:Name='a'/></Button></Grid></Grid></Window>");
        Frames();
        const RwV2d from = Find("a").GetTopLeft(), to = Find("a").GetBottomRight();
        EXPECT_EQ((std::vector{from.x - 50, from.y - 30, to.x - 50, to.y - 30}), corners) << attributes;
        Windows().RemoveWindow("w");
    }
}

TEST_F(WindowLayout, IsDrawnByZIndexAndWithoutWhatHasNoRoom) {
    Load("w",
         "<Window><Grid><Image x:Name='a' Panel.ZIndex='2'/><Grid Opacity='0.5'><Image x:Name='b'/></Grid>"
         "<Image x:Name='c' Panel.ZIndex='2'/><Image x:Name='d' Margin='2000'/></Grid></Window>");
    for (const char* name : {"a", "b", "c", "d"}) Find(name).SetCustomRender(&log);
    EXPECT_EQ(Drawn(), "b~ac");
    Windows().SetMargin("w", "d", 0, 0);
    Windows().SetZIndex("w", "c", -1);
    EXPECT_EQ(Drawn(), "cb~da");
    log.then = [] { Windows().RemoveWindow("w"); };
    Drawn();
    EXPECT_EQ(Drawn(), "");
}

TEST_F(WindowLayout, WindowsLieInsideOthersAndEitherMayGoFirst) {
    const std::string outer = "<Window><Grid><Grid x:Name='slot' Opacity='0.5'/></Grid></Window>";
    const std::string inner = "<Window><Grid x:Name='in'><Image x:Name='i'/></Grid></Window>";
    Load("w", inner, "outer", "slot");
    Find("i").SetCustomRender(&log);
    Load("outer", outer, "w", "nothing");
    EXPECT_EQ(Drawn(), "i");
    EXPECT_TRUE(Windows().SetWindowVisible("w", true));
    EXPECT_EQ(Drawn(), "i~");
    EXPECT_EQ(Windows().FindElement("outer", "i"), &Find("i"));
    EXPECT_FALSE(Windows().ReAttachElement("w", &Find("slot", "outer"), &Find("in")));  // into itself
    EXPECT_TRUE(Windows().SetWindowVisible("w", false));
    EXPECT_FALSE(Windows().GetVisibleEqualsEnabled("w"));
    EXPECT_EQ(Drawn(), "");
    Windows().SetWindowVisible("w", true);
    Windows().RemoveWindow("outer");
    EXPECT_EQ(Drawn(), "i");

    Load("outer", outer);
    EXPECT_TRUE(Windows().ReAttachElement("w", &Find("i"), &Find("slot", "outer")));
    EXPECT_EQ(Drawn(), "i~");
    Load("w", inner, "w", "in");  // a second of that name
    Windows().RemoveWindow("w");
    EXPECT_EQ(Drawn(), "");
    EXPECT_TRUE(Windows().SetWindowVisible("w", true));  // its parent's name is its own now
    EXPECT_EQ(Drawn(), "");
    EXPECT_EQ(Windows().FindElement("outer", "i"), nullptr);
}

TEST_F(WindowLayout, PicturesAreChosenByNumberAndOutliveTheirStream) {
    RwTexDictionary* stream = RwTexDictionaryCreate();
    for (const char* name : {"Anim0003", "Anim0004", "Anim0005", "Anim0007"}) {
        RwTexture* texture = RwTextureCreate(nullptr);
        RwTextureSetName(texture, name);
        RwTexDictionaryAddTexture(stream, texture);
    }
    Load("w", R"(<Window><Grid><Image x:Name="image" Source="art\ANIM0007.png"/>
        <PlovaImageSequence x:Name="film" FirstFrame="take2/Anim0003.png" LastFrame="take2/Anim0010.png"/>
        <PlovaSegmentedBar x:Name="bar" Segment0="Anim0003" Segment1="Anim0004" Segment2="Anim0005" Threshold1="50"/>
        </Grid></Window>)");
    RwTexDictionaryDestroy(stream);
    const auto last = [](const RwTexture* texture) { return texture ? texture->name[7] : '-'; };
    std::string shown(1, last(Find("image").GetAsImage()->GetTexture()));
    for (const int frame : {2, 3, 5, 13}) {
        Windows().SetAnimSequenceFrame("w", "film", frame);
        shown += last(Find("film").GetAsImageSequence()->GetShownTexture());
    }
    auto& bar = static_cast<Plova::SegmentedBar&>(Find("bar"));
    for (const float percent : {0.0f, 0.1f, 50.0f, 51.0f, 900.0f}) {
        bar.m_fillPercent = percent;
        shown += last(bar.GetShownTexture());
    }
    EXPECT_EQ(shown, "7-35434455");
}

TEST_F(WindowLayout, LongTextsRollUpOrRunSideways) {
    const Font::CFont font("Even", 15, {{u' ', 0, 0, 0, 0, 0, 0, 0, 0, 10}, {u'?', 0, 0, 1, 1, 0, 0, 10, 15, 10}},
                           nullptr);
    EXPECT_NEAR(font.GetStringWidth("aaaa", 15), 30, 0.1f);  // pixels are wide
    Load(
        "w",
        R"(<Window><Grid><Grid Margin="500,0" Width="40" Height="30" HorizontalAlignment="Left" VerticalAlignment="Top">
        <TextBlock x:Name="roll" FontSize="20" VerticalAlignment="Center"/>
        <TextBlock x:Name="run" FontSize="20" AllowTickerTape="True"/></Grid></Grid></Window>)");
    Windows().SetTextBlockString("w", "roll", u"one");
    Frames();
    Windows().SetTextBlockString("w", "roll", u"one two six ten");
    Windows().CalcTextBlockScrollOffset("w", "roll");
    Frames();
    EXPECT_EQ(Find("roll").GetAsTextBlock()->mScrollOffset.y, 15);
    int steps = 0;
    for (; steps < 99 && Windows().IncrementTextBlockScrollOffset("w", "roll", 0, -5); ++steps) Frames();
    EXPECT_EQ(steps, 6);

    const float& x = Find("run").GetAsTextBlock()->mScrollOffset.x;
    Windows().SetTextBlockString("w", "run", u"sixsix");
    Frames(16);
    EXPECT_EQ(x, -64);
    Frames();
    EXPECT_EQ(x, 40);
    Windows().SetTextBlockString("w", "run", u"one");
    Frames();
    EXPECT_EQ(x, 0);
}

TEST_F(WindowLayout, TheTesterShowsAListedWindowWhileItsSwitchIsOn) {
    Windows().ReleaseAssets();
    putOnDisc("UITester.xml", R"(<list><xaml id="Try" stream="Textures"/><xaml id="Broken" stream=""/></list>)");
    putOnDisc("Try.xaml", WithStoryboard(Widths("a", {{0, "1"}, {1, "2"}})));
    const std::vector<uint8_t> stream = assets::StreamWriter().Write();
    putOnDisc("Textures", {stream.begin(), stream.end()});
    Windows().LoadAssets();
    EXPECT_FALSE(UITester::Instance()->SwitchOn("Other"));
    EXPECT_TRUE(UITester::Instance()->SwitchOn("Broken"));
    EXPECT_TRUE(UITester::Instance()->SwitchOn("Try"));
    Frames();
    const auto& entries =
        RWS::DebugMenu::Add("Try.xaml", RWS::DebugMenu::Add("UI Tester", RWS::DebugMenu::Add("UI")))->GetChildren();
    ASSERT_EQ(entries.size(), 2u);
    entries[1]->Edit(-1);
    EXPECT_EQ(Find("a", "Try.xaml").Width, 2);
    entries[0]->Edit(1);
    Frames();
    EXPECT_EQ(Windows().FindWindow("Try.xaml"), -1);
    EXPECT_EQ(entries.size(), 1u);
}
