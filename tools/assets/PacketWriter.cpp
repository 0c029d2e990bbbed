/*
 * Builds a packet of commands grouped by class name. Commands go to the section chosen last, at
 * first that of the packet's own class, while Attach, Place and Show go to the system section and
 * leave the choice as it is. A section comes into being with its first command, so choosing one
 * and adding nothing writes nothing. Write puts the id and class name before the sections.
 */
#include "tools/assets/PacketWriter.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"

namespace assets {

using RWS::CSystemCommands;

static const char kSystem[] = "CSystemCommands";

// Makes the same id from the same name, by 32-bit FNV-1a. Each word hashes the name again from
// where the word before ended, with 0xFF mixed in between.
RWSGUID NameGUID(std::string_view name) {
    RWSGUID id;
    uint32_t hash = 2166136261u;
    for (uint32_t& word : id.words) {
        // The cast keeps characters above 127 from being sign-extended where char is signed, which
        // would change the id.
        for (const char c : name) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
        word = hash;
        hash = (hash ^ 0xFF) * 16777619u;
    }
    return id;
}

Bytes& PutGUID(Bytes& bytes, const RWSGUID& id) {
    for (const uint32_t word : id.words) bytes.U32(word);
    return bytes;
}

PacketWriter::PacketWriter(std::string_view className, const RWSGUID& instanceId)
    : m_className(className), m_instanceId(instanceId), m_current(className) {}

PacketWriter& PacketWriter::Section(std::string_view className) {
    m_current = className;
    return *this;
}

Bytes& PacketWriter::Find(std::string_view className) {
    const auto found = std::ranges::find(m_sections, className, &NamedSection::className);
    return found != m_sections.end() ? found->commands
                                     : m_sections.emplace_back(NamedSection{std::string(className), {}}).commands;
}

void PacketWriter::Put(Bytes& section, uint32_t command, const Bytes& data) {
    // The size covers its own 8-byte header and the padding: 5 bytes of data give 16.
    const size_t size = (8 + data.Size() + 3) / 4 * 4;
    section.U32(static_cast<uint32_t>(size)).U32(command).Append(data).Pad(4);
}

PacketWriter& PacketWriter::Raw(uint32_t command, const Bytes& data) {
    Put(Find(m_current), command, data);
    return *this;
}

PacketWriter& PacketWriter::U32(uint32_t command, uint32_t value) { return Raw(command, Bytes().U32(value)); }
PacketWriter& PacketWriter::Real(uint32_t command, float value) { return Raw(command, Bytes().Real(value)); }
PacketWriter& PacketWriter::Text(uint32_t command, std::string_view text) { return Raw(command, Bytes().Text(text)); }

PacketWriter& PacketWriter::Colour(uint32_t command, RwRGBA colour) {
    return Raw(command, Bytes().U8(colour.red).U8(colour.green).U8(colour.blue).U8(colour.alpha));
}

PacketWriter& PacketWriter::Vector(uint32_t command, const RwV3d& vector) {
    return Raw(command, Bytes().Real(vector.x).Real(vector.y).Real(vector.z));
}

PacketWriter& PacketWriter::GUID(uint32_t command, const RWSGUID& id) {
    Bytes bytes;
    return Raw(command, PutGUID(bytes, id));
}

PacketWriter& PacketWriter::Attach(const RWSGUID& resource) {
    Bytes bytes;
    Put(Find(kSystem), CSystemCommands::AttachResource, PutGUID(bytes, resource));
    return *this;
}

PacketWriter& PacketWriter::Place(const RwMatrix& matrix) {
    Bytes bytes;
    const auto row = [&](const RwV3d& v, uint32_t word) { bytes.Real(v.x).Real(v.y).Real(v.z).U32(word); };
    // The matrix's flags travel in the fourth word of the first row.
    row(matrix.right, matrix.flags);
    row(matrix.up, 0);
    row(matrix.at, 0);
    row(matrix.pos, 0);
    Put(Find(kSystem), CSystemCommands::LoadMatrix, bytes);
    return *this;
}

PacketWriter& PacketWriter::Show(bool visible) {
    // The command's value means hidden, so visible is sent as 0.
    Put(Find(kSystem), CSystemCommands::Visibility, Bytes().U32(!visible));
    return *this;
}

Bytes PacketWriter::Write() const {
    Bytes bytes;
    PutGUID(bytes, m_instanceId).Text(m_className);
    for (const NamedSection& section : m_sections) {
        const Bytes name = Bytes().Text(section.className);
        // The length leaves itself out: the system section's name takes 16 bytes and one Show 12,
        // which gives 28.
        bytes.U32(static_cast<uint32_t>(name.Size() + section.commands.Size())).Append(name).Append(section.commands);
    }
    return bytes;
}

}  // namespace assets
