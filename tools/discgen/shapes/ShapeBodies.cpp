// The bodies among the statements that a ShapeReader knows.
#include <algorithm>

#include "tools/discgen/shapes/ShapeReader.h"
#include "tools/discgen/shapes/Solids.h"

namespace discgen {

namespace {

// Reads the numbers as pairs. With `least` at 3, six or eight numbers will do, while four or seven
// go to Fail.
Outline TakeOutline(const Statement& statement, Words& words, size_t least) {
    const std::vector<float> numbers = words.Reals();
    if (numbers.size() < least * 2 || numbers.size() % 2) {
        statement.Fail("\"" + statement.Head() + "\" wants " + std::to_string(least) + " pairs of numbers or more");
    }
    Outline outline;
    for (size_t i = 0; i < numbers.size(); i += 2) outline.push_back({numbers[i], numbers[i + 1]});
    return outline;
}

}  // namespace

// The bevel only shapes the mesh that MakeBox builds; the body gets the plain size, with its
// corners full.
Shape ShapeReader::Box(const Statement& statement, Words& words, const Look& look) {
    const RwV3d size = words.Vector();
    const Options options = ReadOptions(statement, words, look);
    return Finish(MakeBox(size, options.bevel), options, Body::kBox, size);
}

// The size is read in a statement of its own, because the arguments of a call may be evaluated in
// any order and the words must be taken as they stand. No size goes to Finish: hulls and meshes
// are written from their triangles, and only boxes and round bodies need one.
Shape ShapeReader::Wedge(const Statement& statement, Words& words, const Look& look) {
    const RwV3d size = words.Vector();
    return Finish(MakeWedge(size), ReadOptions(statement, words, look), Body::kHull);
}

Shape ShapeReader::Stairs(const Statement& statement, Words& words, const Look& look) {
    const RwV3d size = words.Vector();
    const int steps = words.Int(1, 100);
    // One walks up as on a ramp.
    const Options options = ReadOptions(statement, words, look);
    // The options are read once and copied, since the words can't be read twice. The steps go to
    // Finish with `touched` off and the ramp of the same size with `seen` off, so the two share
    // the work.
    Options steep = options, smooth = options;
    steep.touched = smooth.seen = false;
    Shape shape = Finish(MakeStairs(size, steps), steep, Body::kMesh);
    shape.Append(Finish(MakeWedge(size), smooth, Body::kHull));
    return shape;
}

// The profile gives pairs of distance from the axis and height, two or more. The body is a hull,
// so a waist in the profile is filled in for physics though it shows in the mesh.
Shape ShapeReader::Lathe(const Statement& statement, Words& words, const Look& look) {
    const Outline profile = TakeOutline(statement, words, 2);
    const Options options = ReadOptions(statement, words, look);
    return Finish(MakeLathe(profile, Sides(options)), options, Body::kHull);
}

Shape ShapeReader::Peg(const Statement& statement, Words& words, const Look& look) {
    const float radius = words.Real(), height = words.Real();
    const Options options = ReadOptions(statement, words, look);
    // No more than the radius or half the height, so that the slopes can't pass each other. Radius
    // 0.3, height 0.2 and a bevel of 0.15 give 0.1, and both slopes meet halfway up.
    const float bevel = std::min({options.bevel, radius, height / 2});
    // Goes up the wall and in to the axis, which closes the top. The bottom stays open, as the
    // profile doesn't start at the axis.
    Outline profile{{radius, 0}, {radius, height}, {0, height}};
    if (bevel > 0)
        profile = {
            {radius - bevel, 0}, {radius, bevel}, {radius, height - bevel}, {radius - bevel, height}, {0, height}};
    // Comes after the bevel, which replaces the whole profile and would lose this point.
    if (options.hasBottom) profile.insert(profile.begin(), {0, 0});
    // The body is the full cylinder without its bevel. The third number isn't used when a cylinder
    // is written.
    return Finish(MakeLathe(profile, Sides(options)), options, Body::kCylinder, {radius, height, radius});
}

Shape ShapeReader::Capsule(const Statement& statement, Words& words, const Look& look) {
    const float radius = words.Real(), height = words.Real();
    const Options options = ReadOptions(statement, words, look);
    // Taken once, so that the profile and the turning around the axis are built with the same
    // number.
    const int sides = Sides(options);
    // A height of zero is allowed for the body: it is then written as a sphere.
    return Finish(MakeLathe(CapsuleProfile(radius, height, sides), sides), options, Body::kCapsule,
                  {radius, height, radius});
}

Shape ShapeReader::Tube(const Statement& statement, Words& words, const Look& look) {
    const float radius = words.Real();
    // Takes points three numbers at a time until a word is no number; that word is left for the
    // options.
    std::vector<RwV3d> line;
    while (words.IsNumber()) line.push_back(words.Vector());
    if (line.size() < 2) statement.Fail("a tube leads through two points or more");
    const Options options = ReadOptions(statement, words, look);
    // Half as many sides as other round things get, but at least the three that enclose a space:
    // 12 become 6, and 5 become 3 rather than 2.
    return Finish(MakeTube(radius, line, std::max(Sides(options) / 2, 3)), options, Body::kMesh);
}

Shape ShapeReader::Plate(const Statement& statement, Words& words, const Look& look) {
    const float thickness = words.Real();
    const Outline outline = TakeOutline(statement, words, 3);
    const Options options = ReadOptions(statement, words, look);
    // Each smoothing doubles the corners, so 4 corners smoothed twice make 16. The body is a mesh,
    // which keeps hollows in the outline that a hull would close.
    return Finish(MakePlate(Smoothed(outline, options.smooth), thickness, options.bevel, options.hasBottom), options,
                  Body::kMesh);
}

Shape ShapeReader::Ribbon(const Statement& statement, Words& words, const Look& look) {
    const float width = words.Real();
    const Outline line = TakeOutline(statement, words, 2);
    const Options options = ReadOptions(statement, words, look);
    std::vector<RwV3d> points;
    // Smoothed as a line, so the ribbon still begins and ends where the statement says. The second
    // number of a pair is z, and all points lie at height 0.
    for (const RwV2d& point : Smoothed(line, options.smooth, true)) points.push_back({point.x, 0, point.y});
    return Finish(MakeRibbon(width, points), options, Body::kMesh);
}

// The order of the words is fixed: three numbers for the size, then cell, waves and a whole seed
// from 0 to 9999, and the options last.
Shape ShapeReader::Field(const Statement& statement, Words& words, const Look& look) {
    const RwV3d size = words.Vector();
    const float cell = words.Real(), waves = words.Real();
    const int seed = words.Int(0, 9999);
    return Finish(MakeField(size, cell, waves, seed), ReadOptions(statement, words, look), Body::kMesh);
}

// Two numbers are enough, as the body comes from the card's own triangles.
Shape ShapeReader::Card(const Statement& statement, Words& words, const Look& look) {
    const float width = words.Real(), height = words.Real();
    return Finish(MakeCard(width, height), ReadOptions(statement, words, look), Body::kMesh);
}

}  // namespace discgen
