
#include <iterator>
#include <random>
#include <string>
#include <vector>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/misc/ByteOrder.h"
#include "libs/FBXml/FBXML.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/windows/WindowGame.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/XmlImage.h"

namespace {

// As `a[b=c](children)text`.
std::string Outline(FbXML::Element element) {
    std::string text = element.GetName();
    for (auto attribute = element.GetFirstAttribute(); attribute; attribute = attribute.GetNextAttribute()) {
        text += std::string("[") + attribute.GetName() + "=" + attribute.GetData() + "]";
    }
    for (auto child = element.GetChildElement(); child; child = child.GetNextElement())
        text += "(" + Outline(child) + ")";
    return element.GetData() ? text + '"' + element.GetData() + '"' : text;
}

// Its outline, or what was reported.
std::string ReadXml(const auto& bytes) {
    testing::internal::CaptureStderr();
    const auto root = FbXML::RootElement::Create(bytes.data(), bytes.size(), "f");
    const std::string report = testing::internal::GetCapturedStderr();
    return root ? Outline(*root) : report;
}

assets::XmlElement CopyOf(FbXML::Element element) {
    assets::XmlElement copy{element.GetName()};
    for (auto attribute = element.GetFirstAttribute(); attribute; attribute = attribute.GetNextAttribute()) {
        copy.attributes.emplace_back(attribute.GetName(), attribute.GetData());
    }
    for (auto child = element.GetChildElement(); child; child = child.GetNextElement())
        copy.children.push_back(CopyOf(child));
    return copy;
}

std::string Repeated(const std::string& text, int count) { return count ? text + Repeated(text, count - 1) : ""; }

}  // namespace

TEST(FbXML, TextIsReadOrItsMistakeIsToldWithItsLine) {
    const std::pair<std::string, const char*> sound[] = {
        {"<a />", "a"},
        {"<a></a >", "a"},
        {"\xEF\xBB\xBF<?xml v?>\r\n<!DOCTYPE a><a\tb = \"c\td &amp; <\">\r\n x\ty <e/></a>",
         "a[b=c d &amp; <](e)\"x y \""},
        {"<a><!-- <b/> -- -->x<!---->y<c/> </a>", "a(c)\"xy\""},
    };
    for (const auto& [text, outline] : sound) EXPECT_EQ(ReadXml(text), outline);

    const std::pair<std::string, const char*> damaged[] = {
        {"", "(1): Error: Parse Error \"Unknown Parse Error: No Data found\""},
        {" <!-- -->", "No Data found"},
        {"<a/>\n<b/>", "(2): Error: Parse Error \"Unknown Parse Error: Data left at end of root node parse\""},
        {"text", "Data left"},
        {"<a>\n\n</A>\n", "(3): Error: Parse Error \"mismatched open and close tags\""},
        {"<a>x<b/>y</a>", "found multiple chunks"},
        {"<a\nb/>", "(2): Error: Parse Error \"Expected '=' seperateing"},
        {"<a b=c/>", "at start of attribute data"},
        {"<a b=\"c/>", "at end of attribute data"},
        {"<a b\"c\"/>", "Expected '=' seperateing"},
        {"<a =\"c\"/>", "Parse Error"},
        {"<a b=\"c\" ", "Did not reach end of tag"},
        {"<a /x> ", "expected '>' after '/'"},
        {"<a></a x>", "couldn't not find '>'"},
        {"<a>\n<b/>text", "(2): Error: Parse Error \"reached end of xml"},
        {Repeated("<a>", 65) + Repeated("</a>", 65), "nested too deeply"},
    };
    for (const auto& [text, report] : damaged) EXPECT_PRED_FORMAT2(testing::IsSubstring, report, ReadXml(text)) << text;
}

TEST(FbXML, NamesAreSearchedWithoutCase) {
    const std::string text = "<a><b N='2.5x'/><B/>text<c/><b n='3'/></a>";
    const auto root = FbXML::RootElement::Create(text.data(), text.size());
    const FbXML::Element first = root->GetChildElement("B");
    EXPECT_EQ(root->GetChildCount(), 4);
    EXPECT_EQ(first.FindAttribute("n").GetDataFloat(), 2.5f);
    EXPECT_EQ(first.GetNextElementOfType().FindAttribute("N").GetDataInt(), 3);
    EXPECT_STREQ(first.GetParentElement().GetName(), "a");
    EXPECT_FALSE(root->GetParentElement());
    EXPECT_FALSE(root->GetChildElement("d"));
    EXPECT_FALSE(first.GetAttribute("m"));
}

