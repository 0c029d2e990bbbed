/*
 * Builds shapes by running one method for each statement, chosen by its first word. A method takes
 * its own numbers first, then lets ReadOptions use up the rest of the line, and groups read their
 * block through ReadAll again, handing their look down. Finish or FinishGroup then applies the
 * options and moves the result into place, so inner places act before outer ones. Along the way
 * the reader keeps the nesting depth and a pointer to the outermost shape so far, on which things
 * are scattered.
 */
#include "tools/discgen/shapes/ShapeReader.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/entities/Placement.h"
#include "tools/discgen/figures/Skeleton.h"
#include "tools/discgen/paint/Noise.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

namespace {

// The highest facet under a place; null when there is none.
const Facet* FindGround(const Mesh& mesh, float x, float z, float& height) {
    const Facet* found = nullptr;
    for (const Facet& facet : mesh.facets) {
        const RwV3d &a = facet.corners[0].position, &b = facet.corners[1].position, &c = facet.corners[2].position;
        // Twice the area as seen from above, with a sign: positive when the facet looks up. With
        // (x, z) corners a (0, 0), b (0, 1) and c (1, 0) it is 1; with b and c swapped it is -1.
        const float area = (b.z - a.z) * (c.x - a.x) - (b.x - a.x) * (c.z - a.z);
        if (area <= 1e-6f) continue;  // seen from below, or upright
        // v and w are the weights of b and c. In the triangle above, the place (0.25, 0.25) gives
        // 0.25 for both; their sum is at most 1, so it lies inside.
        const float v = ((z - a.z) * (c.x - a.x) - (x - a.x) * (c.z - a.z)) / area;
        const float w = ((b.z - a.z) * (x - a.x) - (b.x - a.x) * (z - a.z)) / area;
        if (v < 0 || w < 0 || v + w > 1) continue;
        const float y = a.y + (b.y - a.y) * v + (c.y - a.y) * w;
        // There is no upper limit, so a roof wins over the floor below it. At equal height the
        // earlier facet stays.
        if (found && y <= height) continue;
        found = &facet;
        height = y;
    }
    return found;
}

}  // namespace

ShapeReader::Maker ShapeReader::FindMaker(const std::string& name) {
    static constexpr struct {
        const char* name;
        Maker maker;
    } kMakers[] = {
        {"box", &ShapeReader::Box},     {"wedge", &ShapeReader::Wedge}, {"stairs", &ShapeReader::Stairs},
        {"lathe", &ShapeReader::Lathe}, {"peg", &ShapeReader::Peg},     {"capsule", &ShapeReader::Capsule},
        {"tube", &ShapeReader::Tube},   {"plate", &ShapeReader::Plate}, {"ribbon", &ShapeReader::Ribbon},
        {"field", &ShapeReader::Field}, {"card", &ShapeReader::Card},   {"join", &ShapeReader::Join},
        {"ring", &ShapeReader::Ring},   {"row", &ShapeReader::Row},     {"scatter", &ShapeReader::Scatter},
        {"use", &ShapeReader::Use},     {"on", &ShapeReader::On},       {"piece", &ShapeReader::Piece},
    };
    for (const auto& row : kMakers) {
        if (name == row.name) return row.maker;
    }
    return nullptr;
}

Shape ShapeReader::ReadAll(const std::vector<Statement>& statements, const Look& look) {
    constexpr int kDeepest = 32;
    Shape whole;
    const Shape* outside = m_ground;
    // Only the outermost block becomes the ground. Blocks inside it see what its finished
    // statements have built, but not their own neighbours within the group.
    if (!outside) m_ground = &whole;
    for (const Statement& statement : statements) {
        const Maker maker = FindMaker(statement.Head());
        if (!maker) statement.Fail("nothing is built with \"" + statement.Head() + "\"");
        // Counts nested statements of all kinds, not only "use". A part that uses itself would
        // never end; here the 33rd level fails.
        if (++m_depth > kDeepest) statement.Fail("parts use each other in a circle");
        Words words(statement);
        const Shape shape = (this->*maker)(statement, words, look);
        --m_depth;
        whole.Append(shape);
    }
    // Back to null after the outermost block, so the pointer doesn't outlive the local shape it
    // points to.
    m_ground = outside;
    return whole;
}

