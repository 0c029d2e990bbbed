/*
 * Reads the index of sounds once, in the constructor, and answers questions about them from three
 * sets of names; the project of a group is opened only when Read asks for it.
 */
#include "tools/discgen/entities/MadeSounds.h"

#include "tools/assets/StreamWriter.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

MadeSounds::MadeSounds(const std::filesystem::path& folder) : m_made(folder) {
    if (folder.empty() || !m_made.Has("index.txt")) return;
    for (const Statement& line : m_made.Parse("index.txt")) {
        Words words(line);
        const std::string& group = words.Text("a group");
        (line.Head() == "streamed" ? m_files : m_resources).insert(group + ".snd");
        while (!words.IsFinished()) m_sounds.insert(group + "/" + words.Text("a sound"));
    }
}

std::string MadeSounds::FindResource(const std::string& sound, const Place& user) const {
    if (sound.empty()) return {};
    if (!m_sounds.contains(sound)) throw SourceError(user, "the disc has no sound \"" + sound + "\"");
    // "Hero/jump" leads to "Hero.snd". A streamed group is entered among the files and not the
    // resources, so its sounds give an empty name.
    const std::string name = sound.substr(0, sound.find('/')) + ".snd";
    return HasResource(name) ? name : "";
}

std::vector<uint8_t> MadeSounds::Read(const std::string& name) const {
    const std::string project = m_made.Read(StemOf(name) + ".project");
    return assets::WrapResource(assets::Bytes().Raw(project.data(), project.size()));
}

}  // namespace discgen
