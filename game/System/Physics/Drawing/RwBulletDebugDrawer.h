// Draws what Bullet draws of itself with the engine's lines. They are collected and drawn at once by Flush.
#pragma once

#include <vector>

#include "LinearMath/btIDebugDraw.h"
#include "platform/rw/draw/RwIm3D.h"

namespace Physics {

class RwBulletDebugDrawer : public btIDebugDraw {
public:
    using btIDebugDraw::drawLine;
    void drawLine(const btVector3& from, const btVector3& to, const btVector3& fromColor,
                  const btVector3& toColor) override;
    void drawLine(const btVector3& from, const btVector3& to, const btVector3& color) override;
    void drawContactPoint(const btVector3& point, const btVector3& normal, btScalar distance, int lifeTime,
                          const btVector3& color) override;
    void reportErrorWarning(const char*) override {}
    void draw3dText(const btVector3& place, const char* text) override;
    void setDebugMode(int mode) override { m_debugMode = mode; }
    int getDebugMode() const override { return m_debugMode; }

    void Flush();

private:
    int m_debugMode = DBG_DrawWireframe | DBG_DrawContactPoints | DBG_DrawText;
    std::vector<RwIm3DVertex> m_lines;  // two vertices each
};

}  // namespace Physics
