// The sounds, which a program of their own has made before (sounds/SoundLibrary.h): that takes longer than all the rest
// of the disc, and they seldom change.
#pragma once

#include <map>
#include <set>

#include "tools/discgen/source/Sources.h"

namespace discgen {

class MadeSounds {
public:
    explicit MadeSounds(const std::filesystem::path& folder = {});  // without an index there are none

    // For "group/name": the resource that a stream must hold so that it can be played. Empty: the game finds it itself.
    std::string FindResource(const std::string& sound, const Place& user) const;
    bool HasResource(const std::string& name) const { return m_resources.contains(name); }  // "Hero.snd"
    const std::set<std::string>& GetFiles() const { return m_files; }  // the streamed groups, called alike
    std::vector<uint8_t> Read(const std::string& name) const;          // either

private:
    Sources m_made;
    std::set<std::string> m_resources, m_files, m_sounds;
};

}  // namespace discgen