// Tries one option and uses up its words only on a match. False means that nothing was taken, so
// the caller can offer the same word to others.
bool ShapeReader::Options::Take(Words& words) {
    static constexpr struct {
        const char* name;
        bool Options::*flag;
        bool value;
    } kFlags[] = {{"ghost", &Options::touched, false},   {"unseen", &Options::seen, false},
                  {"bottom", &Options::hasBottom, true}, {"inside", &Options::inside, true},
                  {"bright", &Options::bright, true},    {"near", &Options::near, true}};
    static constexpr struct {
        const char* name;
        float Options::*number;
    } kNumbers[] = {{"bevel", &Options::bevel},
                    {"apart", &Options::apart},
                    {"coarse", &Options::coarse},
                    {"shine", &Options::shine}};
    for (const auto& row : kFlags) {
        if (!words.Takes(row.name)) continue;
        this->*row.flag = row.value;
        return true;
    }
    for (const auto& row : kNumbers) {
        if (!words.Takes(row.name)) continue;
        this->*row.number = words.Real();
        return true;
    }
    return false;
}

// Reads the line to its end, in whatever order the options stand. It starts with the look of the
// group, so a statement only has to name what differs. A word that nobody takes is refused, which
// means a method must have read its own numbers before.
ShapeReader::Options ShapeReader::ReadOptions(const Statement& statement, Words& words, const Look& look) const {
    Options options;
    options.look = look;
    Placement placement;
    while (!words.IsFinished()) {
        if (placement.Take(words) || options.Take(words)) continue;
        if (options.look.surface.Take(words, statement, m_palette)) continue;
        if (words.Takes("rim")) {
            options.look.hasRim = options.look.rim.Take(words, statement, m_palette);
            if (!options.look.hasRim) words.Refuse();
        } else if (words.Takes("round")) {
            options.sides = words.Int(3, 64);
        } else if (words.Takes("smooth")) {
            options.smooth = words.Int(0, 4);
        } else if (words.Takes("on")) {
            options.on = words.Text("a texture");
        } else {
            words.Refuse();
        }
    }
    // Asked for only now, because the parts of a place can be spread over the line.
    options.place = placement.GetMatrix();
    // Bevels are small detail and are left out of all levels but the finest.
    if (m_level > 0) options.bevel = 0;
    return options;
}

Shape ShapeReader::Finish(Mesh mesh, const Options& options, Body::Kind kind, const RwV3d& size) const {
    Shape shape;
    // A "near" shape is gone altogether at coarser levels, body included. A "near" group loses
    // only what is seen.
    if (options.near && m_level > 0) return shape;
    options.look.surface.PutOn(mesh, false);
    (options.look.hasRim ? options.look.rim : options.look.surface).PutOn(mesh, true);
    if (options.inside) mesh.TurnInsideOut();
    for (Facet& facet : mesh.facets) {
        facet.bright = options.bright;
        facet.shine = options.shine;
        facet.coarse = options.coarse;
    }
    if (options.touched) {
        // A copy, as the mesh is still needed for the seen side; it is moved away only further
        // down.
        shape.touched = mesh;
        Body body{kind, size, {}, {}};
        // Hulls and meshes carry their triangles, which already stand on the ground. The other
        // kinds are described by their size around a centre, so they are lifted: a box 2 high by
        // 1, a capsule with radius 0.3 and length 1.2 by 0.3 + 0.6 = 0.9.
        if (kind == Body::kHull || kind == Body::kMesh) {
            body.mesh = mesh;
        } else {
            body.place.pos.y = kind == Body::kCapsule ? size.x + size.y / 2 : size.y / 2;
        }
        shape.bodies.push_back(std::move(body));
    }
    if (options.seen) shape.seen = std::move(mesh);
    // Last, so that the seen and touched sides and the body all move together.
    shape.Transform(options.place);
    return shape;
}

