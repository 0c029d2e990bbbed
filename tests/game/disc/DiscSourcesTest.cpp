/*
 * Builds a disc from a small folder of text sources and checks both the builder's complaints and
 * the result. The fixture writes a folder without mistakes; a test then replaces single files and
 * calls Make, which reads the folder afresh and returns the finished files together with the
 * errors. The sources refer to each other, so a change in one can surface as an error in another.
 * The last test closes the circle by handing the built archive to the game's own file system and
 * loaders.
 */
#include "tools/discgen/Disc.h"

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/ResourceLoader/Loaders.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"
#include "tests/Machine.h"
#include "tests/game/AttachedPlugins.h"
#include "tools/discgen/entities/Registry.h"
#include "tools/discgen/source/Sources.h"

using discgen::Disc;
using discgen::MakeDisc;

namespace {

// A folder of sources that are right, but for what a test changes.
class DiscSources : public Machine, AttachedPlugins {
protected:
    // The files fit together closely: the zone embeds the model, the scene and the effect and
    // makes its font from the glyphs, and the schema says what its entities may hold. A change
    // here must keep the whole folder free of errors, or each case below would report more than
    // its own mistake.
    DiscSources() {
        Put("disc.txt", "archive sh.arc { streams zones; strings text; files data }\nloose { files root }");
        Put("palette.txt", "red 200 30 20\nwhite 255 255 255\nink 0 0 0");
        // The cases below break these rules one at a time: a needed attribute, a choice, known
        // keys, a class that must come first, one that must stand behind another, and one that
        // wants a font attached.
        Put("schema/all.txt",
            "class Thing { 1 word text needed; 3 kind choice tall=2 small=5 = small; 5 keys text x 2;"
            " 7 ear hears; 8 mouth sends; 9 door zone; 10 says string;"
            " 11 brow text with kind tall }\n"
            "class Node { 0 name text names node; 1 next text means node }\nclass Door { state Open }\n"
            "class King : Thing { first; once; 0 weight real }\n"
            "class Queen { after King; wants FONT }\nclass CZone {}\n"
            "class CBaseCamera { 0 selected text }\nclass CFmaCamera : CBaseCamera { 1 ended text }\n"
            "class CMessageRelay { 0 trigger text; 1 sends text }\n");
        // The alphabet has just these two characters. They are enough for the text \"a?\", while a
        // text with b must be refused.
        Put("fonts/peg.glyphs", "letter a 6 { arc 3 4 3 4 0 360 }\nletter ? 4 { line 0 0 0 8 }");
        // King is first and Queen comes after it with a font attached, as the schema demands.
        // Puff.rws is embedded on the fourth line, which is the place named when the effect lacks
        // a texture.
        Put("zones/Air.ent",
            "font SmallFont peg pen 2\nKing king at 1 2 3 { word a; weight 1.5 }\n"
            "Queen queen { attach SmallFont.font }\nembed Block.dff Block.bdyn Yard.world Yard.ground Puff.rws");
        Put("effects/all.fx", "effect Puff 5 { model Block }");
        Put("poses/peg.pose", "skeleton peg { bone hip }\nclip hop peg 9 {}");
        // The size is a parameter with a default: the model uses half with 2 and gets a box 2
        // high, the scene uses it with 1. The floor reaches from -1 to 0 and the small box stands
        // on it, so the scene ends at height 1.
        Put("shapes/all.shape",
            "part half size=1 { box 1 $size 1 }\n"
            "model Block { use half size=2 }\n"
            "scene Yard { box 6 1 6 at 0 -1 0; use half at 0 0 2\nway 2 -2 0 2 0 }\n");
        Put("text/all.txt", "hello = a?");
        Put("messages.txt", "program sends wake; program hears sleep");
        // Lists no zone, which is fine as long as Air contains no CZone entity; one of the cases
        // adds it and gets the complaint.
        Put("data/bootmenu.xml", "<bootmenu>\n</bootmenu>");
        Put("data/Rules.txt", "none");
        Put("root/Config.xml", "<config/>");
    }

