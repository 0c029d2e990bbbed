// What saves and scores ask of the parts of the game that are built upon them.
//
// Each owner puts its functions in when it comes up. Until then they do nothing.
#pragma once

class CZone;

struct Neighbours {
    // Zones.
    const char* (*GetActiveLevelName)() = [] { return ""; };
    const char* (*GetZoneName)(const CZone* zone) = [](const CZone*) { return ""; };
};

inline Neighbours gNeighbours;
