/*
 * Puts a small archive on the test disc and streams levels out of it by name, from an opened
 * stream and from a buffer read ahead, expecting the same result each way. A level carries its
 * text in a door entity, so what Say returns tells which entry was read. The font tests share the
 * teardown, check a font's bytes and feed cut and altered ones to the reader.
 */
#include <random>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "platform/rw/core/RwStream.h"
#include "tests/Machine.h"
#include "tests/game/TestEntity.h"
#include "tools/assets/ArchiveWriter.h"
#include "tools/assets/pictures/FontWriter.h"

using namespace RWS;
using assets::StreamWriter;
using AssetTracker::CAssetList;

class StreamFile : public Machine {
protected:
    // The language hook and the mounted archive are global, so both are taken away before the next
    // test.
    ~StreamFile() override {
        AssetTracker::Purge(true);
        CResourceManager::Purge();
        FileSystem::Close();
        FileSystem::SetLanguageHook(nullptr);
    }

    void Mount(const assets::ArchiveWriter& archive) {
        const std::vector<uint8_t> bytes = archive.Write();
        putOnDisc("sh.arc", {bytes.begin(), bytes.end()});
        ASSERT_TRUE(FileSystem::AddArchive("sh.arc"));
    }
    static std::vector<uint8_t> Level(const char* text) {
        // The hundred letters in front are the hundred that Say cuts off, so both numbers have to
        // change together.
        return StreamWriter().Create(TestEntity("door").Text(1, std::string(100, 'x') + text)).Write();
    }
    // What the stream's door says, wherever its list comes from.
    static std::string Say(CAssetList* list) {
        if (!list) return "(nothing)";
        const auto* door = static_cast<CTestEntity*>(list->FindEntity(assets::NameGUID("door")));
        // The text is copied because the entity goes with the list, which is deleted next.
        const std::string text = door ? door->m_text : "(no door)";
        delete list;
        return text.substr(std::min<size_t>(text.size(), 100));
    }
    // The way of who reads a level ahead while the one before is played.
    static CAssetList* StreamAhead(const char* name) {
        uint32_t stored = 0;
        FileSystem::Async::sAsyncFileHandle* file = FileSystem::Async::Open(name, &stored);
        // Rounded up to the 32-byte blocks that disc reads use: 100 stored bytes give a buffer of
        // 128.
        std::vector<uint8_t> buffer((stored + 31) / 32 * 32);
        FileSystem::Async::Read(file, buffer.data(), static_cast<uint32_t>(buffer.size()), nullptr, nullptr, true);
        FileSystem::Async::Close(file);
        const RwMemory memory{buffer.data(), static_cast<RwUInt32>(buffer.size())};
        RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
        CAssetList* list = FileSystem::StreamFile(name, stream);
        RwStreamClose(stream);
        return list;
    }
};

TEST_F(StreamFile, PackedAndReadAheadAlike) {
    assets::ArchiveWriter archive;
    archive.Add("Packed", Level("packed"));
    archive.Add("Plain", Level("plain"), false);
    archive.Add("Air", Level("air"));
    archive.Add("Air_French", Level("l'air"));
    Mount(archive);
    EXPECT_EQ(Say(FileSystem::StreamFile("packed")), "packed");
    EXPECT_EQ(Say(StreamAhead("packed")), "packed");
    RwStream* opened = FileSystem::Open("packed");
    EXPECT_EQ(Say(FileSystem::StreamFile("packed", opened)), "packed");
    FileSystem::Close(opened);
    EXPECT_EQ(Say(FileSystem::StreamFile("Plain")), "plain");
    EXPECT_EQ(Say(StreamAhead("Plain")), "plain");
    EXPECT_EQ(Say(FileSystem::StreamFile("Missing")), "(nothing)");

    // The name with the hook's suffix is preferred, so Air gives Air_French, while Plain has no
    // such entry and falls back to itself.
    FileSystem::SetLanguageHook([] { return "_French"; });
    EXPECT_EQ(Say(FileSystem::StreamFile("Air")), "l'air");
    EXPECT_EQ(Say(FileSystem::StreamFile("Plain")), "plain");
    EXPECT_EQ(FileSystem::GetCurrentFilename(), nullptr);
}

