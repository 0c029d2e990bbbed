/*
 * Turns the lines of a scene that concern navigation into outlines and crossings, and then answers
 * what kind of ground a place is. Take sorts each line by its first word into one of the plan's
 * lists, and GetKind reads rooms, hazards, spots and crossings back. The order of the rooms is
 * kept, because it decides between overlapping ones.
 */
#include "tools/discgen/navigation/NavigationPlan.h"

#include <algorithm>
#include <cmath>

#include "tools/discgen/source/Words.h"

namespace discgen {

static NavigationPlan::Outline ReadOutline(const Statement& statement) {
    Words words(statement);
    NavigationPlan::Outline outline;
    outline.water = statement.Head() == "room" && words.Takes("water");
    while (words.IsNumber()) outline.corners.push_back({words.Real(), 0, words.Real()});
    if (words.Takes("between")) {
        // The lower height has to come first, since Holds asks for low <= y <= high.
        outline.low = words.Real();
        outline.high = words.Real();
    }
    words.End();
    if (outline.corners.size() < 3) statement.Fail("an outline has three corners or more");
    return outline;
}

static NavigationPlan::Crossing ReadCrossing(const Statement& statement) {
    constexpr size_t kLongestName = 31;
    Words words(statement);
    NavigationPlan::Crossing crossing{statement, statement.Head() == "jump"};
    // A jump has no names on its line, so both become "jump"; a carry reads its two here, before
    // the places.
    for (std::string& name : crossing.names) {
        name = crossing.isJump ? "jump" : words.Text("a portal's name");
        if (name.size() > kLongestName) statement.Fail("the name is longer than 31 characters");
    }
    // Braces make the two places be read from left to right, as they stand on the line.
    crossing.ends = {words.Vector(), words.Vector()};
    words.End();
    return crossing;
}

bool NavigationPlan::Take(const Statement& statement) {
    const std::string& head = statement.Head();
    if (head == "way") {
        ways.push_back(statement);
    } else if (head == "room" || head == "hazard" || head == "spot") {
        (head == "room" ? rooms : head == "hazard" ? hazards : spots).push_back(ReadOutline(statement));
    } else if (head == "jump" || head == "carry") {
        crossings.push_back(ReadCrossing(statement));
    } else {
        return false;
    }
    return true;
}

// Inside is where a ray along x meets an odd number of sides.
bool NavigationPlan::Outline::Holds(const RwV3d& place) const {
    bool inside = false;
    for (size_t i = 0; i < corners.size(); ++i) {
        const RwV3d &a = corners[i], &b = corners[(i + 1) % corners.size()];
        // Skips sides that lie wholly above or below the ray, also level ones, so the division
        // below is never by zero. With corners (0, 0), (4, 0), (4, 4), (0, 4) and the place (1,
        // 2), only the sides at x = 4 and x = 0 remain; 1 < 4 flips and 1 < 0 doesn't, so the
        // place is inside.
        if ((a.z > place.z) == (b.z > place.z)) continue;
        inside ^= place.x < a.x + (b.x - a.x) * (place.z - a.z) / (b.z - a.z);
    }
    return inside && place.y >= low && place.y <= high;
}

bool NavigationPlan::IsAtEnd(const RwV3d& end, const RwV3d& place) {
    // The largest of the three offsets counts, height included, so 0.8 off along both x and z is
    // still at the end.
    return std::max({std::fabs(place.x - end.x), std::fabs(place.y - end.y), std::fabs(place.z - end.z)}) <
           kCrossingReach;
}

NavigationPlan::Kind NavigationPlan::GetKind(const RwV3d& place) const {
    Kind kind;
    for (size_t room = 0; room < rooms.size(); ++room) {
        if (rooms[room].Holds(place)) kind.room = static_cast<int>(room);
    }
    for (const Outline& hazard : hazards) kind.hazard |= hazard.Holds(place);
    for (const Outline& spot : spots) kind.onSpot |= spot.Holds(place);
    for (const Crossing& crossing : crossings) {
        kind.atCrossing |= IsAtEnd(crossing.ends[0], place) || IsAtEnd(crossing.ends[1], place);
    }
    return kind;
}

}  // namespace discgen
