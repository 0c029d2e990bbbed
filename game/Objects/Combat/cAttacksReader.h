// Reads the designers' table of attacks. Cells end with a comma, lines with CR LF; nothing is quoted.
//
// The rows begin below the line that begins with "DATA_BEGIN"; those without a name are skipped. The columns:
//
//     name, colour, damage, random damage, its filter, ignites, knock-down chance,
//     and of an area: shape, target, seconds, radius, persistent
//
// An empty cell for the random damage or its filter repeats the row above. Any cell of the area makes an area attack.
#pragma once

#include <cstdint>

#include "game/Objects/Combat/CAttackClass.h"
#include "game/misc/cCsvReader.h"

namespace Characters {

class CAttacksTable;

class cAttacksReader : public cCsvReader {
public:
    explicit cAttacksReader(CAttacksTable* table) : mp_attacksTable(table) {}
    void OnTag(const char* text, uint32_t length, bool endOfLine);

private:
    enum ReadState { rsSearchingForStartToken, rsSkipLine, rsReading };

    void ReadCell(const char* text, uint32_t length);
    void ReadField(const char* cell);

    CAttackClass m_rawData;
    ReadState m_readState = rsSearchingForStartToken;
    uint32_t m_column = 0;
    CAttacksTable* mp_attacksTable;
};

void ParseCsv(cAttacksReader& reader, const char* text, uint32_t size);

}  // namespace Characters
