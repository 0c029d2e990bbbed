/*
 * Builds a stream as a run of chunks, each with its type, size and version in front. The
 * constructor writes the version chunk, so it always comes first, and every other method appends
 * one chunk in the order of the calls. WriteBundle takes that first chunk off again and wraps the
 * rest as a resource.
 */
#include "tools/assets/StreamWriter.h"

#include "game/QuorveFrameWork/Resources/CStreamHandler.h"
#include "platform/rw/core/RwStream.h"

namespace assets {

static void PutChunk(Bytes& out, uint32_t type, const Bytes& content) {
    // The size leaves out these 12 bytes of header.
    out.U32(type).U32(static_cast<uint32_t>(content.Size())).U32(kRwVersion).Append(content);
}

StreamWriter::StreamWriter() { Chunk(RWS::kChunkVersion, Bytes().U32(RWS::kStreamVersion)); }

StreamWriter& StreamWriter::Chunk(uint32_t type, const Bytes& content) {
    PutChunk(m_bytes, type, content);
    return *this;
}

StreamWriter& StreamWriter::Create(const PacketWriter& entity) {
    return Chunk(RWS::kChunkCreateEntity, entity.Write());
}

StreamWriter& StreamWriter::Update(const PacketWriter& entity) {
    return Chunk(RWS::kChunkUpdateEntity, entity.Write());
}

StreamWriter& StreamWriter::Delete(const RWSGUID& entity) {
    Bytes bytes;
    return Chunk(RWS::kChunkDeleteEntity, PutGUID(bytes, entity));
}

StreamWriter& StreamWriter::Embed(const RWSGUID& id, std::string_view name, std::string_view type,
                                  const std::vector<uint8_t>& data) {
    Bytes bytes;
    // The size is taken before the padding, so that a reader can tell the data from the filling
    // bytes; the chunk's own size includes both.
    PutGUID(bytes, id).U32(static_cast<uint32_t>(data.size())).Text(name).Text(type).Text("");
    return Chunk(RWS::kChunkEmbedAsset, bytes.Raw(data.data(), data.size()).Pad(4));
}

StreamWriter& StreamWriter::Load(const RWSGUID& id, std::string_view name, std::string_view type,
                                 std::string_view path) {
    Bytes bytes;
    return Chunk(RWS::kChunkLoadAsset, PutGUID(bytes, id).Text(name).Text(type).Text(path));
}

StreamWriter& StreamWriter::Unload(const RWSGUID& id) {
    Bytes bytes;
    return Chunk(RWS::kChunkUnloadAsset, PutGUID(bytes, id));
}

std::vector<uint8_t> StreamWriter::WriteBundle() const {
    // An empty writer holds just the version chunk, so its length is what has to be skipped.
    const size_t versionChunk = StreamWriter().Write().size();
    Bytes content;
    content.Raw(Write().data() + versionChunk, Write().size() - versionChunk);
    return WrapResource(content);
}

std::vector<uint8_t> WrapResource(const Bytes& content, uint32_t type) {
    Bytes bytes;
    // The two zero words count as content: 100 bytes give a chunk size of 108 and 120 bytes in
    // all.
    PutChunk(bytes, type, Bytes().U32(0).U32(0).Append(content));
    return bytes.Take();
}

}  // namespace assets
