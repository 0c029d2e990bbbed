// A disc of three rings that would make the picture waver for a moment. This chip has no way to draw it, so Create
// gives none, and callers do without; cDistortObject makes the ripples that are seen.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpAtomic;
struct RwFrame;

class cDistortion {
public:
    struct Vertex {
        uint16_t opacity;  // of 256
        float ring;        // thirds of the radius, counted from the first ring
    };

    // The middle, then ring by ring from the inside; of radius 1, in the plane of x and y.
    static constexpr int kRings = 3, kSpokes = 8, kVertices = 1 + kRings * kSpokes;
    static inline RwV3d cDistortion_PotitionTable[kVertices];
    static inline Vertex cDistortion_VertexTable[kVertices];
    static inline uint16_t cDistortion_IndexTable[3 * kSpokes * (2 * kRings - 1)];

    static cDistortion* Create() { return nullptr; }  // the caller's
    static void Initialise();                         // fills the tables

    cDistortion();  // in the active zone
    ~cDistortion();
    cDistortion(const cDistortion&) = delete;
    cDistortion& operator=(const cDistortion&) = delete;

    void SetPosition(const RwV3d* position);
    void SetScale(float scale) { m_Scale = scale; }
    void SetLife(float perSecond) { m_TimeMod = perSecond; }
    bool Update(float seconds) { return (m_Cycle += seconds * m_TimeMod) < 1; }  // false: it is over
    void Render() {}

private:
    RpAtomic* m_Atomic;
    RwFrame* m_Frame;
    float m_Cycle = 0, m_Scale = 5, m_TimeMod = 1;
};
