// The folder of readable sources, and the errors found in them.
//
// Names are relative to the folder, in the order of their bytes, so that every machine makes the same disc.
#pragma once

#include <cstdint>
#include <filesystem>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Sources {
public:
    explicit Sources(std::filesystem::path folder) : m_folder(std::move(folder)) {}

    // The files right inside; of a folder that doesn't exist: none. `extension` is "" for all or ".ent".
    std::vector<std::string> List(const std::string& folder, std::string_view extension) const;
    bool Has(const std::string& file) const;
    std::string Read(const std::string& file) const;  // throws when it can't
    std::vector<Statement> Parse(const std::string& file) const { return ParseStatements(Read(file), file); }

    // Work goes on behind an error, so that one run shows them all.
    template <class Work>
    void Try(const Work& work) {
        try {
            work();
        } catch (const SourceError& error) {
            Note(error.what());
        }
    }
    // Tries it with each statement of each of these files.
    template <class Work>
    void ForEach(const std::string& folder, std::string_view extension, const Work& work) {
        for (const std::string& file : List(folder, extension)) {
            Try([&] {
                for (const Statement& statement : Parse(file)) Try([&] { work(statement); });
            });
        }
    }
    const std::vector<std::string>& GetErrors() const { return m_errors; }

private:
    void Note(const std::string& error);

    std::filesystem::path m_folder;
    std::vector<std::string> m_errors;
};

std::vector<uint8_t> ToBytes(std::string_view text);
std::string StemOf(const std::string& file);  // "zones/EnForest11.ent" gives "EnForest11"
std::string FileNameOf(const std::string& file);

}  // namespace discgen
