/*
 * Turns a big-endian memory image into a linked world of meshes, cells, grid squares and portals,
 * and can later put that world back as it was loaded. The reader follows the chain of meshes and
 * reads each one's cells, grid and portals; portals are joined only when all are known. Its first
 * fault is kept and stops further fetching, and the unfinished world is dropped as a whole. A
 * finished world is copied once by Remember, on which Reset depends.
 */
#include "libs/VuxAI/NavMesh/AIWorldImage.h"

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "game/misc/ByteOrder.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"
#include "platform/rw/core/RwStream.h"

namespace AI {

namespace {

// Bytes in the image.
constexpr uint32_t kChunkHeaderSize = 12, kHeaderSize = 156, kMeshSize = 212, kCellSize = 100, kPortalSize = 120,
                   kSquareSize = 8, kSpanSize = 4;

// Callers hold just the AIHeader; this derived part owns the records and the copies for a reset.
struct LoadedWorld : AIHeader {
    template <class Record>
    Record* Make(size_t count) {
        if (count == 0) return nullptr;
        Record* records = new Record[count];
        // The lambda captures nothing, so it converts to a plain function pointer, yet it keeps
        // the Record type that delete[] needs.
        arrays.emplace_back(records, [](void* array) { delete[] static_cast<Record*>(array); });
        return records;
    }

    void Remember();
    void Reset();

    std::vector<std::unique_ptr<void, void (*)(void*)>> arrays;
    // As they were read.
    std::vector<std::pair<AINavMesh*, AINavMesh>> meshes;
    std::vector<std::pair<AIPortal*, AIPortal>> portals;
    std::vector<uint32_t> cellFlags;
};

// Must run after pairing, since the portal copies hold links and flags. The cell flags of all
// meshes go into one list in chain order, with no note of where a mesh begins.
void LoadedWorld::Remember() {
    for (AINavMesh* mesh = p_navMeshHead; mesh; mesh = mesh->p_nextMesh) {
        meshes.emplace_back(mesh, *mesh);
        for (AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
            portals.emplace_back(portal, *portal);
        }
        for (const AINavCell& cell : mesh->GetCells()) cellFlags.push_back(cell.flags);
    }
}

// Meshes and portals linked in since loading drop out as the stored pointers return, but aren't
// freed here. The reader refuses an image without a mesh, so front() exists.
void LoadedWorld::Reset() {
    p_navMeshHead = meshes.front().first;
    for (const auto& [portal, original] : portals) *portal = original;
    auto flags = cellFlags.begin();
    // Each mesh is restored before its cells are visited: GetCells then covers the same cells as
    // in Remember, and the iterator stays in step from mesh to mesh.
    for (const auto& [mesh, original] : meshes) {
        *mesh = original;
        for (AINavCell& cell : mesh->GetCells()) {
            cell.flags = *flags++;
            cell.RemoveAllBlockers();
        }
    }
}

// After the first fault nothing more is fetched, and so every loop ends.
class ImageReader {
public:
    explicit ImageReader(std::span<const uint8_t> bytes) : m_bytes(bytes) {}
    const char* Read(LoadedWorld& world);  // what is wrong, or null

private:
    // False once any check has failed, even if this one holds, so a later Check also answers for
    // those before it.
    bool Check(bool holds, const char* fault) {
        if (!holds && !m_fault) m_fault = fault;
        return !m_fault;
    }
    const uint8_t* Fetch(uint32_t address, uint64_t count, uint32_t size);
    const uint8_t* FetchLink(uint32_t address, uint32_t size);

    NVec3 ReadVector(const uint8_t* bytes);
    RwMatrix ReadMatrix(const uint8_t* bytes);
    void ReadMesh(AINavMesh& mesh, uint32_t address, const uint8_t* bytes);
    void ReadCells(AINavMesh& mesh, uint32_t address);
    void ReadGrid(AINavMesh& mesh, uint32_t address);
    void ReadPortals(AINavMesh& mesh, uint32_t meshAddress, uint32_t address);
    AICellSpan* ReadSpans(const AINavMesh& mesh, uint32_t address, uint32_t count);
    void PairPortals();

    struct StoredPortal {
        AIPortal* portal;
        uint32_t partner;
    };

