/*
 * Builds the tables of a flat disc and ties an atomic and its frame to a cDistortion. The tables
 * are static and shared, and each construction fills them again with the same values. The
 * constructor needs an existing CZoneManager; the object owns both atomic and frame.
 */
#include "game/System/Graphics/Distortion/cDistortion.h"

#include <cmath>
#include <initializer_list>
#include <numbers>

#include "game/Objects/Zone/CZoneManager.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpAtomic.h"

void cDistortion::Initialise() {
    constexpr uint16_t kOpaque = 256;
    cDistortion_PotitionTable[0] = {0, 0, 0};
    cDistortion_VertexTable[0] = {kOpaque, 0};
    uint16_t* index = cDistortion_IndexTable;
    const auto add = [&](std::initializer_list<int> corners) {
        for (const int corner : corners) *index++ = static_cast<uint16_t>(corner);
    };
    for (int ring = 0; ring < kRings; ++ring) {
        const float radius = static_cast<float>(ring + 1) / kRings;
        for (int spoke = 0; spoke < kSpokes; ++spoke) {
            // The last spoke wraps to the first: on ring 0, spoke 7 has here 8 and next 1.
            const int here = 1 + ring * kSpokes + spoke, next = 1 + ring * kSpokes + (spoke + 1) % kSpokes;
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(spoke) / kSpokes;
            cDistortion_PotitionTable[here] = {radius * std::sin(angle), radius * std::cos(angle), 0};
            cDistortion_VertexTable[here] = {ring + 1 < kRings ? kOpaque : uint16_t{0},
                                             static_cast<float>(ring) / kRings};
            if (ring == 0) add({0, next, here});
            // Two triangles fill the gap to the ring inside: ring 1, spoke 0 gives 1, 10, 2 and 1,
            // 9, 10.
            if (ring > 0) add({here - kSpokes, next, next - kSpokes, here - kSpokes, here, next});
        }
    }
}

cDistortion::cDistortion() : m_Atomic(RpAtomicCreate()), m_Frame(RwFrameCreate()) {
    Initialise();
    RpAtomicSetFrame(m_Atomic, m_Frame);
    CZoneManager::GetInstance()->Add(m_Atomic);
    BravelT1SetDistortCB(m_Atomic, this);
}

cDistortion::~cDistortion() {
    // Frame and callback are detached first, so that the atomic refers to neither a destroyed
    // frame nor this object.
    RpAtomicSetFrame(m_Atomic, nullptr);
    BravelT1SetDistortCB(m_Atomic, nullptr);
    RwFrameDestroy(m_Frame);
    RpAtomicDestroy(m_Atomic);
}

void cDistortion::SetPosition(const RwV3d* position) { RwFrameTranslate(m_Frame, position, rwCOMBINEREPLACE); }
