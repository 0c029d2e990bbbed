// Writes the streams that the game is made of: entities, and the resources that they attach.
//
//     StreamWriter level;
//     level.Embed(model, "Door.dff", "rwID_CLUMP", clump).Create(door);
//     archive.Add("Levels/Air", level.Write());
//
// Resources go before the entities that attach them only for the reader's sake: entities are made when all is read.
#pragma once

#include "tools/assets/PacketWriter.h"

namespace assets {

class StreamWriter {
public:
    StreamWriter();

    StreamWriter& Create(const PacketWriter& entity);
    StreamWriter& Update(const PacketWriter& entity);
    StreamWriter& Delete(const RWSGUID& entity);
    // The data begins with the resource's own header, when its type has one.
    StreamWriter& Embed(const RWSGUID& id, std::string_view name, std::string_view type,
                        const std::vector<uint8_t>& data);
    // The same from a file of the disc.
    StreamWriter& Load(const RWSGUID& id, std::string_view name, std::string_view type, std::string_view path);
    StreamWriter& Unload(const RWSGUID& id);
    StreamWriter& Chunk(uint32_t type, const Bytes& content);

    const std::vector<uint8_t>& Write() const { return m_bytes.Data(); }
    std::vector<uint8_t> WriteBundle() const;  // what was embedded, as one resource of the type "rwID_RWS"

private:
    Bytes m_bytes;
};

// The 20 bytes that the game's own formats begin with, and what follows.
inline constexpr uint32_t kResourceChunk = 0x5320;
std::vector<uint8_t> WrapResource(const Bytes& content, uint32_t type = kResourceChunk);

}  // namespace assets
