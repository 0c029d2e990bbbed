/*
 * Builds the whole disc in memory from the list in disc.txt, where each statement makes an archive
 * or loose files and each line of its block names a kind of content and its folders. One Maker
 * serves all statements and gathers in its members what they define and refer to; CheckAll
 * compares these after the last one. The order of the list matters where a step uses what an
 * earlier one left, as streams do with the resident resources. Errors are collected in Sources and
 * handed over with the disc.
 */
#include "tools/discgen/Disc.h"

#include "platform/rw/materials/RwImage.h"
#include "tools/assets/ArchiveWriter.h"
#include "tools/assets/pictures/PictureWriter.h"
#include "tools/discgen/entities/EntityStream.h"
#include "tools/discgen/entities/Registry.h"
#include "tools/discgen/paint/SavedPicture.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Strings.h"
#include "tools/discgen/ui/WindowCheck.h"

namespace discgen {

namespace {

// A file on its way to the disc. The place is the spot in the sources that an error about the
// entry points to, such as a clash of names in the archive.
struct Entry {
    std::string name;
    std::vector<uint8_t> data;
    Place place;
};

class Maker {
public:
    // The assets are built with the palette, so m_palette must stay declared before m_assets:
    // members are initialised in the order of their declaration.
    Maker(Sources& sources, const std::filesystem::path& madeSounds)
        : m_sources(sources),
          m_palette(Palette::Read(sources)),
          m_schema(Schema::Read(sources)),
          m_presets(sources),
          m_assets(sources, m_palette, MadeSounds(madeSounds)) {}

    // All that one block of the list asks for.
    std::vector<Entry> Make(const Statement& block) {
        std::vector<Entry> entries;
        for (const Statement& line : block.block) {
            m_sources.Try([&] {
                // Looked up before the folders, so a line of unknown kind fails before it makes
                // anything. One line may list several folders, and the method runs once for each.
                const auto add = FindKind(line);
                Words words(line);
                while (!words.IsFinished()) (this->*add)(words.Text("a folder"), entries);
            });
        }
        return entries;
    }

    // What can only be seen when all is there.
    void CheckAll() {
        // A reference may point to something that a later statement makes, so none of this can be
        // checked while the list is still being worked through.
        m_sources.Try([&] { m_wiring.Check(m_sources); });
        m_references.Check(m_sources);
        m_assets.GetCutscenes().CheckCast(m_sources);
        m_sources.Try([&] { CheckRegistry(m_sources, "data/bootmenu.xml", m_zones); });
        CheckWindows();
    }

private:
    using Kind = void (Maker::*)(const std::string& folder, std::vector<Entry>& entries);

    // Maps the first word of a line to the method that carries it out. A new kind needs a row here
    // and a method with the signature of Kind.
    static Kind FindKind(const Statement& line) {
        static constexpr struct {
            const char* name;
            Kind kind;
        } kKinds[] = {
            {"resident", &Maker::AddResident},   {"streams", &Maker::AddStreams},   {"files", &Maker::AddFiles},
            {"strings", &Maker::AddStrings},     {"palettes", &Maker::AddPalettes}, {"screens", &Maker::AddScreens},
            {"pictures", &Maker::AddPictures},   {"sounds", &Maker::AddSounds},     {"windows", &Maker::AddWindows},
            {"cutscenes", &Maker::AddCutscenes}, {"variants", &Maker::AddVariants}, {"albums", &Maker::AddAlbums}};
        for (const auto& row : kKinds) {
            if (line.Head() == row.name) return row.kind;
        }
        line.Fail("the disc has no \"" + line.Head() + "\"");
    }

