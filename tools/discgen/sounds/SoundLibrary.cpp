/*
 * Turns the statements of the ".sound" files into groups of events, and keeps one score for each
 * wave that those events need. The constructor does all the reading, and sound is made only when
 * WriteProjects or WriteWaves calls Record. The waves of all groups lie one behind another in
 * m_waves, and a group knows its part by firstWave and waveCount. So AddEvent and AddLayer work on
 * the last group alone, and a group must be finished before the next begins.
 */
#include "tools/discgen/sounds/SoundLibrary.h"

#include <algorithm>

#include "tools/assets/OnAllCores.h"
#include "tools/discgen/sounds/Noises.h"
#include "tools/discgen/sounds/Tunes.h"
#include "tools/discgen/source/Sources.h"

namespace discgen {

using sound::EventFile;

namespace {

constexpr float kNearMetres = 8;      // the listener is the camera, and what a hero does is heard in full
constexpr float kMusicVolume = 0.5f;  // leaves the blows room above it
constexpr float kStopSeconds = 0.25f;
constexpr int kMusicEnding = 300;  // milliseconds; cut off dead, it would leave a hole
constexpr uint8_t kMostAtOnce = 6;

// A slash divides group from name in the game's calls and in the paths of wave files, and a space
// divides the names in "index.txt", so neither can be part of a name.
std::string TakeSoundName(const Statement& statement) {
    const std::string name = Words(statement).Text("a name");
    if (name.empty() || name.size() > assets::kLongestProjectName || name.find_first_of("/* ") != name.npos) {
        statement.Fail("\"" + name + "\" is too long for a name, or has a sign that the game takes for something else");
    }
    return name;
}

// Later words count over earlier ones.
Statement ResolveLike(Statement statement, const std::vector<Statement>& earlier) {
    Words words(statement, 2);
    if (!words.Takes("like")) return statement;
    const std::string& name = words.Text("a name");
    const auto model = std::ranges::find_if(earlier, [&](const Statement& other) { return other.words[1] == name; });
    if (model == earlier.end()) statement.Fail("\"" + name + "\" must stand above, in the same group");
    // With "sound plate loud 1" above, "sound high_plate like plate key 7" becomes "sound
    // high_plate loud 1 key 7". The head and name stay the line's own, and its block too, unless
    // it is empty. Models have been resolved already, so a model can itself be like another.
    statement.words.erase(statement.words.begin() + 2, statement.words.begin() + 4);
    statement.words.insert(statement.words.begin() + 2, model->words.begin() + 2, model->words.end());
    if (statement.block.empty()) statement.block = model->block;
    return statement;
}

}  // namespace

SoundLibrary::SoundLibrary(Sources& sources) {
    std::vector<std::string> files = sources.List("sounds", ".sound");
    // Each sound is read in full as soon as it is met, so the makers and phrases must be in m_band
    // before. The partition is stable to leave the other files in the order of List, which is also
    // the order of the groups.
    std::stable_partition(files.begin(), files.end(), [&](const std::string& file) { return file == Band::kFile; });
    for (const std::string& file : files) {
        // The outer Try catches a file that can't be read or parsed, the inner one a single bad
        // statement, behind which the rest of the file is still read.
        sources.Try([&] {
            for (const Statement& statement : sources.Parse(file)) sources.Try([&] { Add(statement, sources); });
        });
    }
}

void SoundLibrary::Add(const Statement& statement, Sources& sources) {
    const std::string name = TakeSoundName(statement);
    if (m_band.Add(statement)) return;
    // Asked before AddGroup puts the new group into m_groups, where it would find itself. The
    // failure waits until after it, so that errors inside the second group are reported as well.
    const bool isNew = std::ranges::none_of(m_groups, [&](const Group& group) { return group.events.project == name; });
    AddGroup(statement, sources);
    if (!isNew) statement.Fail("\"" + name + "\" is there twice");
}

void SoundLibrary::AddGroup(const Statement& statement, Sources& sources) {
    const std::string& kind = statement.Head();
    if (kind != "group" && kind != "streamed" && kind != "music") statement.Fail("sounds have no \"" + kind + "\"");
    m_groups.push_back({assets::MakeEventFile(statement.words[1]), kind != "group", m_waves.size()});
    // The music statement is itself the tune, so its group holds a single event of the same name.
    if (kind == "music") {
        Playing music;
        music.category = "Music";
        return AddEvent(statement, music);
    }
    const Playing playing = Playing().With(statement, 2);
    std::vector<Statement> earlier;
    for (const Statement& line : statement.block) {
        sources.Try([&] {
            if (line.Head() != "sound" && line.Head() != "tune") line.Fail("a group is made of sounds and tunes");
            TakeSoundName(line);
            // The resolved line goes into the list before its event is made, so a line whose event
            // fails can still serve as a model, and doesn't cause further errors below.
            AddEvent(earlier.emplace_back(ResolveLike(line, earlier)), playing);
        });
    }
}

void SoundLibrary::AddEvent(const Statement& statement, const Playing& around) {
    const std::string& name = statement.words[1];
    std::vector<EventFile::Event>& events = m_groups.back().events.events;
    if (std::ranges::count(events, name, &EventFile::Event::name)) statement.Fail("\"" + name + "\" is there twice");
    // The group's words are the defaults here, and the line's own words go over them.
    const Playing playing = around.With(statement, 2);
    const bool isTune = statement.Head() != "sound";
    EventFile::Event event = assets::MakeEvent(name, 0, playing.category);
    event.maxPlaybacks = kMostAtOnce;
    if (playing.warns || isTune) event.priority = 0;
    event.volume = playing.volume * (isTune ? kMusicVolume : 1);
    event.fadeSeconds = kStopSeconds;
    if (playing.category == "Music") event.properties.push_back({"Ending", false, kMusicEnding, ""});
    // "within 30" makes a placed sound with 8 as its near and 30 as its far distance; with 0 it
    // isn't placed.
    event.placed = playing.within > 0;
    event.near = kNearMetres;
    event.far = playing.within;
    event.layers.clear();
    // The first line decides: if it is a layer, all must be. Each layer is then read as a tune of
    // its own, with its words over those of the event, and the 0 below is the index of the only
    // parameter. Layer "calm" of "AFX_forest1" gives a wave named "AFX_forest1.calm".
    if (isTune && !statement.block.empty() && statement.block[0].Head() == "layer") {
        event.parameters = {{"position", 0, 1, 0}};
        for (const Statement& layer : statement.block) {
            if (layer.Head() != "layer") layer.Fail("beside layers there is nothing else");
            event.layers.push_back(AddLayer(name + "." + TakeSoundName(layer), layer, playing.With(layer, 2)));
            event.layers.back().parameter = 0;
        }
    } else {
        event.layers.push_back(AddLayer(name, statement, playing));
    }
    events.push_back(std::move(event));
}

// Adds one score to m_waves for each take; the layer refers to them by number.
EventFile::Layer SoundLibrary::AddLayer(const std::string& name, const Statement& statement, const Playing& playing) {
    Group& group = m_groups.back();
    EventFile::Layer layer{false, {}, EventFile::kNoParameter, playing.heard};
    for (int take = 0; take < playing.takes; ++take) {
        Score score = (statement.Head() == "sound" ? ReadNoise : ReadTune)(statement, playing, take, m_band);
        if (score.notes.empty()) statement.Fail("nobody plays in \"" + name + "\"");
        layer.loops = score.loops;
        // Numbers count from the group's first wave, not from the start of m_waves: in a group
        // with firstWave 12 the third wave is 2, and lies in m_waves[14]. The count and m_waves
        // must grow together.
        layer.waves.push_back(static_cast<uint16_t>(group.waveCount++));
        const std::string number = playing.takes > 1 ? "." + std::to_string(take + 1) : "";
        m_waves.push_back({group.events.project + "/" + name + number, std::move(score)});
    }
    return layer;
}

// Short waves keep every sample; long ones would be too large so.
std::vector<assets::BankWave> SoundLibrary::Record(bool packed) const {
    using enum assets::WaveFormat;
    const size_t longFrames = FramesOf(10);
    std::vector<assets::BankWave> waves(m_waves.size());
    // The vector has its full size beforehand and each call writes only its own element, so the
    // threads need no lock.
    assets::OnAllCores(waves.size(), [&](size_t i) {
        const Score& score = m_waves[i].score;
        const Recording made = score.Record();
        // Above ten seconds a packed wave becomes Vorbis, up to ten FLAC. A score with 0 frames,
        // which lasts until it has died away, counts as short.
        const assets::WaveFormat format = !packed ? kWav : score.frames > longFrames ? kVorbis : kFlac;
        waves[i] = {assets::EncodeWave(made.samples, made.channels, kSoundRate, format), made.loopStart, made.loopEnd};
    });
    return waves;
}

SoundLibrary::Files SoundLibrary::WriteProjects() const {
    const std::vector<assets::BankWave> waves = Record(true);
    Files files;
    std::string index;
    for (const Group& group : m_groups) {
        // Record keeps the order of m_waves, so firstWave fits here too.
        const assets::BankWave* first = waves.data() + group.firstWave;
        const std::string& name = group.events.project;
        files[name + ".project"] = assets::WriteSoundProject(group.events, {first, first + group.waveCount}).Take();
        // A line reads "group Stage plate high_plate"; music gives "streamed AFX_forest1
        // AFX_forest1".
        index += (group.streamed ? "streamed " : "group ") + name;
        for (const EventFile::Event& event : group.events.events) index += " " + event.name;
        index += "\n";
    }
    files["index.txt"] = ToBytes(index);
    return files;
}

SoundLibrary::Files SoundLibrary::WriteWaves() const {
    std::vector<assets::BankWave> waves = Record(false);
    Files files;
    for (size_t i = 0; i < waves.size(); ++i) files[m_waves[i].name + ".wav"] = std::move(waves[i].file);
    return files;
}

}  // namespace discgen