    // Replaces the whole file and creates missing folders. Binary mode keeps the line breaks as
    // written.
    void Put(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(discPath("sources/" + name).parent_path());
        std::ofstream(discPath("sources/" + name), std::ios::binary) << text;
    }
    Disc Make() const { return MakeDisc(discPath("sources")); }
};

}  // namespace

TEST_F(DiscSources, SameSourcesSameDisc) {
    const Disc disc = Make();
    EXPECT_EQ(disc.errors, std::vector<std::string>{});
    // The archive is one file, and Config.xml, which lies loose beside it, is the other.
    EXPECT_EQ(disc.files.size(), 2u);
    // A second run over the same folder must give the same names and bytes, so nothing like a time
    // or the order of a hash table may slip into the output.
    EXPECT_EQ(Make().files, disc.files);
}

TEST_F(DiscSources, MistakesAreNamedWithTheirPlace) {
    // A case replaces one file and names the single error that must result, with file and line. In
    // the first, wrod stands on the second line, hence the 2; an open brace is reported where it
    // was opened, not where the text ends. The error can also lie in another file than the change:
    // an effect with particles called Dust is blamed on the zone that embeds it without the
    // texture.
    const struct {
        const char *file, *text, *error;
    } cases[] = {
        {"zones/Air.ent", "Thing t {\n word a; wrod b\n}", "zones/Air.ent:2: Thing has no attribute \"wrod\""},
        {"zones/Air.ent", "\nThing t {}", "zones/Air.ent:2: Thing needs the attribute \"word\""},
        {"zones/Air.ent", "Thing t { word a; word a }", "zones/Air.ent:1: \"word\" is there twice"},
        {"zones/Air.ent", "Thing t { word a; kind huge }", "zones/Air.ent:1: \"kind\" can't be \"huge\""},
        {"zones/Air.ent", "Thing t { word a; kind small; brow up }",
         "zones/Air.ent:1: \"brow\" does nothing without \"kind tall\""},
        {"zones/Air.ent", "Thing t { word a; keys a b c }", "zones/Air.ent:1: \"keys\" doesn't know \"c\""},
        {"zones/Air.ent", "Thing t at 1 2 { word a }", "zones/Air.ent:1: \"Thing\" wants a number"},
        {"zones/Air.ent", "Thing { word a }", "zones/Air.ent:1: \"Thing\" wants a name"},
        {"zones/Air.ent", "Thing t { word a }\nThing t { word b }",
         "zones/Air.ent:2: an entity is called \"t\" already"},
        {"zones/Air.ent", "Thing t { word a }\nKing k { word a }", "zones/Air.ent:2: King must be the first entity"},
        {"zones/Air.ent", "Queen q {}", "zones/Air.ent:1: Queen must stand behind King"},
        {"zones/Air.ent", "King k { word a }\nQueen q {}",
         "zones/Air.ent:2: Queen must attach a resource of type FONT"},
        {"zones/Air.ent", "Thin t {}", "zones/Air.ent:1: the schema has no class Thin"},
        {"zones/Air.ent", "Thing t { word \"a }", "zones/Air.ent:1: a text without its closing quotation mark"},
        {"zones/Air.ent", "\nThing t {\nword a", "zones/Air.ent:2: \"{\" without \"}\""},
        {"zones/Air.ent", "spline s 0 0 0", "zones/Air.ent:1: it needs 2 points at least"},
        {"zones/Air.ent", "polygon p 0 0 1 0 1 0", "zones/Air.ent:1: a point is there twice in a row"},
        {"zones/Air.ent", "polygon p 0 0 1 0 1 1\nspline p 0 0 0 1 1 1",
         "zones/Air.ent:2: there is a resource \"p\" already"},
        {"zones/Air.ent", "CFmaCamera f {}",
         "zones/Air.ent:1: CFmaCamera can't be the first camera: only its message sets it going"},
        {"zones/Air.ent",
         "CBaseCamera c { selected a }\nCFmaCamera f { ended b }\nCMessageRelay r { trigger b; sends b }",
         "zones/Air.ent:2: \"b\" must select a camera"},
        {"zones/Air.ent", "embed Trees.txd", "zones/Air.ent:1: there is no source for \"Trees.txd\""},
        {"shapes/all.shape", "model Block { bix 1 1 1 }\nscene Yard { box 1 1 1 }",
         "shapes/all.shape:1: nothing is built with \"bix\""},
        {"shapes/all.shape", "model Block { box 1 1 }\nscene Yard { box 1 1 1 }",
         "shapes/all.shape:1: \"box\" wants a number"},
        {"shapes/all.shape", "part a { use a }\nmodel Block { use a }\nscene Yard { box 1 1 1 }",
         "shapes/all.shape:1: parts use each other in a circle"},
        {"shapes/all.shape", "model Block { box 1 1 1 wood green }\nscene Yard { box 1 1 1 }",
         "shapes/all.shape:1: the palette has no colour \"green\""},
        {"shapes/all.shape", "model Block { box 1 1 1 }\nscene Yard { box 1 1 1\nway 2 0 0 3 0 }",
         "shapes/all.shape:3: the way has a hole at 0 1 0"},
        {"shapes/all.shape", "model Block { box 1 1 1 }\nscene Yard { box 6 1 6; box 1 2 1 at 2 0 0\nway 2 0 0 3 0 }",
         "shapes/all.shape:3: something stands in the way at 1 1 0"},
        {"zones/Air.ent", "Thing t { word a; ear sleep }", "zones/Air.ent:1: nobody sends \"sleep\""},
        {"zones/Air.ent", "Thing t { word a\nmouth wake }", "zones/Air.ent:2: nobody hears \"wake\""},
        {"zones/Air.ent", "Node a { name a; next b }\nNode b { name b; next A }",
         "zones/Air.ent:2: this stream has no node \"A\""},
        {"zones/Air.ent", "Door d { attach Block.dff }",
         "zones/Air.ent:1: Door must attach a model and a clip of the state Open"},
        {"zones/Air.ent", "Thing t { word a; says Hello; door Sea }", "zones/Air.ent:1: the disc has no zone \"sea\""},
        {"zones/Air.ent", "Thing t { word a; says bye }", "zones/Air.ent:1: the disc has no string \"bye\""},
        {"zones/Air.ent", "CZone zone {}", "zones/Air.ent:1: data/bootmenu.xml doesn't list the zone \"Air\""},
        {"data/bootmenu.xml", "<bootmenu>\n<zone name=\"Sea\"/>", "data/bootmenu.xml:2: the disc has no zone \"Sea\""},
        {"schema/more.txt", "class Page : Paper {}", "schema/more.txt:1: the schema has no class Paper"},
        {"text/all.txt", "hello = a\nbye = b", "text/all.txt:2: the alphabet lacks character 1 of \"b\""},
        {"text/all.txt", "hello = a\nHello = a", "text/all.txt:2: \"hello\" is there twice"},
        {"text/all.txt", "a2 = a\ncp = a", "text/all.txt:2: \"cp\" has another key's hash"},
        {"text/more.txt", "\nbye = a | a\n| a",
         "text/more.txt:2: write one text, or five: English | German | French | Italian | Spanish"},
        {"data/air", "", "data/air:1: the archive has an entry with the same name or hash as air"},
        {"effects/all.fx", "effect Puff 5 { use none }", "effects/all.fx:1: there is no part \"none\""},
        {"effects/all.fx", "effect Puff 5 { use a }\npart a { use a }", "effects/all.fx:2: a part uses itself"},
        {"effects/all.fx", "effect Puff 5 { emitter point { burst 4 } }",
         "effects/all.fx:1: an emitter needs a burst or a rate, and particles"},
        {"effects/all.fx", "effect Puff 5 { emitter point { burst 4; particles Dust {} } }",
         "zones/Air.ent:4: Puff.rws wants the texture \"Dust\""},
        {"effects/all.fx", "effect Puff 5 { with hop\nalways peg\nwith hop stays }",
         "effects/all.fx:3: only the last of two such lines would count"},
        {"disc.txt", "loose { files root; tapes all }", "disc.txt:1: the disc has no \"tapes\""},
    };
    for (const auto& [file, text, error] : cases) {
        const std::filesystem::path path = discPath("sources/" + std::string(file));
        // Stays empty if the case brings a new file, such as schema/more.txt.
        std::string before;
        if (std::ifstream stream(path); stream) before.assign(std::istreambuf_iterator<char>(stream), {});
        Put(file, text);
        // The whole list is compared, so a mistake that sets off a second complaint fails as well
        // as one that goes unnoticed.
        EXPECT_EQ(Make().errors, std::vector<std::string>{error});
        // Puts the folder back for the next case: a new file is removed, a replaced one gets its
        // old text. Both branches must have the same type, hence the cast to void.
        before.empty() ? static_cast<void>(std::filesystem::remove(path)) : Put(file, before);
    }
}

