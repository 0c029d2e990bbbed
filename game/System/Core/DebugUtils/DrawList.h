// What lies between the functions of DebugLib, which everything may call, and its Manager, which knows the main loop:
// the shapes and texts that wait, and the remote's buttons.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Core/DebugUtils/FlagMap.h"
#include "game/System/toolkits/math/NVec3.h"

struct RwCamera;

namespace DebugLib {

struct DrawList {
    static DrawList& Get();  // made on first use
    void Reset();

    template <class Record, size_t kRoom>
    class Queue {
    public:
        void Add(const Record& record) {
            if (m_requested < kRoom) m_records[m_requested] = record;
            ++m_requested;
        }
        std::span<const Record> GetAll() const { return {m_records, m_requested < kRoom ? m_requested : kRoom}; }
        size_t GetRequested() const { return m_requested; }  // the dropped ones too
        void Clear() { m_requested = 0; }

    private:
        size_t m_requested = 0;
        Record m_records[kRoom]{};
    };

    struct Line {
        NVec3 beg, end;
        RwRGBA colA, colB;
    };
    struct Box {
        float x, y, w, h;
        RwRGBA col;
        bool inPixels = false;
    };
    struct Line2d {
        float x1, y1, x2, y2;
        RwRGBA col;
    };
    struct Sphere {
        NVec3 pos;
        float rad;
        RwRGBA col;
    };
    struct Triangle {
        NVec3 p1, p2, p3;
        RwRGBA col;
    };
    struct TextLine {
        float x = -1, y = -1, duration = -1;
        RwRGBA col{};
        unsigned fontSize = 14;
        std::string text{};
        bool plain = false;
    };

    void ClearShapes();

    Queue<Line, 16384> m_lines;
    Queue<Box, 2048> m_boxes;
    Queue<Line2d, 256> m_lines2d;
    Queue<Sphere, 512> m_spheres;
    Queue<Triangle, 2048> m_triangles;
    std::vector<TextLine> m_textLines;

    FlagMap m_buttonsNew{_btCount}, m_buttonsOld{_btCount};
    RwCamera* (*m_getMainCamera)() = nullptr;  // for texts in the world that come while no camera draws
};

}  // namespace DebugLib