// What is said of a group holds for all that is in it.
Shape ShapeReader::FinishGroup(Shape shape, const Options& options) const {
    if (!options.seen || (options.near && m_level > 0)) shape.seen = {};
    if (!options.touched) {
        shape.touched = {};
        shape.bodies.clear();
    }
    for (Facet& facet : shape.seen.facets) {
        // A group can add to these but not take away: with "coarse 2" on the group, a member with
        // 3 keeps 3 and one with 1 gets 2.
        facet.bright = facet.bright || options.bright;
        facet.shine = std::max(facet.shine, options.shine);
        facet.coarse = std::max(facet.coarse, options.coarse);
    }
    shape.Transform(options.place);
    return shape;
}

Shape ShapeReader::Join(const Statement& statement, Words& words, const Look& look) {
    const Options options = ReadOptions(statement, words, look);
    return FinishGroup(ReadAll(statement.block, options.look), options);
}

// The block's shape, COUNT times.
Shape ShapeReader::Repeat(const Statement& statement, int count, const Options& options,
                          const std::function<RwMatrix(float index)>& placeOf) {
    // Read once and copied, so the copies are alike, even when there is a scatter in the block.
    // Each starts from this one, so places don't add up.
    const Shape one = ReadAll(statement.block, options.look);
    Shape whole;
    for (int i = 0; i < count; ++i) {
        Shape copy = one;
        copy.Transform(placeOf(static_cast<float>(i)));
        whole.Append(copy);
    }
    return FinishGroup(std::move(whole), options);
}

Shape ShapeReader::Ring(const Statement& statement, Words& words, const Look& look) {
    constexpr RwV3d kUp{0, 1, 0};
    const int count = words.Int(1, 1000);
    // The count is at least 1, so the division holds. A count of 8 gives steps of 45 degrees.
    const float radius = words.Real(), step = 360 / static_cast<float>(count);
    return Repeat(statement, count, ReadOptions(statement, words, look), [&](float index) {
        RwMatrix place;
        place.pos.z = radius;
        // First out along z, then round the origin. This way each copy also turns itself and keeps
        // the same side to the middle.
        RwMatrixRotate(&place, &kUp, step * index, rwCOMBINEPOSTCONCAT);
        return place;
    });
}

Shape ShapeReader::Row(const Statement& statement, Words& words, const Look& look) {
    const int count = words.Int(1, 1000);
    const RwV3d step = words.Vector();
    return Repeat(statement, count, ReadOptions(statement, words, look), [&](float index) {
        RwMatrix place;
        // The first copy stays where it is: 3 copies with a step of 2 stand at 0, 2 and 4.
        place.pos = step * index;
        return place;
    });
}

