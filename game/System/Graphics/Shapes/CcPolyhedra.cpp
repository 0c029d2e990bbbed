// Building and reading the body; CcPolyhedraClip.cpp cuts it.
#include "game/System/Graphics/Shapes/CcPolyhedra.h"

#include <algorithm>

#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "platform/rw/math/RwBBox.h"

CcPolyhedra::~CcPolyhedra() {
    // A pool takes freed slots first, so used is the most that lived at one time, even when cuts
    // have removed some since.
    sMostVertices = std::max(sMostVertices, m_body.vertices.used);
    sMostEdges = std::max(sMostEdges, m_body.edges.used);
    sMostFaces = std::max(sMostFaces, m_body.faces.used);
}

// Merging close positions is what lets faces share edges, as AddEdge compares vertices by address.
// The vertex found keeps its own place.
CcPolyhedra::Vertex* CcPolyhedra::AddVertex(const RwV3d& position) {
    constexpr float kSameSquaredDistance = 0.0001f;
    for (Vertex* vertex = m_body.vertices.active; vertex; vertex = vertex->m_next) {
        const RwV3d way = vertex->m_pos - position;
        if (RwV3dDotProduct(way, way) < kSameSquaredDistance) return vertex;
    }
    return AddVertexInternal(position);
}

CcPolyhedra::Vertex* CcPolyhedra::AddVertexInternal(const RwV3d& position) {
    Vertex* vertex = m_body.vertices.Add();
    RWS_ASSERT(vertex, "Maximum vertex count exceded");
    // Stays set after the call, so that a whole series of additions can be judged at its end.
    m_overflowed |= !vertex;
    if (vertex) vertex->m_pos = position;
    return vertex;
}

CcPolyhedra::Edge* CcPolyhedra::AddEdge(Vertex* start, Vertex* end) {
    // Passes on an AddVertex that had no room, so callers can nest the calls.
    if (!start || !end) return nullptr;
    Edge* edge = m_body.edges.active;
    while (edge && std::minmax(edge->m_start, edge->m_end) != std::minmax(start, end)) edge = edge->m_next;
    if (!edge) edge = m_body.edges.Add();
    RWS_ASSERT(edge, "Maximum edge count exceded");
    m_overflowed |= !edge;
    if (!edge) return nullptr;
    // An edge that was found is turned as well, and other faces may hold it too; their loops need
    // CleanEdges before they are read in order.
    edge->m_start = start;
    edge->m_end = end;
    return edge;
}

CcPolyhedra::Face* CcPolyhedra::AddFace() {
    Face* face = m_body.faces.Add();
    RWS_ASSERT(face, "Maximum face count exceded");
    m_overflowed |= !face;
    // Face::AddEdge and Insert reach the body's pools and its overflow flag through this.
    if (face) face->m_parent = this;
    return face;
}

CcPolyhedra::Edge* CcPolyhedra::Face::AddEdge(Vertex* start, Vertex* end) {
    Edge* edge = start != end ? m_parent->AddEdge(start, end) : nullptr;
    // An edge that the face already has is returned without a second entry. A null edge isn't in
    // the list and Insert refuses it, so the result is null. When the face is full the result is
    // null too, though the edge stays in the body.
    return std::count(m_edgelist, m_edgelist + m_edgecount, edge) || Insert(m_edgecount, edge) ? edge : nullptr;
}

// The index may run from 0 to m_edgecount, which appends.
bool CcPolyhedra::Face::Insert(int index, Edge* edge) {
    if (!edge) return false;
    const bool hasRoom = m_edgecount < kMaxFaceEdges;
    RWS_ASSERT(hasRoom, "Maximum edge count exceded");
    m_parent->m_overflowed |= !hasRoom;
    if (!hasRoom) return false;
    // Copies from the back because the ranges overlap: with 3 edges and index 1, entries 1 and 2
    // move to 2 and 3.
    std::copy_backward(m_edgelist + index, m_edgelist + m_edgecount, m_edgelist + m_edgecount + 1);
    m_edgelist[index] = edge;
    ++m_edgecount;
    return true;
}

void CcPolyhedra::Face::CleanEdges() {
    for (int i = 0; i < m_edgecount; ++i) {
        // Needs the list in the order of the loop. For A-B, C-B, C-A the second edge ends in B,
        // which C-A doesn't touch, so it becomes B-C; the third ends in A, where the first starts.
        // Shared edges are turned for their other faces too, so a face has to be read before the
        // next one is cleaned.
        if (!m_edgelist[(i + 1) % m_edgecount]->Touches(m_edgelist[i]->m_end)) m_edgelist[i]->Flip();
    }
}

