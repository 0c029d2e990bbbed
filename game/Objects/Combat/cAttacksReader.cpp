#include "game/Objects/Combat/cAttacksReader.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "game/Objects/Combat/CAttacksTable.h"

namespace Characters {

namespace {

enum AttackColumn {
    kNameColumn,
    kTypeColumn,
    kDamageColumn,
    kRandomDamageColumn,
    kFilterColumn,
    kIgniteColumn,
    kKnockDownColumn,
    kShapeColumn,
    kTargetColumn,
    kLifeTimeColumn,
    kRadiusColumn,
    kPersistentColumn,
};

// The names stand in the order of the enumeration; any other text is the value behind the last.
template <class Enum>
Enum ReadNamed(std::string_view cell, std::initializer_list<std::string_view> names) {
    return static_cast<Enum>(std::ranges::find(names, cell) - names.begin());
}

}  // namespace

void ParseCsv(cAttacksReader& reader, const char* text, uint32_t size) {
    uint32_t start = 0;
    for (uint32_t at = 0; at < size; ++at) {
        const bool endOfLine = text[at] == '\r';
        if (!endOfLine && text[at] != ',') continue;
        reader.OnTag(text + start, at - start, endOfLine);
        if (endOfLine) ++at;  // the line feed
        start = at + 1;
    }
    if (start <= size) reader.OnTag(text + start, size - start, true);
}

void cAttacksReader::OnTag(const char* text, uint32_t length, bool endOfLine) {
    if (m_readState == rsSkipLine && m_column == 0) m_readState = rsReading;
    if (m_readState == rsReading) {
        ReadCell(text, length);
    } else if (m_column == 0 && std::string_view(text, length).starts_with("DATA_BEGIN")) {
        m_readState = rsSkipLine;
    }
    m_column = endOfLine ? 0 : m_column + 1;
    if (!endOfLine || !m_rawData.GetClassName()) return;
    m_rawData.NormalizeSetup();
    mp_attacksTable->AddAttackClass(m_rawData);
    m_rawData.Clear();
}

void cAttacksReader::ReadCell(const char* text, uint32_t length) {
    char cell[256] = "";
    RWS_ASSERT(length < sizeof cell, "Buffer too small");
    std::string_view(text, length).copy(cell, sizeof cell - 1);
    if (*cell) {
        ReadField(cell);
    } else if (m_column == kNameColumn) {
        m_readState = rsSkipLine;
    }
}

void cAttacksReader::ReadField(const char* cell) {
    using namespace Weapons;
    switch (m_column) {
        case kNameColumn:
            return m_rawData.SetClassName(cell);
        case kTypeColumn:
            m_rawData.SetDamageType(ReadNamed<EDamageType>(cell, {"Brown", "Red", "Blue", "Green"}));
            RWS_ASSERT(m_rawData.GetDamageType() != dtInvalid, "Invalid damage type name");
            return;
        case kDamageColumn:
            return m_rawData.SetDamage(ReadFloat(cell));
        case kRandomDamageColumn:
            return m_rawData.SetRandomDamage(ReadFloat(cell));
        case kFilterColumn:
            return m_rawData.SetRandomDamageFilter(ReadNamed<EDamageFilter>(cell, {"Durnholt", "Enemies"}));
        case kIgniteColumn:
            return m_rawData.SetCanIgnite(ReadBool(cell));
        case kKnockDownColumn:
            return m_rawData.SetKnockDownChance(ReadFloat(cell));
        case kShapeColumn: {
            const auto shape =
                ReadNamed<eDamageZoneType>(cell, {"StaticSphere", "DynamicSphere", "Torus", "MovingCyl"});
            if (shape <= RangeDamage_MovingCyl) m_rawData.GetRangeDamage()->m_ZoneType = shape;
            return;
        }
        case kTargetColumn:
            m_rawData.GetRangeDamage()->m_Target = ReadNamed<eDamageZoneTarget>(cell, {"tgtPlayer", "tgtEnemy"});
            return;
        case kLifeTimeColumn:
            m_rawData.GetRangeDamage()->m_LifeTime = ReadFloat(cell);
            return;
        case kRadiusColumn:
            m_rawData.GetRangeDamage()->m_fRadius = ReadFloat(cell);
            return;
        case kPersistentColumn:
            m_rawData.GetRangeDamage()->m_Persistent = ReadBool(cell);
            return;
    }
}

}  // namespace Characters
