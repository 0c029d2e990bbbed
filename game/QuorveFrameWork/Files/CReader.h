// Comma-separated text in memory, line by line. It begins before the first line; there are no quotes.
//
//     CSV::CReader csv(text, size);
//     while (csv.ReadLine() >= 0) csv.Get(1, volume);
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace CSV {

class CReader {
public:
    // The text must outlive the reader; it needs no terminator.
    CReader(const char* buffer, uint32_t size) : m_rest(buffer ? std::string_view(buffer, size) : std::string_view()) {}

    int ReadLine();  // the number of its columns, or -1 at the end

    // An empty or missing column gives "" and 0. Texts live until the next ReadLine.
    void Get(int column, const char*& out) const;
    void Get(int column, int& out) const;
    void Get(int column, float& out) const;

private:
    std::string_view m_rest;
    std::string m_line;  // with a zero behind each column
    std::vector<size_t> m_columns;
};

}  // namespace CSV
