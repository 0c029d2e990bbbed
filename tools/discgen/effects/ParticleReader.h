// Builds particles out of the statements of ".fx" files. Metres, degrees, and frames of 1/30 s.
//
//     emitter point at 0 1 0 look 0 2 0 {    a shape and a place (Placement.h); it emits the way that it looks
//         burst 12 at 3                      about so many at once, in this frame or the first
//         rate 30 from 4 to 20               or so many a second, in pairs
//         cone 40                            how far they scatter, from side to side
//         speed 2 4; size 0.1 0.2            each of these is a number, or the least and the most
//         life 10 14; turn 0 360; picture 0 3
//         particles Chips 4 1 {              a texture with its columns and rows; then "adds" or "subtracts" light, and
//             colour plain cream straw@0         "follows" the effect where it moves. "plain" leaves the texture undyed
//             size 0.5 1; width 1; height 1  factors. These and the colours are spread evenly over the longest life
//             gravity 9; drag 2              metres a second squared, downwards; the speed's part lost in a second
//             spin 360; pictures 0 3         degrees a second; added to its picture
//             pull 2 5 at 0 1 0              a field: its range, and its strongest acceleration
//             swirl 2 5                      the same around its y axis
//             emitter each { … }             its sources are these particles: let it emit only while there are some
//         }
//     }
//
// Shapes: "point"; "ball INNER OUTER", a shell that emits outwards; "ring RADIUS THICKNESS", which lies level and emits
// sideways; "rim RADIUS DEGREES", a level circle that emits outwards and so far up. Each block "particles" has its own
// particles, 64 at most.
#pragma once

#include "tools/assets/motion/EffectWriter.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Palette;

class ParticleReader {
public:
    explicit ParticleReader(const Palette& palette) : m_palette(palette) {}

    void ReadEmitter(const Statement& statement) { AddEmitter(statement, false); }
    const assets::ParticleObjects& GetObjects() const { return m_objects; }

private:
    // Each answers the number of its object.
    RwInt32 AddEmitter(const Statement& statement, bool isBelowParticles);
    RwInt32 AddContainer(const Statement& statement, float longestLife);
    RwInt32 AddField(const Statement& statement);
    RwInt32 Add(assets::ParticleObject object);

    void ReadColours(const Statement& statement, assets::ParticleObject& container, int keys) const;

    const Palette& m_palette;
    assets::ParticleObjects m_objects;
};

}  // namespace discgen
