/*
 * Builds a disc from a small folder of text sources and checks what comes out. The fixture writes
 * sources without a mistake, and Make turns the folder into files in memory and a list of errors.
 * The tests ask for the same bytes twice, break one source at a time and compare the error, and
 * finally let the game's own file system load the archive.
 */
#include "tools/discgen/Disc.h"

#include "game/QuorveFrameWork/AssetTracker.h"
#include "game/QuorveFrameWork/CResourceManager.h"
#include "game/QuorveFrameWork/FileSystem.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "tests/Machine.h"

using discgen::Disc;
using discgen::MakeDisc;

namespace {

// A folder of sources that are right, but for what a test changes.
class DiscSources : public Machine {
protected:
    // These have to be free of mistakes, as the tests compare the whole list of errors.
    DiscSources() {
        Put("disc.txt", "archive sh.arc { streams zones; strings text; files data }\nloose { files root }");
        Put("palette.txt", "red 200 30 20\nwhite 255 255 255\nink 0 0 0");
        // Small rules for the cases below: word is needed, and King and Queen test the order of
        // entities. King inherits word from Thing, so it needs one too.
        Put("schema/all.txt",
            "class Thing { 1 word text needed; 3 kind choice tall=2 small=5 = small; 5 keys hears x 2 }\n"
            "class King : Thing { first; once; 0 weight real }\n"
            "class Queen { after King; wants FONT }\n");
        // The alphabet has just the letter a and the question mark, which is enough for "a?" and
        // makes a text with b a mistake.
        Put("fonts/peg.glyphs", "letter a 6 { arc 3 4 3 4 0 360 }\nletter ? 4 { line 0 0 0 8 }");
        Put("zones/Air.ent",
            "font SmallFont peg pen 2\nKing king at 1 2 3 { word a; weight 1.5 }\n"
            "Queen queen { attach SmallFont.font }");
        Put("text/English.txt", "hello = a?");
        Put("data/Rules.txt", "none");
        Put("root/Config.xml", "<config/>");
    }

    // Replaces a file that is there already and creates the folders on the way.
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
    // The archive sh.arc and the loose Config.xml; all other sources end up inside the archive or
    // serve to build it.
    EXPECT_EQ(disc.files.size(), 2u);
    EXPECT_EQ(Make().files, disc.files);
}

TEST_F(DiscSources, MistakesAreNamedWithTheirPlace) {
    // The text takes the place of the whole file, so the line in the error counts from the start
    // of that text. In the case of data/air the clash is with zones/Air.ent, whose entry in the
    // archive is called air.
    const struct {
        const char *file, *text, *error;
    } cases[] = {
        {"zones/Air.ent", "Thing t {\n word a; wrod b\n}", "zones/Air.ent:2: Thing has no attribute \"wrod\""},
        {"zones/Air.ent", "\nThing t {}", "zones/Air.ent:2: Thing needs the attribute \"word\""},
        {"zones/Air.ent", "Thing t { word a; word a }", "zones/Air.ent:1: \"word\" is there twice"},
        {"zones/Air.ent", "Thing t { word a; kind huge }", "zones/Air.ent:1: \"kind\" can't be \"huge\""},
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
        {"zones/Air.ent", "embed Trees.txd", "zones/Air.ent:1: there is no source for \"Trees.txd\""},
        {"schema/more.txt", "class Page : Paper {}", "schema/more.txt:1: the schema has no class Paper"},
        {"text/English.txt", "hello = a\nbye = b", "text/English.txt:2: the alphabet lacks character 1 of the text"},
        {"text/English.txt", "hello = a\nHello = a", "text/English.txt:2: \"hello\" is there twice"},
        {"text/English.txt", "a2 = a\ncp = a", "text/English.txt:2: \"cp\" has another key's hash"},
        {"text/French.txt", "hallo = a", "text/French.txt:1: English has no text \"hallo\""},
        {"data/air", "", "data/air:1: the archive has an entry with the same name or hash as air"},
        {"disc.txt", "loose { files root; tapes all }", "disc.txt:1: the disc has no \"tapes\""},
    };
    for (const auto& [file, text, error] : cases) {
        const std::filesystem::path path = discPath("sources/" + std::string(file));
        std::string before;
        // Stays empty if the case brings a file of its own, such as text/French.txt.
        if (std::ifstream stream(path); stream) before.assign(std::istreambuf_iterator<char>(stream), {});
        Put(file, text);
        // Exactly one error: a mistake must not draw others after it, and the untouched sources
        // must add none.
        EXPECT_EQ(Make().errors, std::vector<std::string>{error});
        // Puts the folder right again for the next case. An empty text means that the file wasn't
        // there and has to go; that works because no source of the fixture is empty.
        before.empty() ? static_cast<void>(std::filesystem::remove(path)) : Put(file, before);
    }
}

TEST_F(DiscSources, TheGameReadsIt) {
    const Disc disc = Make();
    const std::vector<uint8_t>& archive = disc.files.at("sh.arc");
    // MakeDisc leaves its files in memory, so the archive must be put on the disc before the game
    // can open it.
    putOnDisc("sh.arc", {archive.begin(), archive.end()});
    ASSERT_TRUE(RWS::FileSystem::AddArchive("sh.arc"));
    // Lower case, though the source is Air.ent. Without the list nothing below could be checked,
    // hence the ASSERT.
    RWS::AssetTracker::CAssetList* air = RWS::FileSystem::StreamFile("air");
    ASSERT_NE(air, nullptr);
    // The font comes from the line "font SmallFont peg pen 2" in Air.ent, and its texture is a
    // resource of the same stream.
    EXPECT_NE(Font::FindFont("SmallFont"), nullptr);
    EXPECT_NE(air->FindResourceByName("SmallFont.txd"), nullptr);
    uint32_t size = 0;
    // The caller owns the array. The comparison below also needs a zero behind the four letters,
    // which the source doesn't have.
    const std::unique_ptr<char[]> rules(RWS::FileSystem::LoadFile("Rules.txt", &size, 1));
    EXPECT_STREQ(rules.get(), "none");
    // The list goes first, then the resources it used, and the archive is closed last.
    delete air;
    RWS::CResourceManager::Purge();
    RWS::FileSystem::Close();
}
