// A base of objects that carry a navigation mesh about: it keeps portals between that mesh and all that lie near.
//
// The object makes the mesh and registers itself with the AI's manager. From its first RefreshPortals on, eight boxes
// around it are probed in turn, for ever: on each side a long flat one for jumps across, and a short high one for up.
#pragma once

#include <bitset>

#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace AI {

class DynamicPortalBuilder {
public:
    // Lt and Rt lie towards -x and +x of the object, Up and Dn towards -z and +z.
    enum CheckType { ckHorzLt, ckHorzRt, ckHorzUp, ckHorzDn, ckVertLt, ckVertRt, ckVertUp, ckVertDn, ckNone };

    virtual ~DynamicPortalBuilder();
    virtual NVec3 GetPhysicsSize() const = 0;
    virtual NVec3 GetPhysicsMinBound() const = 0;  // from its position
    virtual NVec3 GetPhysicsMaxBound() const = 0;
    virtual const RwMatrix* GetCurrentMatrix() const = 0;

    void InitialiseDynamicNavMesh(AINavMesh* mesh);  // null before the mesh is destroyed
    AINavMesh* GetDynamicNavMesh() const { return m_dynamicMesh.p_mesh; }
    const NavCellSelection& GetDynamicNavCells() const { return m_dynamicMesh; }
    void EnableCheck(CheckType check, bool enable) { m_enabledChecks[check] = enable; }
    void AllowEnemies(bool allow) { m_allowEnemies = allow; }
    void SetVertOffset(float offset) { m_vertOffset = offset; }
    void RefreshPortals() { m_refreshNeeded = true; }

    void UpdatePortalRefresh(unsigned& budget);  // takes one for each box, probed or not
    RwMatrix GenerateBoxMatrix(CheckType check) const;
    void GeneratePortalsForBox(const RwMatrix& box, CheckType check);
    void GeneratePortals(const std::vector<NavCellSelection>& selections, CheckType check);
    void RenderPortals();  // for developers

private:
    void MeasureHeight();

    CheckType m_debugCheckType = ckNone;
    NavCellSelection m_dynamicMesh;
    bool m_refreshNeeded = false, m_allowEnemies = false;
    std::bitset<ckNone> m_enabledChecks = ~0ull;
    CheckType m_nextCheckType = ckNone;
    float m_topHeightAboveGround = 0, m_vertOffset = 0;
};

}  // namespace AI
