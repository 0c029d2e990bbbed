/*
 * Turns triangles into one big-endian image whose records refer to each other by address. The
 * header, meshes and portals get their room first, as their places follow from their numbers
 * alone; then each mesh in turn appends its cells, its grid and the spans of cells that squares
 * and portals refer to. Everything grows one vector, which may move, so records are held as
 * offsets and become addresses only when baseAddress is added.
 */
#include "tools/assets/NavigationWriter.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "game/misc/ByteOrder.h"
#include "platform/rw/core/RwStream.h"

namespace assets {

namespace {

using NavMesh = NavigationWriter::Mesh;
using NavCell = NavigationWriter::Cell;

// Starts from a real corner and not from zero, so that the box stays tight when all cells lie to
// one side of the origin. No cells give an empty box at zero.
RwBBox GetNavBounds(const NavCell* cells, size_t count) {
    if (count == 0) return {};
    RwBBox box = {cells->corners[0], cells->corners[0]};
    for (size_t i = 0; i < count; ++i) {
        for (const NVec3& p : cells[i].corners) {
            box.sup = {std::max(box.sup.x, p.x), std::max(box.sup.y, p.y), std::max(box.sup.z, p.z)};
            box.inf = {std::min(box.inf.x, p.x), std::min(box.inf.y, p.y), std::min(box.inf.z, p.z)};
        }
    }
    return box;
}

// Records are known by their offsets, and filled in when they have got their room.
class NavImage {
public:
    explicit NavImage(const NavigationWriter& source) : m_source(source) {}
    std::vector<uint8_t> Write();

private:
    static constexpr size_t kHeaderSize = 156, kMeshSize = 212, kCellSize = 100, kPortalSize = 120, kSquareSize = 8;
    // Can't be mistaken for a cell: the number of cells must itself fit 16 bits, so the highest
    // index is 0xFFFE.
    static constexpr uint16_t kBorder = 0xFFFF;

    // Returns the offset of the new room, which is filled with zeros; fields that nobody writes,
    // such as the link of the last record in a list, rely on that.
    size_t Reserve(size_t size) {
        m_bytes.resize(m_bytes.size() + size);
        return m_bytes.size() - size;
    }
    // Takes a size_t so that a value too large is caught here before it is narrowed.
    void Put16(size_t at, size_t value) {
        if (value > UINT16_MAX) throw std::length_error("a navigation mesh has too many cells or portals");
        PutBE16(&m_bytes[at], static_cast<uint16_t>(value));
    }
    void Put32(size_t at, size_t value) { PutBE32(&m_bytes[at], static_cast<uint32_t>(value)); }
    void PutAddress(size_t at, size_t record) { Put32(at, m_source.baseAddress + record); }
    // A name that fills its room exactly has no zero after it; a shorter one ends in the zeros of
    // Reserve.
    void PutName(size_t at, const std::string& name, size_t room) {
        if (name.size() > room) throw std::length_error("the name \"" + name + "\" is too long for navigation data");
        std::copy(name.begin(), name.end(), &m_bytes[at]);
    }
    void PutVector(size_t at, const NVec3& v) {
        PutBEReal(&m_bytes[at], v.x);
        PutBEReal(&m_bytes[at + 4], v.y);
        PutBEReal(&m_bytes[at + 8], v.z);
    }
    // Rows are 16 bytes apart but hold 12, so the fourth word of each stays zero.
    void PutMatrix(size_t at, const RwMatrix& matrix) {
        for (const RwV3d& row : {matrix.right, matrix.up, matrix.at, matrix.pos}) {
            PutVector(at, row);
            at += 16;
        }
    }
    size_t PutSpans(size_t at, const std::vector<uint16_t>& cells);  // their address; returns their number

    static size_t MeshAt(size_t index) { return kHeaderSize + index * kMeshSize; }
    // Portals follow the last mesh, two to a pair: with 2 meshes, side 0 of pair 1 is at 156 + 2 *
    // 212 + 2 * 120 = 820.
    size_t PortalAt(size_t pair, size_t side) const {
        return MeshAt(m_source.meshes.size()) + (2 * pair + side) * kPortalSize;
    }
    void WriteMesh(size_t index);
    void WriteCells(size_t at, const std::vector<NavCell>& cells);
    void WriteGrid(size_t meshAt, const NavMesh& mesh, const RwBBox& bounds);
    void WritePortals(size_t meshIndex);

