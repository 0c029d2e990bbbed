/*
 * Copies one line at a time out of the text and writes zeros over its commas, so that a column is
 * just an offset into the copy. The number forms of Get parse what the text form finds.
 */
#include "game/QuorveFrameWork/Files/CReader.h"

#include <algorithm>
#include <cstdlib>

#include "game/System/toolkits/math/MathUtils.h"

namespace CSV {

int CReader::ReadLine() {
    m_columns.clear();
    m_line.clear();
    // Only used-up text gives -1; a blank line has one empty column and gives 1.
    if (m_rest.empty()) return -1;
    const size_t end = std::min(m_rest.find('\n'), m_rest.size());
    m_line = m_rest.substr(0, end);
    // The last line may lack its "\n"; the limit keeps the cut inside the text.
    m_rest.remove_prefix(std::min(end + 1, m_rest.size()));
    std::erase(m_line, '\r');

    m_columns.push_back(0);
    for (size_t i = 0; i < m_line.size(); ++i) {
        if (m_line[i] != ',') continue;
        m_line[i] = 0;
        m_columns.push_back(i + 1);
    }
    return static_cast<int>(m_columns.size());
}

void CReader::Get(int column, const char*& out) const {
    const bool there = column >= 0 && static_cast<size_t>(column) < m_columns.size();
    out = there ? m_line.c_str() + m_columns[static_cast<size_t>(column)] : "";
}

void CReader::Get(int column, int& out) const {
    const char* text;
    Get(column, text);
    // "12abc" gives 12, and 3000000000 becomes 2147483647.
    out = static_cast<int>(std::clamp<long long>(std::strtoll(text, nullptr, 10), INT32_MIN, INT32_MAX));
}

void CReader::Get(int column, float& out) const {
    const char* text;
    Get(column, text);
    out = std::strtof(text, nullptr);
}

}  // namespace CSV
