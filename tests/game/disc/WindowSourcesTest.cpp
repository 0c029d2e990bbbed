#include <fstream>
#include <string>

#include "tests/Machine.h"
#include "tests/game/AttachedPlugins.h"
#include "tools/discgen/Disc.h"
#include "tools/discgen/entities/Assets.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"

class WindowSources : public Machine, AttachedPlugins {
protected:
    WindowSources() {
        Put("disc.txt", "loose { streams menus; strings text; windows ui }");
        Put("palette.txt", "red 255 0 0\nink 0 0 0");
        Put("fonts/peg.glyphs", "letter a 6 { line 0 0 0 8 }");
        Put("text/all.txt", "hello = a | aa | a | a | a");
        Put("messages.txt", "");
        Put("data/bootmenu.xml", "<bootmenu>\n</bootmenu>");
        Put("textures/Own.tex", "each n 1 3 { texture Sun$n 2 2 { fill red } }");
        Put("menus/Front.ent", "embed Own.txd");
        Put("ui/parts/all.xaml",
            "<Parts>\n<Part Id='Box' Name='?' Size='8' Half='{$Size/2}'>\n"
            "<Grid x:Name='{$Name}Box' Width='$Size' Height='$Half'><Content/></Grid>\n"
            "<Tween In='Enter' Of='{$Name}Box' What='Opacity' Values='0 1' Ease='straight'/></Part>\n"
            "<Part Id='Loop'><Use Part='Loop'/></Part></Parts>");
        std::filesystem::copy_file("disc/ui/vocabulary.txt", discPath("sources/ui/vocabulary.txt"));
    }

    void Put(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(discPath("sources/" + name).parent_path());
        std::ofstream(discPath("sources/" + name), std::ios::binary) << text;
    }
    // The errors, or else the window as the game gets it, in one line.
    std::string Make(const std::string& content) {
        Put("ui/W.xaml", "<Window><Grid>\n" + content + "</Grid></Window>");
        discgen::Disc disc = discgen::MakeDisc(discPath("sources"));
        std::string text;
        for (const std::string& error : disc.errors) text += error;
        if (!text.empty()) return text;
        for (const uint8_t letter : disc.files["W.xaml"]) {
            if (letter != '\n' && (letter != ' ' || text.back() != '>')) text += letter == '"' ? '\'' : char(letter);
        }
        return text;
    }
};

TEST_F(WindowSources, ShortFormsAreWrittenOut) {
    const std::pair<const char*, const char*> cases[] = {
        {"<Use Part='Box' Name='A' Opacity='0'><Grid/></Use>",
         "<Grid x:Name='ABox' Width='8' Height='4' Opacity='0'><Grid/></Grid>"},
        {"<Use Part='Box' Each='A B' Name='$item'/>",
         "</DoubleAnimationUsingKeyFrames><DoubleAnimationUsingKeyFrames Storyboard.TargetName='BBox'"},
        {"<Grid Count='5' Columns='2' Step='10,20' X='1' Width='4' Height='4' x:Name='G{$n*2:2}' If='{$i=3}'/>",
         "<Grid><Grid Width='4' Height='4' x:Name='G08' HorizontalAlignment='Left' Margin='11,20,0,0' "
         "VerticalAlignment='Top'/></Grid>"},
        {"<Grid X='center-5' Y='bottom-7' Width='1' Height='1'/>", "Margin='-5,0,5,7' VerticalAlignment='Bottom'"},
        {"<Button><Rectangle Fill='red@50'/></Button>", "Fill='#80FF0000' FocusTint='#80FF0000'"},
        {"<Grid><Tween In='A|B' What='Y' Values='-40 0' At='1' For='1' Ease='swing'/></Grid>",
         "KeyTime='0:0:0' Value='-40'/><SplineDoubleKeyFrame KeyTime='0:0:1' Value='-40'/>"
         "<SplineDoubleKeyFrame KeyTime='0:0:1.33' Value='-10'/><SplineDoubleKeyFrame KeyTime='0:0:1.66' Value='6'/>"},
        {"<Needs Streams='Front'/><Image Source='art/sun1.png'/>", "<Image Source"},
    };
    for (const auto& [content, piece] : cases) EXPECT_PRED_FORMAT2(testing::IsSubstring, piece, Make(content));
}

