#include "tools/discgen/entities/Registry.h"

#include <set>
#include <sstream>

#include "tools/discgen/source/Sources.h"

namespace discgen {

namespace {

// What stands in `<zone ... name="NAME"`; a line lists one zone at most. Empty for other lines.
std::string ZoneOf(const std::string& line) {
    static constexpr std::string_view kName = " name=\"";
    const size_t name = line.find(kName, line.find("<zone "));
    if (name == std::string::npos) return {};
    const size_t begin = name + kName.size();
    return line.substr(begin, line.find('"', begin) - begin);
}

}  // namespace

void CheckRegistry(Sources& sources, const std::string& file, const std::map<std::string, Place>& zones) {
    std::istringstream stream(sources.Read(file));
    std::set<std::string> known;
    Place place{file, 0};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        const std::string zone = ZoneOf(line);
        if (zone.empty()) continue;
        known.insert(zone);
        if (!zones.contains(zone)) {
            sources.Try([&] { throw SourceError(place, "the disc has no zone \"" + zone + "\""); });
        }
    }
    for (const auto& [zone, begin] : zones) {
        if (known.contains(zone)) continue;
        sources.Try([&] { throw SourceError(begin, file + " doesn't list the zone \"" + zone + "\""); });
    }
}

}  // namespace discgen