TEST(FbXML, ImagesAreWrittenAndReadByteForByte) {
    assets::Bytes image;
    image.U32(0x1 | 1 << 5 | 1 << 11).U32(48).Raw("FBXF", 4).U32(64).U32(48);  // the root
    image.U32(3 << 1 | 3 << 15).U32(50).U32(52);                               // its value is its name's tail
    image.U32(1 << 1 | 3 << 3 | 2 << 15).U32(57);                              // the child
    image.U32(2 << 1 | 1 << 3).U32(59);                                        // the text
    image.Raw("a\0x:Name\0b\0abc\0", 16);
    EXPECT_EQ(ReadXml(image.Data()), "a[x:Name=Name](b)\"abc\"");
    EXPECT_EQ(assets::WriteXmlImage({"a", {{"x:Name", "Name"}}, {{"b"}}, "abc"}), image.Data());

    assets::XmlElement crowded{"a", {}, {70, {"b"}}};
    EXPECT_EQ(ReadXml(*assets::WriteXmlImage(crowded)), "a" + Repeated("(b)", 70));
    crowded.attributes.resize(16, {"n", "v"});
    EXPECT_FALSE(assets::WriteXmlImage(crowded));
}

class WindowFiles : public WindowGame {
protected:
    static std::string ReportsOn(const std::string& xaml) {
        testing::internal::CaptureStderr();
        Use(xaml);
        return testing::internal::GetCapturedStderr();
    }
    // As hard as a screen could.
    static void Use(const std::string& xaml) {
        if (!Load("w", xaml)) return;
        Windows().EnumerateAnimations([](const char* window, const char* storyboard) {
            Windows().StartAnimation(window, storyboard, Plova::EAnimPlay_PingPong);
        });
        for (const uint16_t buttons : {0, +WPAD_BUTTON_DOWN, +WPAD_BUTTON_A}) {
            host::remote(0).buttons = buttons;
            Frames();
            Windows().Update(0.7f);
        }
        Windows().RemoveWindow("w");
    }
};

TEST_F(WindowFiles, NonsenseIsReportedWithItsLine) {
    const auto inGrid = [](const std::string& line) { return "<Window><Grid>\n" + line + "\n</Grid></Window>"; };
    const auto inStoryboard = [](const std::string& line) {
        return "<Window><Grid x:Name='g'/><Window.Resources><Storyboard x:Key='S'>\n" + line +
               "\n</Storyboard></Window.Resources></Window>";
    };
    const std::string track = "<DoubleAnimationUsingKeyFrames Storyboard.TargetProperty='(UIElement.Opacity)' ";
    const std::pair<std::string, const char*> cases[] = {
        {"\n<Grid/>", "Failed to create root object"},
        {inGrid("<button/>"), "Grid makes no use of this <button>"},
        {inGrid("<Image><TextBlock Width='x'/></Image>"), "Image makes no use of this <TextBlock>"},
        {inGrid("<Storyboard x:Key='S'/>"), "Trying to set UIObject as a child on UIElement"},
        {inGrid("<Image Widht='3'/>"), "makes no use of \"Widht\""},
        {inGrid("<Image Width='nan'/>"), "Width=\"nan\" has a malformed number"},
        {inGrid("<Image Margin='1 2'/>"), "malformed number"},
        {inGrid("<Image Tint='#FF0000'/>"), "no colour"},
        {inGrid("<Image Source='None.png'/>"), "no texture"},
        {inGrid("<Image HorizontalAlignment='Centre'/>"), "no word"},
        {inGrid("<TextBlock VerticalAlignment='Left'/>"), "Unrecognized vertical alignment"},
        {inGrid("<TextBlock Text='{Binding}'/>"), "{Binding Path=key}"},
        {inGrid("<PlovaImageSequence FirstFrame='a.png'/>"), "Invalid file name for image sequence"},
        {inGrid("<Button NavUp='nobody'/>"), "names an element"},
        {inGrid("<Button OnClick='Resume'/>"), "The given data [Resume] does not start with a '['"},
        {inGrid("<Button OnClick='[Game'/>"), "does not contain a ']'"},
        {inGrid("<Button OnClick='[Games]x'/>"), "is not of a valid type"},
        {inStoryboard("<Grid/>"), "Storyboard makes no use of this <Grid>"},
        {inStoryboard(track + "Storyboard.TargetName='h'/>"), "Failed to find element"},
        {inStoryboard("<Int32AnimationUsingKeyFrames Storyboard.TargetName='g'/>"), "no such property"},
        {inStoryboard(track +
                      "Storyboard.TargetName='g'><SplineDoubleKeyFrame Value='1'/></DoubleAnimationUsingKeyFrames>"),
         "needs a KeyTime"},
    };
    for (const auto& [xaml, report] : cases) {
        const std::string reports = ReportsOn(xaml);
        const size_t place = reports.find("test.xaml(2): ");
        EXPECT_TRUE(place != reports.npos && reports.find(report, place) != reports.npos) << xaml << reports;
    }
    const std::string sound =
        ReportsOn(inGrid("<PlovaCustomControls:PlovaButton xmlns:x='y' d:Note='z' OnClick='' Margin='1, +2'/>"));
    EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "test.xaml", sound);
}

