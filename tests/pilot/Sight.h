// Tells whether a player can see his hero: lines go from the view to points all over him, and are held against all that
// is drawn, to the last transparent texel. He is hidden when less than a quarter of him shows. It only looks, so a run
// with it stays the same to the bit.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/rw/math/RwTypes.h"

namespace Characters {
class CCharacterBehaviour;
}
struct RpAtomic;
struct RpMaterial;
struct RpMesh;
struct RpTriangle;
struct RwRaster;

class Sight {
public:
    // Flights of the camera, cutscenes, fades, dives and deaths hide nobody: then the game means to show something
    // else.
    bool IsHidden(const Characters::CCharacterBehaviour& hero);
    const std::string& GetCause() const { return m_cause; }  // the texture of what stood before him last

private:
    struct Shape {           // what is drawn of an atomic or a sector, where it is drawn
        const RpMesh& mesh;  // triangles and texture coordinates
        const std::vector<RwV3d>& vertices;
        const std::vector<RpMaterial*>& materials;
    };
    bool IsCutOff(const RwLine& line, const Characters::CCharacterBehaviour& hero);
    bool Stops(const RwLine& line, RpAtomic* atomic);
    bool Stops(const RwLine& line, const Shape& shape, const RpTriangle& triangle);
    bool IsOpaque(const RpMaterial& material, const RpMesh& mesh, const RpTriangle& triangle, const RwReal weights[3]);

    std::map<const RwRaster*, std::vector<RwRGBA>> m_pixels;
    std::string m_cause;
};
