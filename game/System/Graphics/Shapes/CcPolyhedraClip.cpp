// A cut shortens the edges that cross the plane, closes each face along it, and puts a cap on the hole.
#include <algorithm>

#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/Shapes/CcPolyhedra.h"

// Stores each vertex's signed distance and side, then derives an edge's side from its ends: an end
// on the plane yields to the other, and only strictly opposite sides make a crossing. The
// tolerance counts for the body's answer alone, so a body that reaches behind by less than that is
// still kInFront.
CcPolyhedra::Side CcPolyhedra::ClasifyByPlane(const CcPlane& plane, float tolerance) {
    bool allInFront = true, allBehind = true, anyInFront = false, anyBehind = false;
    for (Vertex* vertex = m_body.vertices.active; vertex; vertex = vertex->m_next) {
        const float distance = vertex->m_TestDist = plane.Evaluate(vertex->m_pos);
        vertex->m_clas = distance > 0 ? kInFront : distance < 0 ? kBehind : kOn;
        allInFront &= distance + tolerance > 0;
        allBehind &= distance - tolerance < 0;
        anyInFront |= distance > 0;
        anyBehind |= distance < 0;
    }
    for (Edge* edge = m_body.edges.active; edge; edge = edge->m_next) {
        const Side start = edge->m_start->m_clas, end = edge->m_end->m_clas;
        edge->m_clas = start == kOn ? end : end == kOn || end == start ? start : kCrossing;
    }
    if (allInFront) return kInFront;
    if (allBehind) return kBehind;
    return !anyBehind ? kInFront : anyInFront ? kOn : kBehind;
}

CcPolyhedra::ClipResult CcPolyhedra::ClipByPlane(const CcPlane& plane, void*) {
    if (!m_body.faces.active) return kWasEmpty;
    const Side side = ClasifyByPlane(plane);
    if (side == kInFront) return kSurvived;
    if (side == kBehind) {
        m_body.faces.DeleteIf([](const Face&) { return true; });
        CleanUp();
        return kRemoved;
    }
    // Its pointers lead into m_body, so it is good for nothing but being put back.
    const Body before = m_body;
    m_overflowed = false;
    ++m_clipNumber;
    // New edges come in front of the one that the walk began with.
    for (Edge* edge = m_body.edges.active; edge; edge = edge->m_next) ClipEdge(*edge);
    // A face swaps its edges for their clipped rests, so ClipEdge must have seen them all first.
    // After an overflow the copy is put back, so kSurvived can also mean an uncut body.
    if (!m_overflowed) m_body.faces.DeleteIf([](Face& face) { return !face.ClipByPlane(); });
    CleanUp();
    if (!m_overflowed) CloseHole();
    if (m_overflowed) m_body = before;
    return kSurvived;
}

void CcPolyhedra::ClipEdge(Edge& edge) {
    edge.m_ClipedNewEdge = edge.m_clas == kBehind ? nullptr : &edge;
    if (edge.m_clas != kCrossing) return;
    const float a = edge.m_start->m_TestDist, b = edge.m_end->m_TestDist;
    // The ends have opposite signs, so b - a can't be zero. With a = 3 and b = -1 the cut lies 3/4
    // of the way along, and the rest runs from the start to the cut.
    Vertex* cut = AddVertexInternal(edge.m_start->m_pos + (edge.m_end->m_pos - edge.m_start->m_pos) * (-a / (b - a)));
    edge.m_ClipedNewEdge = a >= 0 ? AddEdge(edge.m_start, cut) : AddEdge(cut, edge.m_end);
    if (edge.m_ClipedNewEdge) edge.m_ClipedNewEdge->m_clas = kInFront;
}

CcPolyhedra::Edge* CcPolyhedra::Edge::ReturnCliped() const {
    Edge* rest = m_ClipedNewEdge;
    // A cut edge and its rest share one end. If it isn't at the same place in both, one of them
    // has been turned round since the cut, and the flip makes them run the same way again.
    if (rest && rest->m_start != m_start && rest->m_end != m_end) rest->Flip();
    return rest;
}

bool CcPolyhedra::Face::ClipByPlane() {
    const auto has = [&](Side side) {
        return std::any_of(m_edgelist, m_edgelist + m_edgecount,
                           [&](const Edge* edge) { return edge->m_clas == side; });
    };
    if (m_edgecount <= 2 || (!has(kCrossing) && !has(kInFront))) return false;
    if (!has(kCrossing) && !has(kBehind)) return true;
    CleanEdges();
    int kept = 0;
    for (int i = 0; i < m_edgecount; ++i) {
        // `kept` never passes i, so the list is packed in place. A triangle with one corner in
        // front has two crossing edges and one behind: two rests stay, and CompleteLoop adds the
        // third side.
        if (Edge* rest = m_edgelist[i]->ReturnCliped()) m_edgelist[kept++] = rest;
    }
    m_edgecount = kept;
    if (kept < 2) return false;
    CompleteLoop();
    if (m_edgecount < 3) DBG_SECTION(DCS_GFX, "Poly got mangeld");
    return true;
}

int CcPolyhedra::Face::CompleteLoop() {
    int inserted = 0;
    // The count grows with each insertion, so it is read anew. The last edge is compared with the
    // first, and a gap there is filled at the end of the list.
    for (int i = 0; i < m_edgecount; ++i) {
        Vertex *from = m_edgelist[i]->m_end, *to = m_edgelist[(i + 1) % m_edgecount]->m_start;
        if (from == to) continue;
        if (!Insert(i + 1, m_parent->AddEdge(from, to))) break;
        ++inserted;
    }
    return inserted;
}

// An edge of the hole has one face; the cap goes along it the other way.
void CcPolyhedra::CloseHole() {
    for (Face* face = m_body.faces.active; face; face = face->m_next) face->CleanEdges();
    // A cut can leave several holes, hence a cap for each loop of edges. AddCap takes nothing out
    // when it gets no face; then only m_overflowed ends the loop below.
    Edge* hole[kMaxEdges];
    int count = 0;
    for (Edge* edge = m_body.edges.active; edge; edge = edge->m_next) {
        edge->m_refcount = GetEdgeRefCount(edge);
        if (edge->m_refcount != 1) continue;
        edge->Flip();
        hole[count++] = edge;
    }
    while (count > 0 && !m_overflowed) AddCap(hole, count);
}

// Takes the edges that it uses out of the list.
void CcPolyhedra::AddCap(Edge** hole, int& count) {
    Face* cap = AddFace();
    if (!cap) return;
    // The edges come in no useful order, so each step searches for one that touches `end`. For
    // A-B, B-C, C-A it goes from A to B, C and back to A, while count falls from 3 to 0.
    const Vertex *first = hole[0]->m_start, *end = first;
    do {
        Edge** next = std::find_if(hole, hole + count, [&](const Edge* edge) { return edge->Touches(end); });
        if (next == hole + count || !cap->Insert(cap->m_edgecount, *next)) break;
        end = (*next)->m_start == end ? (*next)->m_end : (*next)->m_start;
        std::copy(next + 1, hole + count--, next);
    } while (end != first);
    if (end == first && cap->m_edgecount >= 3) return;
    if (end == first) {
        DBG_SECTION(DCS_GFX, "Generated poly looks mangeld (%d) %d", m_clipNumber, cap->m_edgecount);
    } else {
        DBG_SECTION(DCS_GFX, "Face loop didn't close (%d) %d", m_clipNumber, cap->m_edgecount);
    }
    // The edges of a rejected cap stay out of the list, so that CloseHole doesn't try them again.
    m_body.faces.DeleteIf([&](const Face& face) { return &face == cap; });
}
