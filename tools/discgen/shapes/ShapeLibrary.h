// All shapes of the sources, and the resources made of them.
//
//     part tree leaf=moss { … }       used by other shapes with "use tree leaf=pine"
//     model crate { … }               "crate.dff" and its body "crate.bdyn"; "crate_lvl2.dff" has less detail than
//                                     "crate_lvl1.dff", and "gate@Open" is another state of "gate": the same, if not
//                                     given
//     model loam skeleton hero { … }  a figure: its parts hang on bones (figures/Skeleton.h)
//     model sun skeleton sun lip=0 { form smile lip=0.2; … }      its pieces can bend into what other values give
//     scene EnForest11 {              "EnForest11.world" to be seen and "EnForest11.ground" to be walked on
//         sun 40 60 cream 0.4         stands that many degrees round and high; colour and strength
//         sky sky 0.5 moss 0.2        light from above and from the ground
//         way 3 X Z X Z …             somebody who starts below that height must be able to walk there
//         room X Z X Z X Z …          for "EnForest11.nav", the AI's cells: navigation/NavigationPlan.h
//         …
//     }
#pragma once

#include <cstdint>
#include <map>

#include "tools/discgen/shapes/ShapeReader.h"

namespace discgen {

class PoseLibrary;
class Sources;

struct ShapeResource {
    std::string type;
    std::vector<uint8_t> data;
    std::vector<std::string> textures;
    const Skeleton* skeleton = nullptr;
    Mesh seen{};   // of a model
    Mesh cells{};  // of navigation data
};

class ShapeLibrary {
public:
    ShapeLibrary(Sources& sources, const Palette& palette, const PoseLibrary& poses);

    // False when no shape has that name.
    bool Make(const std::string& resource, ShapeResource& out) const;

private:
    const Statement& FindPart(const std::string& name, const Statement& user) const;
    Shape Read(const std::vector<Statement>& statements, int level, const Skeleton* skeleton = nullptr) const;

    ShapeResource MakeModel(const Statement& source, int level, bool ofBody) const;

    struct Scene;
    Scene ReadScene(const Statement& source) const;
    ShapeResource MakeWorld(const Scene& scene) const;
    ShapeResource MakeGround(const Scene& scene) const;
    ShapeResource MakeCells(const Scene& scene, const Statement& source) const;

    const Palette& m_palette;
    const PoseLibrary& m_poses;
    std::map<std::string, Statement> m_parts, m_models, m_scenes;
};

}  // namespace discgen
