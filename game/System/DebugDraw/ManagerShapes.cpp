#include <array>

#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/DebugDraw/Manager.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"

namespace DebugLib {

namespace {

// Gathers vertices, and draws them whenever its room is full and when it ends.
template <RwPrimitiveType kType, size_t kRoom>
class Batch {
public:
    ~Batch() { Flush(); }
    void Add(const NVec3& place, RwRGBA colour) {
        m_vertices[m_count++] = Immediate3D::Vertex(place, colour);
        if (m_count == kRoom) Flush();
    }

private:
    void Flush() {
        Immediate3D::Draw(kType, {m_vertices, m_count});
        m_count = 0;
    }

    size_t m_count = 0;
    RwIm3DVertex m_vertices[kRoom];
};

// The ends of five rings of latitude and six meridians, each of six lines.
std::array<NVec3, 2 * 66> GenerateUnitSphere() {
    std::array<NVec3, 2 * 66> ends;
    size_t count = 0;
    const auto add = [&](float latitude, float longitude) {
        const float phi = RWS::Utils::DegToRad(latitude), theta = RWS::Utils::DegToRad(longitude);
        ends[count++] = {std::sin(theta) * std::cos(phi), std::sin(phi), std::cos(theta) * std::cos(phi)};
    };
    for (float latitude = -60; latitude <= 60; latitude += 30) {
        for (float longitude = 0; longitude < 360; longitude += 60) {
            add(latitude, longitude);
            add(latitude, longitude + 60);
        }
    }
    for (float longitude = 0; longitude < 360; longitude += 60) {
        for (float latitude = -90; latitude < 90; latitude += 30) {
            add(latitude, longitude);
            add(latitude + 30, longitude);
        }
    }
    return ends;
}

void RenderLinesAndSpheres(const DrawList& list) {
    static const auto s_unitSphere = GenerateUnitSphere();
    Batch<rwPRIMTYPELINELIST, 2 * 512> batch;
    for (const auto& line : list.m_lines.GetAll()) {
        batch.Add(line.beg, line.colA);
        batch.Add(line.end, line.colB);
    }
    for (const auto& sphere : list.m_spheres.GetAll()) {
        for (const NVec3& end : s_unitSphere) batch.Add(sphere.pos + end * sphere.rad, sphere.col);
    }
}

void RenderTriangles(const DrawList& list) {
    Batch<rwPRIMTYPETRILIST, 3 * 256> batch;
    for (const auto& triangle : list.m_triangles.GetAll()) {
        for (const NVec3& corner : {triangle.p1, triangle.p2, triangle.p3}) batch.Add(corner, triangle.col);
    }
}

RwIm2DVertex FlatVertex(float x, float y, RwRGBA colour) {
    return {x, y, RwIm2DGetNearScreenZ(), colour.red, colour.green, colour.blue, colour.alpha};
}

// Pixels in one unit of Box2d.
RwV2d GetBoxScale(const RwRaster* picture) {
    constexpr float kVirtualWidth = 704, kWideVirtualWidth = 938, kVirtualHeight = 528;
    return {static_cast<float>(RwRasterGetWidth(picture)) / (gWideScreen ? kWideVirtualWidth : kVirtualWidth),
            static_cast<float>(RwRasterGetHeight(picture)) / kVirtualHeight};
}

void RenderFlatShapes(const DrawList& list, const RwRaster* picture) {
    for (const auto& box : list.m_boxes.GetAll()) {
        const RwV2d scale = box.inPixels ? RwV2d{1, 1} : GetBoxScale(picture);
        const auto corner = [&](float across, float down) {
            return FlatVertex((box.x + across * box.w) * scale.x, (box.y + down * box.h) * scale.y, box.col);
        };
        const RwIm2DVertex corners[] = {corner(0, 0), corner(0, 1), corner(1, 0), corner(1, 1)};
        RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, corners, 4);
    }
    for (const auto& line : list.m_lines2d.GetAll()) {
        const RwIm2DVertex ends[] = {FlatVertex(line.x1, line.y1, line.col), FlatVertex(line.x2, line.y2, line.col)};
        RwIm2DRenderLine(ends, 2, 0, 1);
    }
}

}  // namespace

void Manager::RenderPrimitives(RwCamera* camera) {
    const RwRenderStateScope states[] = {
        {rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA},
        {rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA},
        {rwRENDERSTATECULLMODE, rwCULLMODECULLNONE},
        {rwRENDERSTATEVERTEXALPHAENABLE, 1},
        {rwRENDERSTATEZWRITEENABLE, 0},
        {rwRENDERSTATEZTESTENABLE, 1},
        {rwRENDERSTATEFOGENABLE, 0},
        // Whatever the scene has left of these two would tint the shapes or drop the faint ones.
        {rwRENDERSTATETEXTURERASTER, 0},
        {rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONALWAYS}};
    DrawList& list = DrawList::Get();
    RenderLinesAndSpheres(list);
    RenderTriangles(list);
    RenderFlatShapes(list, RwCameraGetRaster(camera));
    list.ClearShapes();
}

}  // namespace DebugLib
