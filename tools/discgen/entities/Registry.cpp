/*
 * Compares the listed zones with the streams in both directions: the walk through the file finds
 * zones without a stream or under the wrong level, and the loop after it finds streams that aren't
 * listed. The file is searched line by line rather than parsed as XML, so a tag and its name must
 * share a line.
 */
#include "tools/discgen/entities/Registry.h"

#include <set>
#include <sstream>

#include "tools/discgen/source/Sources.h"

namespace discgen {

namespace {

// Progress is kept for zones that end in two digits, and it is looked up by their level.
void CheckLevel(const std::string& zone, const std::string& level, const Place& place) {
    // When nothing but digits is there, npos + 1 is 0 and all of them count. "forest12" has two
    // and wants the level "forest1"; an empty name has none and passes.
    const size_t digits = zone.size() - (zone.find_last_not_of("0123456789") + 1);
    const std::string wanted = zone.substr(0, zone.size() - 1);
    if (digits < 2 || level == wanted) return;
    throw SourceError(place, "\"" + zone + "\" ends in two digits, but its level isn't \"" + wanted + "\"");
}

// What stands in name="NAME" behind the place.
std::string NameBehind(const std::string& line, size_t place) {
    static constexpr std::string_view kName = " name=\"";
    const size_t name = line.find(kName, place);
    if (name == std::string::npos) return {};
    const size_t begin = name + kName.size();
    return line.substr(begin, line.find('"', begin) - begin);
}

}  // namespace

void CheckRegistry(Sources& sources, const std::string& file, const std::map<std::string, Place>& zones) {
    std::istringstream stream(sources.Read(file));
    std::set<std::string> known;
    std::string level;
    Place place{file, 0};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        for (size_t tag = line.find('<'); tag != std::string::npos; tag = line.find('<', tag + 1)) {
            const std::string name = NameBehind(line, tag);
            // A level holds for the zones that follow, until the next level tag.
            if (line.compare(tag, 7, "<level ") == 0) level = name;
            if (line.compare(tag, 6, "<zone ") != 0) continue;
            known.insert(name);
            sources.Try([&] { CheckLevel(name, level, place); });
            if (zones.contains(name)) continue;
            sources.Try([&] { throw SourceError(place, "the disc has no zone \"" + name + "\""); });
        }
    }
    for (const auto& [zone, begin] : zones) {
        if (known.contains(zone)) continue;
        sources.Try([&] { throw SourceError(begin, file + " doesn't list the zone \"" + zone + "\""); });
    }
}

}  // namespace discgen
