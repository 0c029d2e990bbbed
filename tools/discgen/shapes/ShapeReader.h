// Builds shapes out of the statements of ".shape" files.
//
// Bodies, standing on the ground around the origin; y goes up:
//
//     box W H D bevel B               wedge W H D                 stairs W H D STEPS
//     lathe R Y R Y …                 peg R H                     capsule R H              tube R X Y Z X Y Z …
//     plate T X Z X Z … smooth N      ribbon W X Z X Z … smooth N field W H D CELL WAVES SEED
//     card W H
//
// Groups: join { … }, ring COUNT RADIUS { … }, row COUNT DX DY DZ { … }, scatter COUNT X Z X Z SEED { … } (one of its
// statements at a time, on the ground, where no other is within "apart" metres; "on TEXTURE": only there), and
// use NAME value=… for a part that is defined elsewhere.
//
// In a model with a skeleton: on BONE { … } hangs on that bone, is measured from its joint and is only seen; with the
// name of a pair it is there on both sides. piece Face { … }, or Other, Ropes or Weapon, is what graphs show and hide.
//
// Behind the numbers stand a place (Placement.h), a surface (Surface.h), "rim" and the surface of its sides, "round N"
// for the count of sides, "coarse N" for what needs less detail in its light and shadow, "inside" for what is seen from
// within, "bright" for what is lit by itself, "shine S" for what mirrors, "bottom" for plates and pegs that are seen
// from below, and "ghost" for what is only seen or "unseen" for what is only touched. Groups hand their surface down.
#pragma once

#include <functional>

#include "tools/discgen/shapes/Shape.h"
#include "tools/discgen/shapes/Surface.h"

namespace discgen {

class Skeleton;

class ShapeReader {
public:
    using FindPart = std::function<const Statement&(const std::string& name, const Statement& user)>;

    // Details go with the distance: level 0 is the finest. "near" parts are left out of the others.
    ShapeReader(const Palette& palette, FindPart findPart, int level = 0, const Skeleton* skeleton = nullptr)
        : m_palette(palette), m_findPart(std::move(findPart)), m_level(level), m_skeleton(skeleton) {}

    Shape Read(const std::vector<Statement>& statements) { return ReadAll(statements, {}); }

private:
    struct Look {
        Surface surface, rim;
        bool hasRim = false;
    };
    struct Options {
        Look look;
        RwMatrix place;
        int sides = 12, smooth = 0;
        float bevel = 0, apart = 0, coarse = 1, shine = 0;
        std::string on;
        bool seen = true, touched = true, hasBottom = false, near = false, inside = false, bright = false;

        bool Take(Words& words);  // a flag, or a name and its number
    };
    using Maker = Shape (ShapeReader::*)(const Statement& statement, Words& words, const Look& look);
    static Maker FindMaker(const std::string& name);

    Shape ReadAll(const std::vector<Statement>& statements, const Look& look);
    Options ReadOptions(const Statement& statement, Words& words, const Look& look) const;
    Shape Finish(Mesh mesh, const Options& options, Body::Kind kind, const RwV3d& size = {}) const;
    Shape FinishGroup(Shape shape, const Options& options) const;
    Shape Repeat(const Statement& statement, int count, const Options& options,
                 const std::function<RwMatrix(float index)>& placeOf);
    int Sides(const Options& options) const { return std::max(options.sides >> m_level, 4); }

    Shape Box(const Statement& statement, Words& words, const Look& look);
    Shape Wedge(const Statement& statement, Words& words, const Look& look);
    Shape Stairs(const Statement& statement, Words& words, const Look& look);
    Shape Lathe(const Statement& statement, Words& words, const Look& look);
    Shape Peg(const Statement& statement, Words& words, const Look& look);
    Shape Capsule(const Statement& statement, Words& words, const Look& look);
    Shape Tube(const Statement& statement, Words& words, const Look& look);
    Shape Plate(const Statement& statement, Words& words, const Look& look);
    Shape Ribbon(const Statement& statement, Words& words, const Look& look);
    Shape Field(const Statement& statement, Words& words, const Look& look);
    Shape Card(const Statement& statement, Words& words, const Look& look);

    Shape Join(const Statement& statement, Words& words, const Look& look);
    Shape Ring(const Statement& statement, Words& words, const Look& look);
    Shape Row(const Statement& statement, Words& words, const Look& look);
    Shape Scatter(const Statement& statement, Words& words, const Look& look);
    Shape On(const Statement& statement, Words& words, const Look& look);
    Shape Piece(const Statement& statement, Words& words, const Look& look);
    Shape Use(const Statement& statement, Words& words, const Look& look);

    const Palette& m_palette;
    FindPart m_findPart;
    int m_level;
    const Skeleton* m_skeleton;
    const Shape* m_ground = nullptr;  // what the block that is being read has so far
    int m_depth = 0;
};

}  // namespace discgen
