#include "tools/discgen/entities/Registry.h"

#include <regex>
#include <set>
#include <sstream>

#include "tools/discgen/source/Sources.h"

namespace discgen {

void CheckRegistry(Sources& sources, const std::string& file, const std::map<std::string, Place>& zones) {
    static const std::regex kZone("<zone\\b[^>]*\\bname=\"([^\"]*)\"");
    std::istringstream stream(sources.Read(file));
    std::set<std::string> known;
    Place place{file, 0};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        std::smatch zone;
        if (!std::regex_search(line, zone, kZone)) continue;
        known.insert(zone[1]);
        if (!zones.contains(zone[1])) {
            sources.Try([&] { throw SourceError(place, "the disc has no zone \"" + zone[1].str() + "\""); });
        }
    }
    for (const auto& [zone, begin] : zones) {
        if (known.contains(zone)) continue;
        sources.Try([&] { throw SourceError(begin, file + " doesn't list the zone \"" + zone + "\""); });
    }
}

}  // namespace discgen