Shape ShapeReader::Scatter(const Statement& statement, Words& words, const Look& look) {
    const int count = words.Int(1, 10000);
    const float x0 = words.Real(), z0 = words.Real(), x1 = words.Real(), z1 = words.Real();
    const int seed = words.Int(0, 9999);
    const Options options = ReadOptions(statement, words, look);
    // Without this the choice of a kind below would reach into an empty list.
    if (statement.block.empty()) statement.Fail("nothing to scatter");
    constexpr RwV3d kUp{0, 1, 0};
    constexpr int kTries = 12;
    std::vector<Shape> kinds;
    for (const Statement& kind : statement.block) kinds.push_back(ReadAll({kind}, options.look));
    Shape whole;
    std::vector<RwV3d> taken;
    // Spots can fail, so there are up to 12 tries for each copy wanted: 1200 for 100. When they
    // run out, fewer copies stand there and nothing fails.
    for (int i = 0; i < count * kTries && static_cast<int>(taken.size()) < count; ++i) {
        // Each draw has its own number, from 0 to 5 below. Reusing one would tie two properties
        // together, such as the size to the place.
        const auto chance = [&](int what) { return Chance(i, what, seed); };
        RwV3d spot{x0 + (x1 - x0) * chance(0), 0, z0 + (z1 - z0) * chance(1)};
        // Fills in the height of the spot. The ground is set whenever a statement is being read,
        // and it doesn't yet hold this scatter's copies, so they don't stand on each other.
        const Facet* ground = FindGround(m_ground->seen, spot.x, spot.z, spot.y);
        if (!ground || (!options.on.empty() && ground->texture != options.on)) continue;
        // Measured on the flat, without the height. With "apart" at 0 no distance is too small.
        const bool free = std::ranges::none_of(
            taken, [&](const RwV3d& other) { return std::hypot(other.x - spot.x, other.z - spot.z) < options.apart; });
        if (!free) continue;
        taken.push_back(spot);
        // A chance below 1 keeps the index in range: 0.7 of 3 kinds is 2.1, the third one.
        Shape copy = kinds[static_cast<size_t>(chance(2) * static_cast<float>(kinds.size()))];
        const float size = 0.8f + 0.45f * chance(3);
        // For chances from 0 to 1 the width goes from 0.8 to 1.25, and the height is that times
        // 0.9 to 1.15.
        const RwV3d scale{size, size * (0.9f + 0.25f * chance(4)), size};
        RwMatrix place;
        // The order matters: scaling or turning after the move would shift the copy away from its
        // spot.
        RwMatrixScale(&place, &scale, rwCOMBINEREPLACE);
        RwMatrixRotate(&place, &kUp, 360 * chance(5), rwCOMBINEPOSTCONCAT);
        RwMatrixTranslate(&place, &spot, rwCOMBINEPOSTCONCAT);
        copy.Transform(place);
        whole.Append(copy);
    }
    return FinishGroup(std::move(whole), options);
}

Shape ShapeReader::On(const Statement& statement, Words& words, const Look& look) {
    if (!m_skeleton) statement.Fail("the model has no skeleton");
    const std::vector<int> bones = m_skeleton->FindBones(words.Text("a bone"), statement);
    // Only the seen side goes on, so bodies and touched facets in the block are dropped.
    const Mesh worn = Join(statement, words, look).seen;
    Shape whole;
    for (const int index : bones) {
        const Skeleton::Bone& bone = m_skeleton->GetBones()[index];
        RwMatrix place;
        place.pos = bone.place;
        // The block is written for the left side and mirrored in x for the right one of a pair. A
        // right bone that is named alone gets it unmirrored.
        if (bone.isRight && bones.size() > 1) place.right.x = -1;
        Mesh copy = worn;
        copy.Transform(place);
        for (Facet& facet : copy.facets) facet.bone = static_cast<uint8_t>(index);
        whole.seen.Append(copy);
    }
    return whole;
}

Shape ShapeReader::Piece(const Statement& statement, Words& words, const Look& look) {
    constexpr const char* kPieces[] = {"Face", "Other", "Ropes", "Weapon"};
    // The search stops at the first name that matches, so just one word is used up.
    const auto piece = std::ranges::find_if(kPieces, [&](const char* name) { return words.Takes(name); });
    if (piece == std::end(kPieces)) words.Refuse();
    Shape shape = Join(statement, words, look);
    // The number is the place in the list: Face is 0 and Weapon is 3. An outer "piece" overwrites
    // the numbers set by an inner one.
    for (Facet& facet : shape.seen.facets) facet.piece = static_cast<uint8_t>(piece - kPieces);
    return shape;
}

Shape ShapeReader::Use(const Statement& statement, Words& words, const Look& look) {
    const std::string& name = words.Text("a part");
    const Statement& part = m_findPart(name, statement);
    // Starts behind the part's name, where its default values stand.
    Words definition(part, 2);
    Values values;
    TakeValues(definition, values);
    definition.End();
    // Comes second, so that the values of the user replace the defaults. What remains in the line
    // is left to Join as options.
    TakeValues(words, values);
    // A copy with the part's block filled in; the part itself stays as it is for the next user.
    Statement joined = statement;
    joined.block = FillIn(part.block, values);
    return Join(joined, words, look);
}

}  // namespace discgen
