// Whoever keeps only the hash of a name can't tell two names with one hash apart. Developers are told of such a pair.
#include "game/misc/StringHash.h"

#include <cstring>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "game/System/Core/Debug.h"

namespace UTILS {

namespace {

void CheckForCollision(eHashSpace space, const char* text, unsigned max, uint32_t hash) {
    static auto* const s_firstNames = new std::unordered_map<uint32_t, std::string>[hsCount];
    const std::string_view name(text, strnlen(text, max));
    const std::string& first = s_firstNames[space].try_emplace(hash, name).first->second;
    if (first == name) return;
    static auto& s_reported = *new std::unordered_set<std::string>;
    if (s_reported.emplace(name).second) {
        RWS_WARNING("\"" << std::string(name) << "\" and \"" << first << "\" have the same hash: rename one");
    }
}

[[maybe_unused]] const bool s_checksHashes = kDeveloper && (g_hashObserver = CheckForCollision);

}  // namespace

}  // namespace UTILS
