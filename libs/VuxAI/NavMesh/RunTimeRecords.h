// Portals and meshes that are made while a zone runs.
//
// Nobody deletes them: paths and characters may still point at them. Whoever is done with a portal takes it off its
// mesh, and forgets it before the zone ends, when all are freed.
#pragma once

#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace AI {

// Without a partner, and not yet added to its mesh. A name is cut to 31 characters.
AIPortal* CreateAIPortal(const NavCellSelection& selection, unsigned flags, const char* name);
void SetPortalCells(AIPortal* portal, const NavCellSelection& selection);  // and moves it to their middle, in the world
void ConnectPortals(AIPortal* a, AIPortal* b);                             // as partners, each added to its mesh

// A level rectangle around the origin, size.x by size.z at the height size.y, that moves. It isn't yet in any world.
AINavMesh* CreateRectangleMesh(const NVec3& size);
void RetireNavMesh(AINavMesh* mesh);  // its maker is done with it
void SetNavMeshMatrix(AINavMesh* mesh, const RwMatrix& matrix);

// For the end of a zone. A mesh that isn't retired yet stays, cut off from all others.
void FreeRunTimeRecords();

// Moves each corner away from the centre.
void ExpandTriangle(NVec3 out[3], const NVec3 in[3], NVec3& centre, float distance);
bool ValidateCellWinding(const AINavCell& cell);
bool CompareNavCellEdge(const AILine& a, const AILine& b);  // the same two corners, in either order
void ValidateNavMeshCellLinks(const AINavMesh* mesh);       // reports

}  // namespace AI