    // Completes what the windows are checked against. The string keys and the textures of each
    // stream are there already, left by AddStrings and AddStream; resident textures and fonts are
    // worked out here from the final resident set.
    void CheckWindows() {
        m_aroundWindows.residentTextures = m_assets.ListTextures(m_resident);
        for (const std::string& resource : m_resident) {
            if (resource.ends_with(".font")) m_aroundWindows.fonts.insert(StemOf(resource));
        }
        // Captures this Maker, which also owns the object that keeps the function, so the pointer
        // stays valid as long as it can be called.
        m_aroundWindows.checkSound = [this](const std::string& name, const Place& place) {
            m_assets.GetSounds().FindResource(name, place);
        };
        for (const MadeWindow& window : m_windows) CheckWindow(window, m_vocabulary, m_aroundWindows, m_sources);
    }

    // Has to come before AddStreams in the list, because each stream is given the resident set
    // when it is built.
    void AddResident(const std::string& folder, std::vector<Entry>& entries) {
        std::set<std::string> resident;
        for (const std::string& file : m_sources.List(folder, ".ent")) {
            resident.merge(std::set(AddStream(file, true, entries)));
        }
        // Replaced in one go after the last file. While the resident streams themselves are built,
        // the set is still the one from before.
        m_resident = std::move(resident);
    }

    void AddStreams(const std::string& folder, std::vector<Entry>& entries) {
        for (const std::string& file : m_sources.List(folder, ".ent")) AddStream(file, false, entries);
    }

    // Returns what it embeds.
    std::set<std::string> AddStream(const std::string& file, bool resident, std::vector<Entry>& entries) {
        EntityStream stream(StemOf(file), m_schema, m_presets, m_palette, m_assets, m_wiring, m_references, m_resident);
        m_sources.Try([&] {
            for (const Statement& statement : m_sources.Parse(file)) {
                // Each statement has a Try of its own inside the one for the file, so an error
                // costs that statement and the next ones are still added.
                m_sources.Try([&] { stream.Add(statement); });
            }
            // Both checks look at the stream as a whole, so they wait for its last statement.
            stream.CheckCameras(resident);
            stream.CheckNames();
        });
        // Stands outside the Try: a stream with errors in it still gives an entry and is still
        // known by name, so references to it don't fail as well.
        entries.push_back({StemOf(file), stream.Write(), {file, 1}});
        m_references.Add("stream", StemOf(file));
        // A stream with this entity also counts as a zone. Its place is kept for the check of the
        // registry in CheckAll.
        if (stream.HasEntity("CZone")) {
            m_zones[StemOf(file)] = {file, 1};
            m_references.Add("zone", StemOf(file));
        }
        // Kept for each stream by name, so that CheckWindows can look up the textures a stream
        // brings along.
        m_aroundWindows.texturesOfStreams[StemOf(file)] = m_assets.ListTextures(stream.GetEmbedded());
        return stream.GetEmbedded();
    }

    void AddFiles(const std::string& folder, std::vector<Entry>& entries) {
        // Takes files with any ending; they go onto the disc unchanged under their own names.
        for (const std::string& file : m_sources.List(folder, "")) {
            entries.push_back({FileNameOf(file), ToBytes(m_sources.Read(file)), {file, 1}});
        }
    }

    void AddWindows(const std::string& folder, std::vector<Entry>& entries) {
        m_vocabulary = ReadVocabulary(m_sources, folder + "/vocabulary.txt");
        // Kept in a member because the windows are needed three times: for their files, for the
        // tester's list, and for CheckWindows at the end.
        m_windows = MakeWindows(m_sources, folder, m_palette);
        for (const MadeWindow& window : m_windows) {
            entries.push_back({FileNameOf(window.file), ToBytes(WriteElement(window.root)), {window.file, 1}});
        }
        entries.push_back({"UITester.xml", ToBytes(WriteTesterList(m_windows)), {folder, 1}});
    }

    // Here the word in the list is a folder on the disc, not one of the sources: the cutscenes
    // come from the assets, and their names are joined to it with a slash.
    void AddCutscenes(const std::string& folderOnDisc, std::vector<Entry>& entries) {
        for (const auto& [id, cutscene] : m_assets.GetCutscenes().GetCutscenes()) {
            entries.push_back({folderOnDisc + "/" + id, cutscene.file, cutscene.source.place});
        }
    }