TEST_F(WindowFiles, NoDamageStopsTheGame) {
    const std::string sound =
        R"x(<Window NavInitialButton="a" NavOnCancel="[Game]x"><Window.Resources><Storyboard x:Key="S">
<DoubleAnimationUsingKeyFrames Storyboard.TargetName="b" Storyboard.TargetProperty="(FrameworkElement.Width)">
<SplineDoubleKeyFrame KeyTime="0:0:0" Value="1"/><SplineDoubleKeyFrame KeyTime="0:0:1" Value="9"/>
</DoubleAnimationUsingKeyFrames>
<Int32AnimationUsingKeyFrames Storyboard.TargetName="c" Storyboard.TargetProperty="(Panel.ZIndex)">
<SplineInt32KeyFrame KeyTime="0:0:0" Value="1"/><SplineInt32KeyFrame KeyTime="0:0:1" Value="9"/>
</Int32AnimationUsingKeyFrames></Storyboard></Window.Resources>
<Window.Triggers><EventTrigger RoutedEvent="FrameworkElement.Loaded"><BeginStoryboard Storyboard="S"/></EventTrigger></Window.Triggers>
<Grid Opacity="1"><Grid.RenderTransform><TransformGroup><ScaleTransform ScaleX="2"/><RotateTransform Angle="3"/></TransformGroup></Grid.RenderTransform>
<Button x:Name="a" NavDown="b" OnClick="[Game]a" OnRelease="[Game]a" Margin="1,2,3,4"><Grid>
<TextBlock Text="{Binding Path=k}" FontSize="20" AllowTickerTape="True" Width="9" HorizontalAlignment="Left"/></Grid></Button>
<Button x:Name="b" Width="5" HorizontalAlignment="Center"><Image Tint="#FF000000" MaxUV="1,1"/></Button>
<PlovaImageSequence x:Name="c" FirstFrame="a01.png" LastFrame="a09.png" DisplayFrame="1"/>
<PlovaSegmentedBar FillPc="3"/></Grid></Window>)x";
    const Font::CFont font("Any", 15, {{u'?', 0, 0, 1, 1, 0, 0, 10, 15, 10}}, nullptr);
    const assets::XmlElement tree = CopyOf(*FbXML::RootElement::Create(sound.data(), sound.size()));
    const char* const nasty[] = {"",    "-1",         "3e38",        "-3e38",           "1e-40",
                                 "inf", "2147483647", "-2147483648", "3e38,3e38,-3e38", "3e38:3e38:1",
                                 "{",   "a",          "b",           "a2147483647.png", "a0.1.",
                                 "[]x", "#"};
    std::mt19937 random(1);
    testing::internal::CaptureStderr();
    for (uint32_t round = GetFuzzRounds(100); round > 0; --round) {
        // Well formed, but with values that make no sense and elements in each other's places.
        assets::XmlElement mixed = tree;
        const auto choose = [&]() -> assets::XmlElement& {
            assets::XmlElement* element = &mixed;
            do element = &element->children[random() % element->children.size()];
            while (!element->children.empty() && random() % 4);
            return *element;
        };
        for (int change = 0; change < 8; ++change) {
            const assets::XmlElement other = choose();
            assets::XmlElement& element = choose();
            if (change == 0) element.name = other.name;
            if (change < 3) element.children.push_back(other);
            if (element.attributes.empty()) continue;
            element.attributes[random() % element.attributes.size()].second = nasty[random() % std::size(nasty)];
        }
        std::vector<uint8_t> image = *assets::WriteXmlImage(mixed), text(sound.begin(), sound.end());
        Use({image.begin(), image.end()});
        for (std::vector<uint8_t>* file : {&image, &text}) {
            Damage(*file, 0, random, PutLE32);
            Use({file->begin(), file->end()});
        }
        Heard();
    }
    testing::internal::GetCapturedStderr();
}
