// All effects of the folder "effects". "Hit_FX" is the resource "Hit_FX.rws". Times are frames, 30 a second.
//
//     effect Land_FX 12 {                 name and length; its particles outlive it
//         with hero_land stays            a clip that starts it, for figures that attach it. It goes with the figure,
//         with hero_hit1 on cap linked    "stays" where that stood, or sits "on" a bone; "linked" ends with the clip
//         always hero on cap              or it is there as long as a figure of this skeleton
//         model marble                    what is seen beside particles
//         clip marble_roll                for a model with a skeleton; it gives the length
//         reach 3                         metres that its particles get away, or they vanish at the picture's edge
//         emitter rim 0.3 { … }           ParticleReader.h
//         layer beam { … }                LayerReader.h
//         use poof size=2                 what a part has
//     }
//     effect Swish_FX 18 {                or nothing but a trail, which ends with the clip
//         with hero_hit1 along right_shoulder right_hand      two to eight bones
//         trail Swish 0.2 0 1 1 0         texture; length (0.2: some 50 cross-sections); its light over the 18 frames
//     }
//     part poof size=1 { … }
//
// A hit's z axis points the way of the blow, a projectile's the way that it flies.
#pragma once

#include "tools/discgen/shapes/ShapeLibrary.h"

namespace discgen {

class EffectLibrary {
public:
    EffectLibrary(Sources& sources, const Palette& palette, const PoseLibrary& poses, const ShapeLibrary& shapes);

    ShapeResource Make(const std::string& name, const Statement& user) const;

private:
    std::vector<Statement> Unfold(const std::vector<Statement>& statements, int depth = 0) const;
    std::string ReadAttachment(const Statement& statement) const;
    ShapeResource MakeModel(const Statement& user) const;
    struct Contents;
    Contents Read(const Statement& source) const;

    const Palette& m_palette;
    const PoseLibrary& m_poses;
    const ShapeLibrary& m_shapes;
    std::map<std::string, Statement> m_effects, m_parts;
};

}  // namespace discgen