    void AddStrings(const std::string& folder, std::vector<Entry>& entries) {
        StringTables tables = MakeStringTables(m_sources, folder, m_assets.FindLetters());
        for (const std::string& key : tables.keys) m_references.Add("string", key);
        for (auto& [name, data] : tables.files) entries.push_back({name, std::move(data), {folder, 1}});
        // Moved away last, as the loop over the keys above still needs them.
        m_aroundWindows.keys = std::move(tables.keys);
    }

    // The folder isn't used, but the line must still name one, since Make calls this once for each
    // word.
    void AddSounds(const std::string&, std::vector<Entry>& entries) {
        for (const std::string& file : m_assets.GetSounds().GetFiles()) {
            m_references.Add("music", file);
            entries.push_back({file, m_assets.GetSounds().Read(file), {"sounds", 1}});
        }
    }

    // Each source file gives one file on the disc, with its textures as images in the order of the
    // source.
    void AddPalettes(const std::string& folder, std::vector<Entry>& entries) {
        for (const std::string& file : m_sources.List(folder, ".tex")) {
            m_sources.Try([&] {
                std::vector<std::vector<uint8_t>> images;
                for (const Texture& texture : m_assets.ReadTextures(file)) {
                    images.push_back(MakeSavedPicture(texture.levels.front()));
                }
                entries.push_back({StemOf(file) + ".tpl", assets::WriteTPL(images), {file, 1}});
            });
        }
    }

    // Pictures that take turns under one name, their file's: each is a stream, called as the picture is in the file.
    void AddVariants(const std::string& folder, std::vector<Entry>& entries) {
        for (const std::string& file : m_sources.List(folder, ".tex")) {
            m_sources.Try([&] {
                for (Texture& texture : m_assets.ReadTextures(file)) {
                    // Swaps the names: the texture takes that of the file, and its own becomes the
                    // name of the stream. A file with the pictures "a" and "b" gives streams "a"
                    // and "b", whose textures are called the same.
                    const std::string name = std::exchange(texture.name, StemOf(file));
                    assets::StreamWriter stream;
                    stream.Embed(assets::NameGUID(name), name, "rwID_TEXDICTIONARY", WriteDictionary({texture}));
                    entries.push_back({name, stream.Write(), {file, 1}});
                }
            });
        }
    }

    // Pictures of which each tells the stream that it lies in.
    void AddAlbums(const std::string& folder, std::vector<Entry>& entries) {
        for (const std::string& file : m_sources.List(folder, ".tex")) {
            m_sources.Try([&] {
                // Collects all textures of a file before anything is written, since those of one
                // stream needn't stand together. The map makes the streams come out sorted by
                // name.
                std::map<std::string, std::vector<Texture>> streams;
                for (Texture& texture : m_assets.ReadTextures(file)) {
                    // Thrown before the first entry is added, so a file with such a texture gives
                    // no streams at all.
                    if (texture.stream.empty()) throw SourceError({file, 1}, texture.name + " lies in no stream");
                    streams[texture.stream].push_back(std::move(texture));
                }
                for (const auto& [name, textures] : streams) {
                    assets::StreamWriter stream;
                    stream.Embed(assets::NameGUID(name), name, "rwID_TEXDICTIONARY", WriteDictionary(textures));
                    entries.push_back({name, stream.Write(), {file, 1}});
                }
            });
        }
    }

    void AddScreens(const std::string& folder, std::vector<Entry>& entries) {
        AddImages(folder, entries, assets::WriteScreen);
    }

