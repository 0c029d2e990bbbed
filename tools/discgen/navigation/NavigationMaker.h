// Makes a scene's navigation data: cells on its ground, a mesh for each room, and portals where they meet.
#pragma once

#include "tools/assets/NavigationWriter.h"
#include "tools/discgen/navigation/NavigationPlan.h"

namespace discgen {

struct Mesh;

// Fails where the AI couldn't follow a way, or make a jump.
assets::NavigationWriter MakeNavigation(const Mesh& touched, const NavigationPlan& plan, const Statement& scene);

}  // namespace discgen
