/*
 * Prints errors behind the folder they belong to, and writes named files, stopping at the first
 * that fails.
 */
#include "tools/discgen/source/Output.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace discgen {

bool ReportErrors(const char* sourceFolder, const std::vector<std::string>& errors) {
    for (const std::string& error : errors) std::fprintf(stderr, "%s/%s\n", sourceFolder, error.c_str());
    return !errors.empty();
}

bool WriteFiles(const char* folder, const std::map<std::string, std::vector<uint8_t>>& files) {
    for (const auto& [name, bytes] : files) {
        const std::filesystem::path path = std::filesystem::path(folder) / name;
        // Names can hold folders of their own, as "Stage/plate.wav" does.
        std::filesystem::create_directories(path.parent_path());
        std::ofstream file(path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        // Flushing brings out what is still buffered, and a stream that failed to open or write
        // fails here too, so one check covers all three.
        if (!file.flush()) {
            std::fprintf(stderr, "%s can't be written\n", path.c_str());
            return false;
        }
    }
    return true;
}

}  // namespace discgen
