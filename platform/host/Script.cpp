// The input script: one line for each change, "FRAME REMOTE CHANGE"; "#" begins a comment.
//
//   120 0 A down           or up; the buttons are those of kNames
//   150 0 point 0.2 -0.4   or "point off"
//   160 0 stick 0 1        right and up are positive
//   300 1 connect          or disconnect
//   310 0 pad              what is in the hand; at first it is "keys"
#include <algorithm>
#include <fstream>
#include <sstream>

#include "platform/host/Controls.h"
#include "platform/host/Hand.h"
#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

constexpr std::pair<const char*, uint32_t> kNames[] = {
    {"A", control::A},       {"B", control::B},         {"C", control::C},
    {"Z", control::Z},       {"1", control::One},       {"2", control::Two},
    {"plus", control::Plus}, {"minus", control::Minus}, {"home", control::Home},
    {"left", control::Left}, {"right", control::Right}, {"up", control::Up},
    {"down", control::Down}, {"shake", control::Shake}, {"escape", control::Plus | control::Escape},
};

struct Change {
    int frame = 0, channel = 0;
    enum { Button, Point, PointOff, Stick, Connect, Disconnect, Pad, Keys } kind = Button;
    uint32_t control = 0;
    bool down = false;
    float x = 0, y = 0;
};

std::vector<Change> s_script;  // by frame
size_t s_next = 0;
bool s_runs = false;

bool readPlace(std::istream& words, Change& change) {
    return words >> change.x >> change.y && std::max(std::abs(change.x), std::abs(change.y)) <= 1;
}

bool readChange(std::istream& words, Change& change) {
    std::string what, how;
    if (!(words >> change.frame >> change.channel >> what)) return false;
    if (change.frame < 0 || change.channel < 0 || change.channel > 1) return false;
    constexpr std::pair<const char*, decltype(Change::kind)> kAlone[] = {
        {"connect", Change::Connect}, {"disconnect", Change::Disconnect}, {"pad", Change::Pad}, {"keys", Change::Keys}};
    if (const auto* row = std::ranges::find(kAlone, what, [](auto& row) { return std::string_view(row.first); });
        row != std::end(kAlone)) {
        change.kind = row->second;
        return true;
    }
    if (what == "stick") {
        change.kind = Change::Stick;
        return readPlace(words, change);
    }
    if (what == "point") {
        const auto place = words.tellg();
        change.kind = Change::PointOff;
        if (words >> how && how == "off") return true;
        words.clear();
        words.seekg(place);
        change.kind = Change::Point;
        return readPlace(words, change);
    }
    change.control = controlNamed(what);
    if (!change.control || !(words >> how) || (how != "down" && how != "up")) return false;
    change.down = how == "down";
    return true;
}

void apply(const Change& change) {
    Remote& record = remote(change.channel);
    const uint32_t held = controls(change.channel);
    switch (change.kind) {
        case Change::Button:
            setControls(change.channel, change.down ? held | change.control : held & ~change.control, record.stickX,
                        record.stickY);
            break;
        case Change::Stick:
            setControls(change.channel, held, int(change.x * kFullStick), int(change.y * kFullStick));
            break;
        case Change::Point:
            record.x = change.x;
            record.y = change.y;
            record.pointing = true;
            break;
        case Change::PointOff:
            record.pointing = false;
            break;
        case Change::Connect:
        case Change::Disconnect:
            connectRemote(change.channel, change.kind == Change::Connect);
            break;
        case Change::Pad:
        case Change::Keys:
            takeUp(change.channel, change.kind == Change::Pad);
            break;
    }
}

}  // namespace

uint32_t controlNamed(std::string_view name) {
    const auto row = std::ranges::find_if(kNames, [&](auto& named) { return name == named.first; });
    return row == std::end(kNames) ? 0 : row->second;
}

void startScript(const std::string& file) {
    s_script.clear();
    s_next = 0;
    s_runs = !file.empty();
    if (!s_runs) return;
    std::ifstream lines(file);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string more;
        if ((words >> std::ws).eof()) continue;
        Change change;
        if (!readChange(words, change) || words >> more) {
            refuse(file + ", line " + std::to_string(number) + ": not an input change: " + line);
        }
        s_script.push_back(change);
    }
    std::stable_sort(s_script.begin(), s_script.end(), [](auto& a, auto& b) { return a.frame < b.frame; });
    runScript(0);
}

void runScript(int frame) {
    while (s_next < s_script.size() && s_script[s_next].frame <= frame) apply(s_script[s_next++]);
}

bool scriptRuns() { return s_runs; }

}  // namespace host