// Rebuilds the body from its faces, so edges and vertices that no face uses are left behind. Faces
// are read newest first and added in that order, which reverses them in the copy.
OwnedPtr<CcPolyhedra> CcPolyhedra::Copy() {
    OwnedPtr<CcPolyhedra> copy(new CcPolyhedra);
    for (Face* face = m_body.faces.active; face; face = face->m_next) {
        Face* twin = copy->AddFace();
        for (int i = 0; i < face->m_edgecount; ++i) {
            Vertex* start = copy->AddVertex(face->m_edgelist[i]->m_start->m_pos);
            twin->AddEdge(start, copy->AddVertex(face->m_edgelist[i]->m_end->m_pos));
        }
    }
    return copy;
}

void CcPolyhedra::CleanUp() {
    // Edges go first, because an edge without a face would still count as a user of its vertices.
    m_body.edges.DeleteIf([&](const Edge& edge) { return GetEdgeRefCount(&edge) == 0; });
    m_body.vertices.DeleteIf([&](const Vertex& vertex) { return GetVertRefCount(&vertex) == 0; });
}

// Counted afresh from the face lists, apart from the edge's m_refcount. An edge of a closed body
// gives 2.
int CcPolyhedra::GetEdgeRefCount(const Edge* edge) const {
    int count = 0;
    for (const Face* face = m_body.faces.active; face; face = face->m_next) {
        count += static_cast<int>(std::count(face->m_edgelist, face->m_edgelist + face->m_edgecount, edge));
    }
    return count;
}

int CcPolyhedra::GetVertRefCount(const Vertex* vertex) const {
    int count = 0;
    for (const Edge* edge = m_body.edges.active; edge; edge = edge->m_next) count += edge->Touches(vertex);
    return count;
}

RwV3d CcPolyhedra::GetVertex(int index) {
    Vertex* vertex = m_body.vertices.At(index);
    if (!vertex) return {};
    // Numbers this vertex only; GetTriangle reports these numbers, so a caller may list vertices
    // one by one or with GetVertices.
    vertex->m_index = index;
    return vertex->m_pos;
}

// Counted from the newest vertex, so the numbers shift when one is added or removed.
int CcPolyhedra::GetVertexIndex(const Vertex* wanted) const {
    int index = 0;
    for (const Vertex* vertex = m_body.vertices.active; vertex; vertex = vertex->m_next, ++index) {
        if (vertex == wanted) return index;
    }
    return -1;
}

// The array needs room for GetVertexCount entries.
int CcPolyhedra::GetVertices(RwV3d* positions) {
    int count = 0;
    for (Vertex* vertex = m_body.vertices.active; vertex; vertex = vertex->m_next) {
        vertex->m_index = count;
        positions[count++] = vertex->m_pos;
    }
    return count;
}

bool CcPolyhedra::GetBounds(RwV3d& min, RwV3d& max) const {
    const Vertex* vertex = m_body.vertices.active;
    if (!vertex) return false;
    // Starts as a box about the first vertex, so the origin isn't drawn in.
    RwBBox box{vertex->m_pos, vertex->m_pos};
    for (; vertex; vertex = vertex->m_next) RwBBoxAddPoint(&box, &vertex->m_pos);
    min = box.inf;
    max = box.sup;
    return true;
}

// A face is cut into a fan: 5 edges give 3 triangles. Unfinished faces with fewer than 3 edges
// give none rather than a negative count.
static int TrianglesOf(const CcPolyhedra::Face& face) { return std::max(0, face.m_edgecount - 2); }

int CcPolyhedra::GetTriangleCount() const {
    int count = 0;
    for (const Face* face = m_body.faces.active; face; face = face->m_next) count += TrianglesOf(*face);
    return count;
}

bool CcPolyhedra::GetTriangle(int index, int& a, int& b, int& c) {
    Face* face = m_body.faces.active;
    // Skips whole faces: if the first has 4 edges, index 2 becomes triangle 0 of the second face.
    for (; face && index >= TrianglesOf(*face); face = face->m_next) index -= TrianglesOf(*face);
    if (!face || index < 0) return false;
    // A corner is read as the start of its edge, which holds only once the edges run round this
    // face. Triangle 1 of a square then has corners 0, 2 and 3.
    face->CleanEdges();
    a = face->m_edgelist[0]->m_start->m_index;
    b = face->m_edgelist[index + 1]->m_start->m_index;
    c = face->m_edgelist[index + 2]->m_start->m_index;
    return true;
}

