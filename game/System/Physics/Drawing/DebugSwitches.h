// What the debug menu's folder "Physics" switches. Only g_UpdatePhysics has a say in the simulation.
#pragma once

namespace Physics {

inline bool g_debugShowPhysics = false;  // draws at all
inline bool g_debugShowCharacters = true;
inline bool g_debugShowCollisionObjects = false;
inline bool g_drawTriangleMesh = false;
inline bool g_UpdatePhysics = true;

}  // namespace Physics