    std::span<const uint8_t> m_bytes;
    LoadedWorld* m_world = nullptr;
    const char* m_fault = nullptr;
    uint32_t m_firstMesh = 0;
    uint64_t m_unclaimed = 0;  // shared arrays would make gigabytes out of kilobytes
    // Shared by the chains of meshes and portals, so two chains can't lead to the same record
    // either.
    std::set<uint32_t> m_linked;
    std::map<uint32_t, StoredPortal> m_portals;
};

// A name may fill its field: the record has room for the zero.
template <size_t kRoom>
void ReadName(char (&name)[kRoom], const uint8_t* bytes) {
    std::copy_n(bytes, kRoom - 1, name);
}

// Null for no records, and after a fault.
const uint8_t* ImageReader::Fetch(uint32_t address, uint64_t count, uint32_t size) {
    if (count == 0) return nullptr;
    // The first mesh lies at offset 144 of the bytes. If its address is 0x1000, then 0x1010 leads
    // to 160, while 0xFFC wraps round to 0xFFFFFFFC and fails the size check. In 64 bits neither
    // the sum nor the product overflows.
    const uint64_t offset = uint64_t{address - m_firstMesh} + kHeaderSize - kChunkHeaderSize, length = count * size;
    Check(address != 0 && offset % 4 == 0 && offset + length <= m_bytes.size(), "an address leads to no record");
    if (!Check(length <= m_unclaimed, "its records are larger than itself")) return nullptr;
    // Each fetch uses up its bytes: an image of 1144 bytes has 1000 behind the header to give,
    // however many records point at them.
    m_unclaimed -= length;
    return &m_bytes[offset];
}

// The next record of a chain; null at its end.
const uint8_t* ImageReader::FetchLink(uint32_t address, uint32_t size) {
    if (address == 0) return nullptr;
    Check(m_linked.insert(address).second, "a chain comes to a record twice");
    return Fetch(address, 1, size);
}

NVec3 ImageReader::ReadVector(const uint8_t* bytes) {
    const NVec3 vector(GetBEReal(bytes), GetBEReal(bytes + 4), GetBEReal(bytes + 8));
    Check(std::isfinite(vector.x) && std::isfinite(vector.y) && std::isfinite(vector.z), "a number isn't finite");
    return vector;
}

// Without its flags: they could promise what the numbers don't keep.
RwMatrix ImageReader::ReadMatrix(const uint8_t* bytes) {
    return {.right = ReadVector(bytes),
            .up = ReadVector(bytes + 16),
            .at = ReadVector(bytes + 32),
            .pos = ReadVector(bytes + 48)};
}

const char* ImageReader::Read(LoadedWorld& world) {
    // The header is read without Fetch, so its size is checked first. The offsets below count from
    // the chunk header, hence the 12 taken off.
    if (m_bytes.size() < kHeaderSize - kChunkHeaderSize) return "it ends within its header";
    m_world = &world;
    m_unclaimed = m_bytes.size() - (kHeaderSize - kChunkHeaderSize);
    ReadName(world.name, &m_bytes[20 - kChunkHeaderSize]);
    world.version = GetBE32(&m_bytes[148 - kChunkHeaderSize]);
    m_firstMesh = GetBE32(&m_bytes[152 - kChunkHeaderSize]);
    Check(m_firstMesh != 0, "it has no mesh");

    // Points at the place for the next mesh, so each is appended and the stored order is kept.
    AINavMesh** link = &world.p_navMeshHead;
    for (uint32_t address = m_firstMesh; const uint8_t* bytes = FetchLink(address, kMeshSize);
         address = GetBE32(bytes)) {
        *link = world.Make<AINavMesh>(1);
        ReadMesh(**link, address, bytes);
        link = &(*link)->p_nextMesh;
    }
    // Partners may lie in different meshes, so pairing waits for the whole chain.
    if (!m_fault) PairPortals();
    return m_fault;
}

// The order matters: the cell count must be set before the cells are read, and before the grid and
// portals, whose spans are checked against it. A grid address of zero is valid and means that
// there is none.
void ImageReader::ReadMesh(AINavMesh& mesh, uint32_t address, const uint8_t* bytes) {
    ReadName(mesh.name, bytes + 4);
    mesh.mat = ReadMatrix(bytes + 36);
    mesh.invMat = ReadMatrix(bytes + 100);
    mesh.flags = GetBE32(bytes + 164);
    mesh.navCellCount = GetBE16(bytes + 168);
    mesh.gridCellsWide = bytes[172];
    mesh.gridCellsHigh = bytes[173];
    mesh.bbox = {ReadVector(bytes + 176), ReadVector(bytes + 188)};
    ReadCells(mesh, GetBE32(bytes + 200));
    if (const uint32_t grid = GetBE32(bytes + 204)) ReadGrid(mesh, grid);
    ReadPortals(mesh, address, GetBE32(bytes + 208));
}

void ImageReader::ReadCells(AINavMesh& mesh, uint32_t address) {
    const uint8_t* bytes = Fetch(address, mesh.navCellCount, kCellSize);
    if (!bytes) return;
    mesh.p_navCells = m_world->Make<AINavCell>(mesh.navCellCount);
    for (AINavCell& cell : mesh.GetCells()) {
        for (int i = 0; i < 3; ++i) {
            cell.vertices[i] = ReadVector(bytes + 12 * i);
            cell.expandedVerts[i] = ReadVector(bytes + 36 + 12 * i);
            cell.links[i] = GetBE16(bytes + 84 + 2 * i);
            // Neighbours are indices within the mesh: of 10 cells, 9 passes and 10 is a fault,
            // unless it equals kBorder.
            Check(cell.links[i] == AINavCell::kBorder || cell.links[i] < mesh.navCellCount, "a neighbour is no cell");
        }
        cell.center = ReadVector(bytes + 72);
        cell.cost = GetBE16(bytes + 90);
        cell.flags = GetBE32(bytes + 92);
        bytes += kCellSize;
    }
}

void ImageReader::ReadGrid(AINavMesh& mesh, uint32_t address) {
    const size_t count = size_t{mesh.gridCellsWide} * mesh.gridCellsHigh;
    const uint8_t* bytes = Fetch(address, count, kSquareSize);
    // Without columns or rows there is nothing to fetch, and the mesh is left as if it had no
    // grid.
    if (!bytes) return;
    mesh.p_gridCells = m_world->Make<AIGridCell>(count);
    for (AIGridCell& square : mesh.GetGrid()) {
        square.numSpans = GetBE16(bytes);
        square.p_spans = ReadSpans(mesh, GetBE32(bytes + 4), square.numSpans);
        bytes += kSquareSize;
    }
}

// They are counted here: the chain holds, whatever number the mesh has stored.
void ImageReader::ReadPortals(AINavMesh& mesh, uint32_t meshAddress, uint32_t address) {
    AIPortal** link = &mesh.p_firstPortal;
    for (; const uint8_t* bytes = FetchLink(address, kPortalSize); address = GetBE32(bytes + 4)) {
        Check(GetBE32(bytes) == meshAddress, "a portal belongs to another mesh");
        Check(++mesh.portalCount != 0, "a mesh has too many portals");
        AIPortal* portal = *link = m_world->Make<AIPortal>(1);
        portal->p_parent = &mesh;
        ReadName(portal->name, bytes + 12);
        portal->mat = ReadMatrix(bytes + 44);
        portal->cost = bytes[108];
        portal->flags = GetBE16(bytes + 110);
        portal->numSpans = GetBE32(bytes + 112);
        portal->p_spans = ReadSpans(mesh, GetBE32(bytes + 116), portal->numSpans);
        m_portals[address] = {portal, GetBE32(bytes + 8)};
        link = &portal->p_nextPortal;
    }
}

AICellSpan* ImageReader::ReadSpans(const AINavMesh& mesh, uint32_t address, uint32_t count) {
    const uint8_t* bytes = Fetch(address, count, kSpanSize);
    if (!bytes) return nullptr;
    AICellSpan* spans = m_world->Make<AICellSpan>(count);
    for (AICellSpan& span : std::span(spans, count)) {
        span = {GetBE16(bytes), GetBE16(bytes + 2)};
        // The end is exclusive: in a mesh of 10 cells, 7 to 10 passes and 7 to 11 doesn't. Empty
        // spans pass. GatherCells and FindFreeCell use the spans without checking them again.
        Check(span.begin <= span.end && span.end <= mesh.navCellCount, "a span leaves its mesh's cells");
        bytes += kSpanSize;
    }
    return spans;
}

// Both sides must name each other. If A names B, B names C and C names B, then B and C are joined
// and A is disabled. Each turn sets only the portal's own side.
void ImageReader::PairPortals() {
    for (const auto& [address, stored] : m_portals) {
        const auto partner = m_portals.find(stored.partner);
        if (partner != m_portals.end() && partner->first != address && partner->second.partner == address) {
            stored.portal->p_otherPortal = partner->second.portal;
        } else {
            RWS_WARNING("The portal \"" << stored.portal->name << "\" has no partner and is disabled");
            stored.portal->flags &= ~AIPortal::kEnabled;
        }
    }
}

}  // namespace

AIHeader* ReadAIWorld(std::span<const uint8_t> bytes) {
    auto world = std::make_unique<LoadedWorld>();
    // On a fault the unique_ptr frees whatever had been read by then.
    if (const char* fault = ImageReader(bytes).Read(*world)) {
        RWS_WARNING("The navigation data is damaged: " << fault);
        return nullptr;
    }
    world->Remember();
    return world.release();
}

AIHeader* AIWorldStreamRead(RwStream* stream) {
    RWS_ASSERT(stream, "Failed PRE-condition: pStream");
    if (!stream) return nullptr;
    // Takes everything from the current position on, so the stream must already stand behind the
    // chunk header. A short read shrinks the buffer, and the checks in ReadAIWorld then judge what
    // came.
    std::vector<uint8_t> bytes(RwStreamGetLength(stream) - RwStreamGetPosition(stream));
    if (!bytes.empty()) bytes.resize(RwStreamRead(stream, bytes.data(), static_cast<RwUInt32>(bytes.size())));
    return ReadAIWorld(bytes);
}

void ResetAIWorld(AIHeader* world) { static_cast<LoadedWorld*>(world)->Reset(); }

// Deleted as a LoadedWorld, so that its arrays go with it. Null does nothing.
void DestroyAIWorld(AIHeader* world) { delete static_cast<LoadedWorld*>(world); }

}  // namespace AI
