// What the ground is made of. Each family has two numbers: on the odd one no marks are left. Worlds hold the numbers.
#pragma once

namespace SurfaceTags {

// clang-format off
enum E_SurfaceType : int {
    E_Carpet, E_Carpet_NoDecal,
    E_DirtFloor, E_DirtFloor_NoDecal,
    E_DirtRoad, E_DirtRoad_NoDecal,
    E_Grass, E_Grass_NoDecal,
    E_Gravel, E_Gravel_NoDecal,
    E_Laminate, E_Laminate_NoDecal,
    E_Stillmarsh, E_Stillmarsh_NoDecal,
    E_Mesh, E_Mesh_NoDecal,
    E_Metal, E_Metal_NoDecal,
    E_MetalRust1, E_MetalRust1_NoDecal,
    E_MetalRust2, E_MetalRust2_NoDecal,
    E_Squelchy, E_Squelchy_NoDecal,
    E_Stone, E_Stone_NoDecal,
    E_Tarmac, E_Tarmac_NoDecal,
    E_Tile, E_Tile_NoDecal,
    E_Water, E_Water_NoDecal,
    E_Wood, E_Wood_NoDecal,
    E_Grass2, E_Grass2_NoDecal,
    E_Grass3, E_Grass3_NoDecal,
    E_Grass4, E_Grass4_NoDecal,
    E_Grass5, E_Grass5_NoDecal,
    E_CameraOnly, E_CameraOnly_NoDecal,
    E_NoCamera, E_NoCamera_NoDecal,
    E_NoProjectile, E_NoProjectile_NoDecal,
    E_RayCastInvisible, E_RayCastInvisible_Dummy,
    E_NumTypes
};
// clang-format on

inline constexpr int kNumFamilies = E_NumTypes / 2;
constexpr int GetFamily(E_SurfaceType surface) { return surface / 2; }

}  // namespace SurfaceTags
