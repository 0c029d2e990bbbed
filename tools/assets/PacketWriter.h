// Writes the packet that creates and configures one entity.
//
//     PacketWriter door("CDoor", NameGUID("Air.LeftDoor"));
//     door.Place(matrix).Attach(model);
//     door.Section("CDoor").Text(0, "OpenLeftDoor").Real(2, 1.5f);
//
// Commands go to the section named last; a section that is named again goes on where it ended.
#pragma once

#include <string>

#include "game/QuorveFrameWork/RWSGUID.h"
#include "platform/rw/math/RwMatrix.h"
#include "tools/assets/Bytes.h"

namespace assets {

// The same identifier for the same name, on every machine.
RWSGUID NameGUID(std::string_view name);

class PacketWriter {
public:
    PacketWriter(std::string_view className, const RWSGUID& instanceId);

    PacketWriter& Section(std::string_view className);
    PacketWriter& U32(uint32_t command, uint32_t value);
    PacketWriter& I32(uint32_t command, int32_t value) { return U32(command, static_cast<uint32_t>(value)); }
    PacketWriter& Flag(uint32_t command, bool value) { return U32(command, value); }
    PacketWriter& Real(uint32_t command, float value);
    PacketWriter& Text(uint32_t command, std::string_view text);
    PacketWriter& Colour(uint32_t command, RwRGBA colour);
    PacketWriter& Vector(uint32_t command, const RwV3d& vector);
    PacketWriter& GUID(uint32_t command, const RWSGUID& id);
    PacketWriter& Raw(uint32_t command, const Bytes& data);

    // The system's commands; the current section stays.
    PacketWriter& Attach(const RWSGUID& resource);
    PacketWriter& Place(const RwMatrix& matrix);
    PacketWriter& Show(bool visible);

    Bytes Write() const;

private:
    struct NamedSection {
        std::string className;
        Bytes commands;
    };
    Bytes& Find(std::string_view className);
    static void Put(Bytes& section, uint32_t command, const Bytes& data);

    std::string m_className;
    RWSGUID m_instanceId;
    std::vector<NamedSection> m_sections;
    std::string m_current;
};

Bytes& PutGUID(Bytes& bytes, const RWSGUID& id);

}  // namespace assets