void CcPolyhedra::Triangulate(RwRGBA colour, bool withFaces, RxObjSpace3DVertex* vertices, int& vertexCount,
                              RwImVertexIndex* indices, int& indexCount) {
    RwV3d places[kMaxVertices];
    // Has to come before GetTriangle, since it gives the vertices the numbers that the indices
    // use.
    vertexCount = GetVertices(places);
    for (int i = 0; i < vertexCount; ++i) {
        vertices[i] = {places[i].x, places[i].y, places[i].z,  0,           0,
                       0,           colour.red,  colour.green, colour.blue, colour.alpha};
    }
    indexCount = 0;
    for (int triangle = 0, a, b, c; GetTriangle(triangle, a, b, c); ++triangle) {
        // Swapping two corners reverses the winding.
        if (!withFaces) std::swap(b, c);
        for (const int corner : {a, b, c}) indices[indexCount++] = static_cast<RwImVertexIndex>(corner);
    }
}

void CcPolyhedra::GetRenderInfo(RxObjSpace3DVertex* vertices, int& vertexCount, RwImVertexIndex* indices,
                                int& indexCount) {
    Triangulate({255, 255, 255, 255}, false, vertices, vertexCount, indices, indexCount);
}

void CcPolyhedra::GetRenderInfo_RW(RxObjSpace3DVertex* vertices, int& vertexCount, RwImVertexIndex* indices,
                                   int& indexCount) {
    Triangulate({100, 0, 0, 255}, true, vertices, vertexCount, indices, indexCount);
}

// Keeps the low 32 bits to suit %X, so it is good for printing only.
static unsigned ShortAddress(const void* object) { return static_cast<unsigned>(reinterpret_cast<uintptr_t>(object)); }

void CcPolyhedra::DebugDump() const {
    DBG_SECTION(DCS_GFX, "Debug Dump of polyhedra at %X", ShortAddress(this));
    // At gives null behind the last vertex, which ends the loop. The numbers printed are those
    // that GetVertexIndex gives for the edges below.
    for (int i = 0; const Vertex* vertex = m_body.vertices.At(i); ++i) {
        DBG_SECTION(DCS_GFX, "Vertex %2d  %0.3f,%0.3f,%0.3f   %d  %0.3f", i, vertex->m_pos.x, vertex->m_pos.y,
                    vertex->m_pos.z, vertex->m_clas, vertex->m_TestDist);
    }
    for (int i = 0; const Edge* edge = GetEdge(i); ++i) {
        DBG_SECTION(DCS_GFX, "Edge %2d %3d %3d (%2d)", i, GetVertexIndex(edge->m_start), GetVertexIndex(edge->m_end),
                    edge->m_clas);
    }
    for (const Face* face = m_body.faces.active; face; face = face->m_next) face->DebugDump();
}

void CcPolyhedra::Face::DebugDump() const {
    DBG_SECTION(DCS_GFX, "Debug Dump of face at %X", ShortAddress(this));
    for (int i = 0; const Edge* edge = GetEdge(i); ++i) {
        DBG_SECTION(DCS_GFX, "  edge %2d %3d %3d", i, m_parent->GetVertexIndex(edge->m_start),
                    m_parent->GetVertexIndex(edge->m_end));
    }
}

// Stops at the first fault. It turns no edges itself, so CleanEdges has to run before, or an edge
// that runs the other way is reported as a gap. The name and refs only go into the report.
int CcPolyhedra::Face::CheckFace(const char* name, int refs) const {
    for (int i = 0; const Edge* edge = GetEdge(i); ++i) {
        if (edge->m_start == edge->m_end) {
            DBG_SECTION(DCS_GFX, "Looping face has been created %d edges refs=(\"%s\",%d)", m_edgecount, name, refs);
            return 1;
        }
        // The remainder compares the last edge with the first, so an open loop is found as well.
        if (edge->m_end != m_edgelist[(i + 1) % m_edgecount]->m_start) {
            DBG_SECTION(DCS_GFX, "Non Contiguous face has been created.  %d edges  refs=(\"%s\",%d)", m_edgecount, name,
                        refs);
            return 1;
        }
    }
    return 0;
}
