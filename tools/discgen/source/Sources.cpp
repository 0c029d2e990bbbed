/*
 * Lists and reads the files below one folder, and collects the errors that Try catches, for the
 * program to print at the end.
 */
#include "tools/discgen/source/Sources.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace discgen {

std::vector<std::string> Sources::List(const std::string& folder, std::string_view extension) const {
    std::vector<std::string> files;
    std::error_code missing;
    // With an error code, a folder that can't be opened gives an empty loop instead of an
    // exception.
    for (const auto& entry : std::filesystem::directory_iterator(m_folder / folder, missing)) {
        const std::string name = entry.path().filename().string();
        if (entry.is_regular_file() && name.ends_with(extension)) files.push_back(folder + "/" + name);
    }
    // The file system promises no order, and what is built from these files follows the order of
    // this list.
    std::ranges::sort(files);
    return files;
}

bool Sources::Has(const std::string& file) const { return std::filesystem::is_regular_file(m_folder / file); }

std::string Sources::Read(const std::string& file) const {
    std::ifstream stream(m_folder / file, std::ios::binary);
    // Thrown as a SourceError, so that Try notes it like any mistake in a source.
    if (!stream) throw SourceError({file, 1}, "can't be read");
    return std::string(std::istreambuf_iterator<char>(stream), {});
}

// What many use is reported once.
void Sources::Note(const std::string& error) {
    // Compares the whole text, so the same mistake in two places is still reported for both.
    if (std::ranges::find(m_errors, error) == m_errors.end()) m_errors.push_back(error);
}

std::vector<uint8_t> ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

std::string FileNameOf(const std::string& file) { return std::filesystem::path(file).filename().string(); }
std::string StemOf(const std::string& file) { return std::filesystem::path(file).stem().string(); }

}  // namespace discgen