TEST_F(WindowSources, MistakesAreNamedWithTheirLineAndTheirRemedy) {
    const std::pair<const char*, const char*> cases[] = {
        {"<Gird/>", "there is no element Gird: write \"Grid\""},
        {"<Grid Widht='1'/>", "Grid has no Widht: write \"Width\""},
        {"<Grid Margin='4'/>", "Margin=\"4\": write all four: \"left,top,right,bottom\""},
        {"<Rectangle Fill='#102030'/>",
         "Fill=\"#102030\": write a colour of the palette, or \"#AARRGGBB\"; six digits are invisible"},
        {"<Grid VerticalAlignment='Left'/>", "VerticalAlignment=\"Left\": write one of Stretch Top Center Bottom"},
        {"<Button OnClick='Go'/>", "OnClick=\"Go\": write \"[Game]Go\""},
        {"<Button OnClick='[Game]a' OnRelease='[Game]a'/>",
         "screens take a release for a click: give OnRelease another text"},
        {"<Button OnBack='[Game]TitleContinue'/>",
         "this window must not send \"TitleContinue\": ui/vocabulary.txt says why"},
        {"<Button><Grid/><Grid/></Button>", "Button shows only one element: put them into a Grid"},
        {"<Grid x:Name='A'/><Button NavUp='A'/>", "\"A\" is no button"},
        {"<Grid x:Name='A' Count='2'/>", "\"A\" is there twice, and only the first would count"},
        {"<Grid x:Name='ab'/><Grid x:Name='bA'/>", "\"bA\" has the hash of \"ab\": call it otherwise"},
        {"<TextBlock Text='helo'/>", "the disc has no text \"helo\": write \"hello\""},
        {"<TextBlock/>", "without a text it says NONE: write Text=\"ui_empty\""},
        {"<Image Source='Sun1'/>", "the texture \"Sun1\" isn't loaded: write <Needs Streams=\"Front\"/>"},
        {"<Needs Streams='Front'/><PlovaImageSequence FirstFrame='Sun1.png' LastFrame='Sun3.png'/>",
         "no stream embeds a texture \"Sun2\": write \"Sun1\""},
        {"<Grid x:Name='Sheet'/><Tween In='A' Of='Shet' What='X' Values='1'/>",
         "no element is called \"Shet\": write \"Sheet\""},
        {"<Grid><Tween In='A' What='MinUV' Values='0,0'/></Grid>", "a Grid has no MinUV to move, only: Image"},
        {"<Storyboard x:Key='A'><DoubleAnimationUsingKeyFrames "
         "Storyboard.TargetProperty='(FrameworkElement.Margin)'/></Storyboard>",
         "Margin is moved by a ThicknessAnimationUsingKeyFrames"},
        {"<Needs Events='Go'/>", "no button sends \"Go\""},
        {"<Needs Storyboards='Pop In'/><Storyboard x:Key='Pop in'/>",
         "there is no storyboard \"Pop In\": write \"Pop in\""},
        {"<Needs Sized='A'/><Grid x:Name='A' Width='1'/>", "the program scales it: give it Width and Height"},
        {"<Use Part='Box'/>", "the part \"Box\" needs Name=\"…\""},
        {"<Use Part='Box' Name='A' Sise='1' Size='x' Half='1' Count='0'/><Use Part='Loop'/>",
         "the part \"Loop\" uses itself (in the part at ui/parts/all.xaml:5)"},
        {"<Grid Width='{1/0}'/>", "\"1/0\" gives no number"},
        {"<Grid X='1'/>", "X needs a Width"},
        {"<Grid>", "Start-end tags mismatch"},
    };
    for (const auto& [content, error] : cases) EXPECT_EQ(Make(content), "ui/W.xaml:2: " + std::string(error));
}

TEST_F(WindowSources, OnePictureGivesMany) {
    Put("loading/Big.tex", "texture Whole 8 4 { fill ink; box 4 0 8 4 red }");
    Put("textures/Own.tex",
        "use loading/Big.tex\neach n 1 2 { cut Half$n 2 2 Whole from ($i*4) 0 ($n*4) 4 in Album$n { erase { box 0 0 1 "
        "1 ink } } "
        "}\n"
        "each language { texture Title$code 32 16 { text @hello 0 12 22 red } }");
    discgen::Sources sources(discPath("sources"));
    const discgen::Palette palette = discgen::Palette::Read(sources);
    const std::vector<discgen::Texture> textures = discgen::Assets(sources, palette).ReadTextures("textures/Own.tex");
    ASSERT_EQ(textures.size(), 7u);
    EXPECT_EQ(textures[0].levels[0].At(1, 1).red, 0);
    EXPECT_EQ(textures[1].levels[0].At(1, 1).red, 1);
    EXPECT_EQ(textures[1].levels[0].At(0, 0).alpha, 0);
    EXPECT_EQ(textures[1].stream, "Album2");
    EXPECT_EQ(textures[3].name, "TitleGER");
    EXPECT_NEAR(textures[3].levels.back().At(0, 0).alpha, 2 * textures[2].levels.back().At(0, 0).alpha, 0.01f);
}