TEST_F(StreamFile, DamagedEntryGivesNothing) {
    assets::ArchiveWriter archive;
    archive.Add("Level", Level("door"));
    std::vector<uint8_t> bytes = archive.Write();
    // The rest of the archive stays intact, so mounting succeeds and the damage shows only when
    // the entry is streamed.
    bytes[2048 + 20] ^= 0xFF;  // inside the packed data
    putOnDisc("sh.arc", {bytes.begin(), bytes.end()});
    ASSERT_TRUE(FileSystem::AddArchive("sh.arc"));
    EXPECT_EQ(Say(FileSystem::StreamFile("Level")), "(nothing)");
    EXPECT_EQ(Say(StreamAhead("Level")), "(nothing)");
}

class FontResource : public StreamFile {
protected:
    static std::vector<uint8_t> Font() {
        return assets::FontWriter("fontHUD", "HudGlyphs", 16)
            .Add(u'b', {0.5f, 0, 1, 1, 1, 2, 8, 12, 9})
            .Add(u'a', {0, 0, 0.5f, 1, 0, 0, 7, 12, 8})
            .Write();
    }
};

TEST_F(FontResource, LivesAsLongAsItsStream) {
    CAssetList* list =
        LoadStream("Fonts", StreamWriter().Embed(assets::NameGUID("font"), "fontHUD.font", "FONT", Font()).Write());
    const Font::CFont* font = ::Font::FindFont("fontHUD");
    ASSERT_TRUE(font);
    EXPECT_EQ(font->GetBaseSize(), 16);
    // Advances of 8 and 9 make 17 at the base size of 16; at size 32 that doubles to 34.
    EXPECT_EQ(font->GetStringWidth("ab", 32), 34);
    delete list;
    CResourceManager::Purge();
    EXPECT_EQ(::Font::FindFont("fontHUD"), nullptr);
}

TEST_F(FontResource, LayoutAndDamage) {
    const std::vector<uint8_t> resource = Font();
    const std::span<const uint8_t> font = std::span(resource).subspan(20);
    const std::string head(reinterpret_cast<const char*>(font.data()), 28);
    // Two names with their zeros take 18 bytes, padding makes 20, then come 16.0 as a
    // little-endian float and the glyph count 2. The explicit length keeps the zeros inside the
    // string.
    EXPECT_EQ(head, std::string("fontHUD\0HudGlyphs\0\0\0\0\0\x80\x41\2\0\0\0", 28));
    EXPECT_EQ(font.size(), 28 + 2 * 40u);
    // The glyphs were added as b, a but are written in the order of their codes.
    EXPECT_EQ(font[28], 'a');

    std::mt19937 random(9);
    const char* fault = nullptr;
    for (size_t length = 0; length < font.size(); ++length) {
        const std::vector<uint8_t> cut(font.begin(), font.begin() + static_cast<ptrdiff_t>(length));
        EXPECT_FALSE(::Font::CFont::Read(cut, fault)) << length;
        std::vector<uint8_t> damaged(font.begin(), font.end());
        // The seed is fixed, and the right side is evaluated before the index, so each run damages
        // the same bytes.
        for (int i = 0; i < 3; ++i) damaged[random() % damaged.size()] = static_cast<uint8_t>(random());
        // Altered bytes may still make a readable font; then laying out a text with one line break
        // has to give at least two lines.
        if (const auto read = ::Font::CFont::Read(damaged, fault)) {
            const ::Font::BBox box{0, 0, 20, 20};
            EXPECT_GE(read->CountLines("ab a\nb", &box, 10), 2);
        }
    }
}