    const NavigationWriter& m_source;
    std::vector<uint8_t> m_bytes;
};

std::vector<uint8_t> NavImage::Write() {
    constexpr uint32_t kChunk = 0x1200, kChunkHeaderSize = 12;
    Reserve(PortalAt(m_source.portalPairs.size(), 0));
    PutName(20, m_source.name, 128);
    Put32(148, m_source.version);
    PutAddress(152, MeshAt(0));
    for (size_t index = 0; index < m_source.meshes.size(); ++index) WriteMesh(index);
    // The chunk's header is the stream's, and in its byte order.
    PutLE32(&m_bytes[0], kChunk);
    // Known only now that each mesh has appended its data. The size leaves out the chunk's own
    // header.
    PutLE32(&m_bytes[4], static_cast<uint32_t>(m_bytes.size() - kChunkHeaderSize));
    PutLE32(&m_bytes[8], kRwVersion);
    return std::move(m_bytes);
}

void NavImage::WriteMesh(size_t index) {
    const NavMesh& mesh = m_source.meshes[index];
    const size_t at = MeshAt(index);
    if (index + 1 < m_source.meshes.size()) PutAddress(at, MeshAt(index + 1));
    PutName(at + 4, mesh.name, 32);
    RwMatrix inverse;
    RwMatrixInvert(&inverse, &mesh.matrix);
    PutMatrix(at + 36, mesh.matrix);
    PutMatrix(at + 100, inverse);
    Put32(at + 164, mesh.flags);
    // Throws for more than 65535 cells, before WriteCells and WriteGrid use their indices as
    // 16-bit numbers.
    Put16(at + 168, mesh.cells.size());
    const RwBBox bounds = GetNavBounds(mesh.cells.data(), mesh.cells.size());
    PutVector(at + 176, bounds.sup);
    PutVector(at + 188, bounds.inf);
    const size_t cells = Reserve(mesh.cells.size() * kCellSize);
    PutAddress(at + 200, cells);
    WriteCells(cells, mesh.cells);
    if (mesh.squareSize > 0) WriteGrid(at, mesh, bounds);
    WritePortals(index);
}

void NavImage::WriteCells(size_t at, const std::vector<NavCell>& cells) {
    const auto edge = [](const NVec3& from, const NVec3& to) {
        return std::array{from.x, from.y, from.z, to.x, to.y, to.z};
    };
    // Maps each directed edge to its cell. Two neighbours wound the same way run along their
    // common edge in opposite directions: ABC has B to C and CBD has C to B, so a cell finds its
    // neighbour by looking up its own edge reversed. All edges must be in before the first lookup,
    // and corners match only when their coordinates are exactly equal.
    std::map<std::array<float, 6>, size_t> owners;
    for (size_t index = 0; index < cells.size(); ++index) {
        const auto& corners = cells[index].corners;
        for (size_t i = 0; i < 3; ++i) owners[edge(corners[i], corners[(i + 1) % 3])] = index;
    }
    for (const auto& [corners, flags, cost, closed] : cells) {
        const NVec3 centre = (corners[0] + corners[1] + corners[2]) / 3;
        for (size_t i = 0; i < 3; ++i) {
            NVec3 outwards = corners[i] - centre;
            outwards.Normalize();
            PutVector(at + 12 * i, corners[i]);
            // Moves the corner away from the centre by a fixed distance, whatever the size of the
            // triangle.
            PutVector(at + 36 + 12 * i, corners[i] + outwards * m_source.expansion);
            const auto neighbour = owners.find(edge(corners[(i + 1) % 3], corners[i]));
            // Closing an edge cuts the link from this side only; the neighbour keeps its own
            // unless its edge is closed too.
            Put16(at + 84 + 2 * i, closed[i] || neighbour == owners.end() ? kBorder : neighbour->second);
        }
        PutVector(at + 72, centre);
        Put16(at + 90, cost);
        Put32(at + 92, flags);
        at += kCellSize;
    }
}

void NavImage::WriteGrid(size_t meshAt, const NavMesh& mesh, const RwBBox& bounds) {
    const NVec3 size = NVec3(bounds.sup) - NVec3(bounds.inf);
    // Rounds up, so a length of 10 with squares of 4 gives 3. The number is stored in one byte,
    // hence the limit of 255, and a flat mesh still gets one square.
    const auto squaresIn = [&](float length) {
        return static_cast<uint8_t>(std::clamp(std::ceil(length / mesh.squareSize), 1.0f, 255.0f));
    };
    // Squares are stretched to fit the bounds exactly: 10 in 3 squares makes each about 3.33 wide,
    // so 5 falls in square 1. The far edge would give 3 and is brought back to 2.
    const auto indexOf = [](float along, float length, size_t count) {
        return length > 0 ? std::min(static_cast<size_t>(along / (length / static_cast<float>(count))), count - 1) : 0;
    };
    const size_t wide = m_bytes[meshAt + 172] = squaresIn(size.x), high = m_bytes[meshAt + 173] = squaresIn(size.z);

    std::vector<std::vector<uint16_t>> squares(wide * high);
    // A cell goes into each square that its bounding box touches, even where the triangle itself
    // misses it. Going through cells in order keeps each list rising, as PutSpans needs to join
    // them.
    for (size_t cell = 0; cell < mesh.cells.size(); ++cell) {
        const RwBBox box = GetNavBounds(&mesh.cells[cell], 1);
        const NVec3 low = NVec3(box.inf) - NVec3(bounds.inf), top = NVec3(box.sup) - NVec3(bounds.inf);
        for (size_t row = indexOf(low.z, size.z, high); row <= indexOf(top.z, size.z, high); ++row) {
            for (size_t column = indexOf(low.x, size.x, wide); column <= indexOf(top.x, size.x, wide); ++column) {
                squares[column + row * wide].push_back(static_cast<uint16_t>(cell));
            }
        }
    }
    // All squares get their room at once, because PutSpans appends and would otherwise land
    // between them.
    size_t at = Reserve(squares.size() * kSquareSize);
    PutAddress(meshAt + 204, at);
    for (const auto& cells : squares) {
        Put16(at, PutSpans(at + 4, cells));
        at += kSquareSize;
    }
}

void NavImage::WritePortals(size_t meshIndex) {
    // Where the address of the next portal goes: first the mesh's own field, then the link in the
    // portal written last.
    size_t link = MeshAt(meshIndex) + 208, count = 0;
    for (size_t pair = 0; pair < m_source.portalPairs.size(); ++pair) {
        for (size_t side = 0; side < 2; ++side) {
            const NavigationWriter::Portal& portal = m_source.portalPairs[pair][side];
            if (portal.mesh != meshIndex) continue;
            const size_t at = PortalAt(pair, side);
            PutAddress(link, at);
            PutAddress(at, MeshAt(meshIndex));
            // The other side may not be filled in yet, but its place is fixed already.
            PutAddress(at + 8, PortalAt(pair, 1 - side));
            PutName(at + 12, portal.name, 32);
            PutMatrix(at + 44, {.pos = portal.position});
            m_bytes[at + 108] = portal.cost;
            Put16(at + 110, portal.flags);
            Put32(at + 112, PutSpans(at + 116, portal.cells));
            link = at + 4;
            ++count;
        }
    }
    Put16(MeshAt(meshIndex) + 170, count);
}

// Writes runs of cells as a first number and one past the last: 3, 4, 5, 9 become 3 to 6 and 9 to
// 10, and 2 is returned. An empty list leaves the address zero.
size_t NavImage::PutSpans(size_t at, const std::vector<uint16_t>& cells) {
    if (!cells.empty()) PutAddress(at, m_bytes.size());
    size_t count = 0;
    for (size_t i = 0; i < cells.size(); ++i) {
        if (i == 0 || cells[i] != cells[i - 1] + 1) {
            Put16(Reserve(4), cells[i]);
            ++count;
        }
        // Moves the end of the newest span, which works only while that span is the last thing in
        // the image.
        Put16(m_bytes.size() - 2, cells[i] + 1u);
    }
    return count;
}

}  // namespace

std::vector<uint8_t> NavigationWriter::Write() const { return NavImage(*this).Write(); }

}  // namespace assets
