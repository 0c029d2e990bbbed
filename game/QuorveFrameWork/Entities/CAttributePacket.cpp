/*
 * Checks the raw bytes of an entity's attributes once, splits them into sections by class and then
 * reads commands in place. Create keeps the bytes and has ReadSection measure every command, so
 * that CAttributeCommandIterator can later step through them without checks of its own. The
 * getters of a command still compare its data with the type they are asked for.
 */
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

#include <cstring>

#include "game/QuorveFrameWork/Files/CChunkReader.h"
#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/math/RwMatrix.h"

namespace RWS {

const void* CAttributeCommand::GetData(uint32_t size) const {
    // More data than needed is fine. With too little, the number getters return 0 and the pointer
    // getters null, which an attribute table takes as a reason to leave the member alone.
    const bool enough = GetDataSize() >= size;
    RWS_ASSERT(enough,
               "Attribute command " << m_id << " has " << GetDataSize() << " bytes of data instead of " << size);
    return enough ? Data() : nullptr;
}

RwUInt32 CAttributeCommand::GetAs_RwUInt32() const {
    const void* data = GetData(4);
    return data ? *static_cast<const RwUInt32*>(data) : 0;
}

RwReal CAttributeCommand::GetAs_RwReal() const {
    const void* data = GetData(4);
    return data ? *static_cast<const RwReal*>(data) : 0;
}

const RwRGBA* CAttributeCommand::GetAs_RwRGBA() const { return static_cast<const RwRGBA*>(GetData(sizeof(RwRGBA))); }
const RwV3d* CAttributeCommand::GetAs_RwV3d() const { return static_cast<const RwV3d*>(GetData(sizeof(RwV3d))); }
const RwMatrix* CAttributeCommand::GetAs_RwMatrix() const {
    return static_cast<const RwMatrix*>(GetData(sizeof(RwMatrix)));
}
const RWSGUID* CAttributeCommand::GetAs_RWSGUID() const {
    return static_cast<const RWSGUID*>(GetData(sizeof(RWSGUID)));
}

const char* CAttributeCommand::GetAs_char_ptr() const {
    // The search stays within the command's data, so a text without an end can't run on into the
    // next command.
    const bool terminated = std::memchr(Data(), 0, GetDataSize());
    RWS_ASSERT(terminated, "Attribute command " << m_id << " holds no text");
    return terminated ? reinterpret_cast<const char*>(Data()) : "";
}

const char* CAttributeCommand::GetAs_String() const {
    const char* text = GetAs_char_ptr();
    return *text ? text : nullptr;
}

char* CAttributeCommand::GetAs_NewString() const { return Utils::CopyString(GetAs_char_ptr()); }

CAttributePacket::CAttributePacket(const char* className, const RWSGUID& instanceId)
    : m_instanceId(instanceId), m_className(SHUtils::CacheString(className)) {}

// False when a command doesn't fit.
static bool ReadSection(CChunkReader::Bytes bytes, CAttributePacket::Section& section) {
    CChunkReader reader(bytes);
    section.classId = SHUtils::CacheString(reader.Text());
    const CChunkReader::Bytes commands = reader.GetLeft();
    while (reader.IsGood() && !reader.IsAtEnd()) {
        const uint32_t size = reader.U32();
        // The size counts its own four bytes: of 12, U32 has read 4 and 8 are left to take.
        // Without the lower limit, a size of 0 would wrap around in the subtraction below.
        if (size < 8 || size % 4) return false;
        reader.Take(size - 4);
    }
    section.begin = reinterpret_cast<const CAttributeCommand*>(commands.data());
    section.end = reinterpret_cast<const CAttributeCommand*>(commands.data() + commands.size());
    return reader.IsGood();
}

std::optional<CAttributePacket> CAttributePacket::Create(std::vector<uint8_t> bytes, const char* streamName) {
    CAttributePacket packet;
    // The bytes move to their final place before they are parsed, because the sections point into
    // them.
    const auto& kept = packet.m_bytes.emplace_back(new Bytes{std::move(bytes)});
    CChunkReader reader(kept->bytes);
    packet.m_instanceId = reader.GUID();
    packet.m_className = SHUtils::CacheString(reader.Text());
    bool good = reader.IsGood();
    while (good && !reader.IsAtEnd()) {
        const uint32_t size = reader.U32();
        // Unlike a command's size, a section's doesn't include itself. One bad section spoils the
        // whole packet.
        good = size % 4 == 0 && ReadSection(reader.Take(size), packet.m_sections.emplace_back()) && reader.IsGood();
    }
    if (good) return packet;
    RWS_WARNING("\"" << streamName << "\": the attributes of a \"" << packet.m_className << "\" are damaged");
    return std::nullopt;
}

void CAttributePacket::Append(const CAttributePacket& other, bool ofSpawner) {
    // A section already marked as a spawner's keeps its mark, whatever `ofSpawner` says.
    for (const Section& section : other.m_sections) m_sections.emplace_back(section).ofSpawner |= ofSpawner;
    // The copied sections still point into the other packet's bytes, so this packet must hold on
    // to them too.
    m_bytes.insert(m_bytes.end(), other.m_bytes.begin(), other.m_bytes.end());
}

CAttributeCommandIterator::CAttributeCommandIterator(const CAttributePacket& packet, ClassId classId)
    : m_section(packet.GetSections().data()),
      m_sectionsEnd(m_section + packet.GetSections().size()),
      m_classId(classId) {
    EnterSection();
}

// Goes on to the next section of the class that has commands.
void CAttributeCommandIterator::EnterSection() {
    // A class can have several sections, its own and appended ones. Empty ones are passed over,
    // since their `begin` is already the end and no command lies there.
    while (m_section != m_sectionsEnd && (m_section->classId != m_classId || m_section->begin == m_section->end)) {
        ++m_section;
    }
    m_command = m_section != m_sectionsEnd ? m_section->begin : nullptr;
}

}  // namespace RWS
