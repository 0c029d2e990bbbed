#include "tools/discgen/entities/Registry.h"

#include <regex>
#include <set>
#include <sstream>

#include "tools/discgen/source/Sources.h"

namespace discgen {

// Progress is kept for zones that end in two digits, and it is looked up by their level.
static void CheckLevel(const std::string& zone, const std::string& level, const Place& place) {
    static const std::regex kKeepsProgress(".*[0-9]{2}");
    const std::string wanted = zone.substr(0, zone.size() - 1);
    if (!std::regex_match(zone, kKeepsProgress) || level == wanted) return;
    throw SourceError(place, "\"" + zone + "\" ends in two digits, but its level isn't \"" + wanted + "\"");
}

void CheckRegistry(Sources& sources, const std::string& file, const std::map<std::string, Place>& zones) {
    static const std::regex kEntry("<(level|zone)\\b[^>]*\\bname=\"([^\"]*)\"");
    std::istringstream stream(sources.Read(file));
    std::set<std::string> known;
    std::string level;
    Place place{file, 0};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        for (std::sregex_iterator entry(line.begin(), line.end(), kEntry), end; entry != end; ++entry) {
            const std::string name = (*entry)[2];
            if ((*entry)[1] == "level") {
                level = name;
                continue;
            }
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
