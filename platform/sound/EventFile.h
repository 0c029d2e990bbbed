// What a project's event file says. Little-endian; a text is a u8 length and its bytes.
//
//   "EVT1"; text project; text bank
//   u16 groups x {text name, u16 parent (an earlier group) or 0xFFFF}
//   u16 events x {text name, u16 group, u8 most playing at once, priority, 3D, 0; f32 volume, fade seconds, near, far
//       u8 properties x {text name, u8 kind; kind 0: i32, kind 1: text}
//       u8 parameters x {text name, f32 low, high, start}
//       u8 layers x {u8 loops, u8 waves x u16, u8 parameter or 0xFF, u8 points x {f32 value (rising), volume}}}
//
// Properties are for the game, but for "Ending": so many milliseconds are still heard when the event is cut off.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace sound {

struct EventFile {
    static constexpr uint16_t kNoParent = 0xFFFF;
    static constexpr uint8_t kNoParameter = 0xFF;

    struct Group {
        std::string name;
        uint16_t parent;
    };
    struct Property {
        std::string name;
        bool isText;
        int32_t number;
        std::string text;
    };
    struct Parameter {
        std::string name;
        float low, high, start;
    };
    struct Point {
        float value, volume;
    };
    struct Layer {
        float volumeAt(float value) const;

        bool loops;
        std::vector<uint16_t> waves;  // each start chooses one
        uint8_t parameter;
        std::vector<Point> curve;
    };
    struct Event {
        std::string name;
        uint16_t group;
        uint8_t maxPlaybacks, priority;
        bool placed;
        float volume, fadeSeconds, near, far;
        std::vector<Property> properties;
        std::vector<Parameter> parameters;
        std::vector<Layer> layers;
    };

    static std::optional<EventFile> read(std::span<const char> bytes);  // nothing if it is damaged

    std::string project, bank;
    std::vector<Group> groups;
    std::vector<Event> events;
};

}  // namespace sound
