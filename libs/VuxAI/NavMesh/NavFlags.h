// The flags of cells, portals and meshes, as they are stored. The disc tool knows them, too.
#pragma once

#include <cstdint>

struct AICellFlags {
    enum Flag : uint32_t { kWater = 1, kHazard = 2, kNoRespot = 4 };
};

struct AIPortalFlags {
    enum Flag : uint16_t {
        kEnabled = 0x1,
        kJump = 0x2,
        kSmartObject = 0x4,
        kForAirHero = 0x8,
        kForEarthHero = 0x10,
        kForSeaHero = 0x20,
        kForForestHero = 0x40,
        kArea = 0x80,  // each of its cells is a place to leave from
        kWaterFarSide = 0x100,
        kWalkOff = 0x200,  // the mesh's border is no wall here
        kForOthers = 0x400,
        kFirstOfNamedPair = 0x2000,
        kSecondOfNamedPair = 0x4000,
        kBuiltAtRunTime = 0x8000,
        kForHeroes = kForAirHero | kForEarthHero | kForSeaHero | kForForestHero,
    };
};

struct AIMeshFlags {
    enum Flag : uint32_t { kMoves = 1, kWater = 2, kHazard = 4, kAlwaysSafe = 8 };
};