    void AddPictures(const std::string& folder, std::vector<Entry>& entries) {
        // A picture takes 16 bytes and half a byte for each pixel, so this allows 820,064 pixels.
        // One of 1280 by 640 has 409,616 bytes and fits.
        constexpr size_t kLargestPicture = 410048;  // that the game reads while it runs
        // The list may already hold entries of other folders and kinds; only those from here on
        // are pictures of this call.
        const size_t first = entries.size();
        AddImages(folder, entries, assets::WritePicture);
        for (const Entry& entry : std::span(entries).subspan(first)) {
            m_references.Add("picture", StemOf(entry.name));
            if (entry.data.size() <= kLargestPicture) continue;
            // Thrown inside a Try of its own, so that the loop goes on and each picture that is
            // too large is reported.
            m_sources.Try([&] { throw SourceError(entry.place, entry.name + " has more than 820,000 pixels"); });
        }
    }

    // Shared by screens and pictures, which differ only in the function that encodes the image.
    // Entries are called after the texture, not the file, so one file can give several.
    void AddImages(const std::string& folder, std::vector<Entry>& entries,
                   std::vector<uint8_t> (*write)(const RwImage& image)) {
        for (const std::string& file : m_sources.List(folder, ".tex")) {
            m_sources.Try([&] {
                for (const Texture& texture : m_assets.ReadTextures(file)) {
                    const Canvas& canvas = texture.levels.front();
                    const RwImage image{canvas.GetWidth(), canvas.GetHeight(), 32, canvas.GetBytes()};
                    entries.push_back({texture.name + ".img", write(image), {file, 1}});
                }
            });
        }
    }

    Sources& m_sources;
    Palette m_palette;
    Schema m_schema;
    Presets m_presets;
    Assets m_assets;
    // Every stream gets the same wiring and references, which is how CheckAll can find connections
    // between streams.
    Wiring m_wiring;
    References m_references;
    std::vector<MadeWindow> m_windows;
    Vocabulary m_vocabulary;
    // Filled bit by bit by AddStream, AddStrings and CheckWindows, and read only in the last of
    // these.
    WindowSurroundings m_aroundWindows;
    std::map<std::string, Place> m_zones;
    std::set<std::string> m_resident;  // resources that are there before any zone
};

// An entry that clashes is reported at its own place, and the others are still added. The archive
// is written either way.
void WriteArchive(const std::string& name, const std::vector<Entry>& entries, Sources& sources, Disc& disc) {
    assets::ArchiveWriter archive;
    for (const Entry& entry : entries) {
        sources.Try([&] {
            const bool readInPlace = entry.name.ends_with(".snd");
            if (!archive.Add(entry.name, entry.data, !readInPlace)) {
                throw SourceError(entry.place, "the archive has an entry with the same name or hash as " + entry.name);
            }
        });
    }
    disc.files[name] = archive.Write();
}

}  // namespace

// The caller gets a disc also when there were errors, and must look at disc.errors before using
// it. The outer Try covers the Maker's constructor too, which already reads sources; if that
// fails, no statement is worked through.
Disc MakeDisc(const std::filesystem::path& folder, const std::filesystem::path& madeSounds) {
    Disc disc;
    Sources sources(folder);
    sources.Try([&] {
        Maker maker(sources, madeSounds);
        for (const Statement& part : sources.Parse("disc.txt")) {
            sources.Try([&] {
                Words words(part);
                if (part.Head() == "archive") {
                    WriteArchive(words.Text("a name"), maker.Make(part), sources, disc);
                } else if (part.Head() == "loose") {
                    // The entries are a temporary list of this loop, so their data can be moved
                    // out instead of copied.
                    for (Entry& entry : maker.Make(part)) disc.files[entry.name] = std::move(entry.data);
                } else {
                    part.Fail("the disc is made of archives and loose files");
                }
                words.End();
            });
        }
        // Comes after the last statement, when everything that could be referred to has been made.
        maker.CheckAll();
    });
    // Read last, so that the errors of CheckAll are among them.
    disc.errors = sources.GetErrors();
    return disc;
}

}  // namespace discgen