// Progress in a zone of two digits is looked up by its level, and would be lost.
TEST_F(DiscSources, ZonesAreInTheirLevels) {
    // Air11 belongs to Air1 by its name without the last digit, and there it is. Air21 would
    // belong to Air2 but stands under Air1 too, and is the one to be reported. Test has no digits
    // at its end and may stand in any level.
    Put("data/bootmenu.xml",
        "<level name=\"Air1\"><zone name=\"Air11\"/><zone name=\"Air21\"/>\n<zone name=\"Test\"/>");
    // The check is called directly with a list of zones made up here, so these zones need no
    // sources and other checks can't add errors.
    discgen::Sources sources(discPath("sources"));
    discgen::CheckRegistry(sources, "data/bootmenu.xml", {{"Air11", {}}, {"Air21", {}}, {"Test", {}}});
    EXPECT_EQ(
        sources.GetErrors(),
        std::vector<std::string>{"data/bootmenu.xml:1: \"Air21\" ends in two digits, but its level isn't \"Air2\""});
}

TEST_F(DiscSources, TheGameReadsIt) {
    // The loaders must be known before the stream is read, since they turn its resources into the
    // objects examined below.
    ResourceLoader::RegisterLoaders();
    const Disc disc = Make();
    // Throws if the archive wasn't built, which ends the test before anything is put on the disc.
    const std::vector<uint8_t>& archive = disc.files.at("sh.arc");
    putOnDisc("sh.arc", {archive.begin(), archive.end()});
    ASSERT_TRUE(RWS::FileSystem::AddArchive("sh.arc"));
    // The zone is asked for in small letters, though its source is Air.ent.
    RWS::AssetTracker::CAssetList* air = RWS::FileSystem::StreamFile("air");
    ASSERT_NE(air, nullptr);
    EXPECT_NE(Font::FindFont("SmallFont"), nullptr);
    // Gives null for a missing resource too, so a wrong name fails an expectation instead of
    // following a null pointer.
    const auto data = [&](const char* name) {
        const RWS::CResource* resource = air->FindResourceByName(name);
        return resource ? resource->GetData() : nullptr;
    };
    // No source mentions this name: the texture dictionary comes out of the font line of the zone,
    // together with SmallFont.font.
    EXPECT_NE(data("SmallFont.txd"), nullptr);
    EXPECT_NE(data("Block.bdyn"), nullptr);
    const auto* block = static_cast<const RpClump*>(data("Block.dff"));
    ASSERT_NE(block, nullptr);
    // The model consists of one box, which must arrive as a single atomic.
    EXPECT_EQ(RpClumpGetNumAtomics(block), 1);
    const auto* yard = static_cast<const RpWorld*>(data("Yard.world"));
    ASSERT_NE(yard, nullptr);
    // The small box, 1 high, stands on the floor whose top is at 0.
    EXPECT_EQ(yard->boundingBox.sup.y, 1);
    // The scene's vertices must bring colours of their own for the light baked into them.
    EXPECT_FALSE(yard->sectors.front()->mesh.prelights.empty());
    uint32_t size = 0;
    // The loaded block belongs to the caller, and the comparison as text relies on a zero behind
    // the four letters.
    const std::unique_ptr<char[]> rules(RWS::FileSystem::LoadFile("Rules.txt", &size, 1));
    EXPECT_STREQ(rules.get(), "none");
    // Taken down from the user to what is used: first the zone's resources, then what the manager
    // still holds, then the shared textures, and the file system at the end.
    delete air;
    RWS::CResourceManager::Purge();
    ResourceLoader::DestroySharedTD();
    RWS::FileSystem::Close();
}
