#include "game/System/Physics/Drawing/RwBulletDebugDrawer.h"

#include <algorithm>
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace Physics {

namespace {

RwIm3DVertex MakeVertex(const btVector3& position, const btVector3& color) {
    const auto byte = [](float component) { return static_cast<RwUInt8>(std::clamp(component * 255, 0.0f, 255.0f)); };
    RwIm3DVertex vertex;
    vertex.x = position.x();
    vertex.y = position.y();
    vertex.z = position.z();
    vertex.r = byte(color.x());
    vertex.g = byte(color.y());
    vertex.b = byte(color.z());
    return vertex;
}

}  // namespace

void RwBulletDebugDrawer::drawLine(const btVector3& from, const btVector3& to, const btVector3& fromColor,
                                   const btVector3& toColor) {
    m_lines.push_back(MakeVertex(from, fromColor));
    m_lines.push_back(MakeVertex(to, toColor));
}

void RwBulletDebugDrawer::drawLine(const btVector3& from, const btVector3& to, const btVector3& color) {
    drawLine(from, to, color, color);
}

void RwBulletDebugDrawer::drawContactPoint(const btVector3& point, const btVector3& normal, btScalar, int,
                                           const btVector3& color) {
    drawLine(point, point + normal, color);
}

void RwBulletDebugDrawer::draw3dText(const btVector3& place, const char* text) {
    DebugLib::PrintXYZ(place.x(), place.y(), place.z(), "%s", text);
}

void RwBulletDebugDrawer::Flush() {
    if (RwIm3DTransform(m_lines.data(), static_cast<RwUInt32>(m_lines.size()), nullptr,
                        rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA)) {
        RwIm3DRenderPrimitive(rwPRIMTYPELINELIST);
        RwIm3DEnd();
    }
    m_lines.clear();
}

}  // namespace Physics
