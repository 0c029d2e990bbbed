// A small convex body that planes cut pieces off: a spot light's cone, cut by the zone's bounds and the view.
// As no spot light shines, the game makes none.
//
// All of it lies in the object, and nothing is allocated. What has no room is reported: an addition gives null then,
// and a cut leaves the body as it was. Faces share edges, and an edge has no direction of its own: whoever works on a
// face turns its edges the way round that the face goes. Lists hold the newest first.
#pragma once

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/math/RwV3d.h"

struct CcPlane {
    float Evaluate(const RwV3d& point) const { return RwV3dDotProduct(m_Nrm, point) + m_D; }  // positive in front
    RwV3d m_Nrm;
    float m_D = 0;
};

class CcPolyhedra {
public:
    static constexpr int kMaxVertices = 64, kMaxEdges = 192, kMaxFaces = 32, kMaxFaceEdges = 16;
    static constexpr int kMaxIndices = kMaxFaces * (kMaxFaceEdges - 2) * 3;
    enum Side { kBehind = -1, kOn = 0, kInFront = 1, kCrossing = 2 };  // of the last plane
    enum ClipResult { kRemoved = -2, kWasEmpty = -1, kSurvived = 0 };

    struct Vertex {
        Vertex* m_next = nullptr;
        RwV3d m_pos;
        Side m_clas = kOn;
        float m_TestDist = 0;
        int m_index = 0;  // since it was last listed
    };

    struct Edge {
        void GetVertices(Vertex*& start, Vertex*& end) const {
            start = m_start;
            end = m_end;
        }
        bool Touches(const Vertex* vertex) const { return m_start == vertex || m_end == vertex; }
        void Flip() { std::swap(m_start, m_end); }
        Edge* ReturnCliped() const;  // what the cut leaves of it, running the same way; null: nothing

        Edge* m_next = nullptr;
        Vertex *m_start = nullptr, *m_end = nullptr;
        Side m_clas = kOn;
        int m_refcount = 0;  // faces, as the last cut has counted them
        Edge* m_ClipedNewEdge = nullptr;
    };

    struct Face {
        Edge* AddEdge(Vertex* start, Vertex* end);  // in the order of the loop; none from a vertex to itself
        int GetEdgeCount() const { return m_edgecount; }
        Edge* GetEdge(int index) const { return index >= 0 && index < m_edgecount ? m_edgelist[index] : nullptr; }
        void CleanEdges();                                // each then ends where the next one starts
        int CheckFace(const char* name, int refs) const;  // 1, with a report, when they don't
        void DebugDump() const;

        bool ClipByPlane();  // false: nothing is left of it
        int CompleteLoop();  // returns how many gaps it has closed
        bool Insert(int index, Edge* edge);

        Face* m_next = nullptr;
        int m_edgecount = 0;
        Edge* m_edgelist[kMaxFaceEdges] = {};
        CcPolyhedra* m_parent = nullptr;
    };

    // The most that any body has needed, for whoever chooses the limits.
    static inline int sMostVertices = 0, sMostEdges = 0, sMostFaces = 0;

    CcPolyhedra() = default;
    ~CcPolyhedra();
    CcPolyhedra(const CcPolyhedra&) = delete;
    CcPolyhedra& operator=(const CcPolyhedra&) = delete;
    OwnedPtr<CcPolyhedra> Copy();

    Vertex* AddVertex(const RwV3d& position);   // the one that is within a centimetre, or a new one
    Edge* AddEdge(Vertex* start, Vertex* end);  // the one between them, turned this way, or a new one
    Face* AddFace();
    void CleanUp();  // edges without a face go, then vertices without an edge

    // Where the body lies, give or take the tolerance: kOn when it is on both sides.
    Side ClasifyByPlane(const CcPlane& plane, float tolerance = 0.005f);
    ClipResult ClipByPlane(const CcPlane& plane, void* userData = nullptr);  // keeps what is in front, and closes it

    int GetFaceCount() const { return m_body.faces.Count(); }
    int GetEdgeCount() const { return m_body.edges.Count(); }
    int GetVertexCount() const { return m_body.vertices.Count(); }
    Face* GetFace(int index) const { return m_body.faces.At(index); }  // null outside, like an edge
    Edge* GetEdge(int index) const { return m_body.edges.At(index); }
    RwV3d GetVertex(int index);                      // the origin outside
    int GetVertexIndex(const Vertex* vertex) const;  // -1 when it isn't one of these
    int GetVertices(RwV3d* positions);               // returns how many
    int GetEdgeRefCount(const Edge* edge) const;
    int GetVertRefCount(const Vertex* vertex) const;
    bool GetBounds(RwV3d& min, RwV3d& max) const;  // false when it is empty
    int GetTriangleCount() const;
    bool GetTriangle(int index, int& a, int& b, int& c);  // numbers of vertices, as they were last listed

    // Room for kMaxVertices and kMaxIndices is enough. White and wound against the faces; dark red and wound with them.
    void GetRenderInfo(RxObjSpace3DVertex* vertices, int& vertexCount, RwImVertexIndex* indices, int& indexCount);
    void GetRenderInfo_RW(RxObjSpace3DVertex* vertices, int& vertexCount, RwImVertexIndex* indices, int& indexCount);

    void DebugDump() const;

private:
    template <class Item, int kSize>
    struct Pool {
        Item* Add() {
            if (!free && used == kSize) return nullptr;
            Item* item = free ? std::exchange(free, free->m_next) : &table[used++];
            *item = Item();
            item->m_next = active;
            return active = item;
        }
        template <class Condition>
        void DeleteIf(Condition condition) {
            for (Item** link = &active; Item* item = *link;) {
                if (condition(*item)) {
                    *link = std::exchange(item->m_next, std::exchange(free, item));
                } else {
                    link = &item->m_next;
                }
            }
        }
        int Count() const {
            int count = 0;
            for (const Item* item = active; item; item = item->m_next) ++count;
            return count;
        }
        Item* At(int index) const {
            Item* item = active;
            for (; item && index != 0; --index) item = item->m_next;
            return item;
        }

        Item *active = nullptr, *free = nullptr;
        int used = 0;  // of the table, ever
        Item table[kSize];
    };

    struct Body {
        Pool<Vertex, kMaxVertices> vertices;
        Pool<Edge, kMaxEdges> edges;
        Pool<Face, kMaxFaces> faces;
    };

    Vertex* AddVertexInternal(const RwV3d& position);
    void ClipEdge(Edge& edge);
    void CloseHole();
    void AddCap(Edge** hole, int& count);
    void Triangulate(RwRGBA colour, bool withFaces, RxObjSpace3DVertex* vertices, int& vertexCount,
                     RwImVertexIndex* indices, int& indexCount);

    Body m_body;
    bool m_overflowed = false;  // during this cut
    int m_clipNumber = 0;
};
