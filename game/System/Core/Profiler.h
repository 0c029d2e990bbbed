// Marks the parts of a frame that are worth measuring, for whoever builds a profiler in. Costs nothing.
#pragma once

namespace Profiler {

struct ProfileEntry {
    constexpr explicit ProfileEntry(const char* name, bool = true) : name(name) {}
    const char* name;
};

struct ScopedProfileEntry {
    explicit ScopedProfileEntry(const ProfileEntry&) {}
    ~ScopedProfileEntry() {}
};

}  // namespace Profiler
