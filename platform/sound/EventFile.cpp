/*
 * Turns the bytes of an event file into an EventFile and works out a layer's volume from its
 * curve. The reader goes through the bytes once from front to back, so the order of its calls is
 * the order of the format. Each check feeds one flag that never recovers; the flag is looked at
 * when everything has been read, and a single fault discards the whole file.
 */
#include "platform/sound/EventFile.h"

#include <algorithm>
#include <cstring>

namespace sound {
namespace {

constexpr float kHuge = 1e6f;

// After the first fault it hands out zeros.
class EventFileReader {
public:
    explicit EventFileReader(std::span<const char> bytes) : m_rest(bytes) {}

    std::optional<EventFile> file() {
        EventFile file;
        require(characters(4) == "EVT1");
        file.project = text();
        file.bank = text();
        file.groups = list<uint16_t>([&] { return EventFile::Group{text(), number<uint16_t>()}; });
        // A parent has to come earlier in the list, which rules out rings. The first group can
        // therefore have none.
        for (size_t i = 0; i < file.groups.size(); ++i)
            require(file.groups[i].parent < i || file.groups[i].parent == EventFile::kNoParent);
        file.events = list<uint16_t>([&] { return event(file.groups.size()); });
        return m_good ? std::optional(std::move(file)) : std::nullopt;
    }

private:
    EventFile::Event event(size_t groups) {
        EventFile::Event event;
        event.name = text();
        event.group = number<uint16_t>();
        // A limit of 0 is raised to 1, so that makeRoom has at least one playing instance in hand
        // when the limit is reached.
        event.maxPlaybacks = std::max<uint8_t>(number<uint8_t>(), 1);
        event.priority = number<uint8_t>();
        event.placed = number<uint8_t>() != 0;
        // The byte isn't used, but it has to be taken so that the volume is read from the right
        // place.
        number<uint8_t>();
        event.volume = real(0, 16);
        event.fadeSeconds = real(0, 3600);
        event.near = real(0, kHuge);
        event.far = real(0, kHuge);
        // Only a placed event needs distances that make sense, with 0 < near < far.
        require(event.group < groups && (!event.placed || (event.near > 0 && event.far > event.near)));
        event.properties = list<uint8_t>([&] { return property(); });
        event.parameters = list<uint8_t>([&] { return parameter(); });
        // Comes after the parameters, since each layer's parameter index is checked against their
        // number.
        event.layers = list<uint8_t>([&] { return layer(event.parameters.size()); });
        return event;
    }

    EventFile::Property property() {
        std::string name = text();
        const uint8_t kind = number<uint8_t>();
        require(kind <= 1);
        if (kind == 1) return {std::move(name), true, 0, text()};
        return {std::move(name), false, number<int32_t>(), {}};
    }

    EventFile::Parameter parameter() {
        std::string name = text();
        // Each number bounds the next: high can't lie below low, and the start value has to lie
        // between them.
        const float low = real(-kHuge, kHuge), high = real(low, kHuge);
        return {std::move(name), low, high, real(low, high)};
    }

    EventFile::Layer layer(size_t parameters) {
        EventFile::Layer layer;
        layer.loops = number<uint8_t>() != 0;
        layer.waves = list<uint8_t>([&] { return number<uint16_t>(); });
        layer.parameter = number<uint8_t>();
        float last = -kHuge;
        // Each point's value is the lower bound for the next. Values 0, 5, 5 pass, while 0, 5, 4
        // is a fault.
        layer.curve = list<uint8_t>([&] { return EventFile::Point{last = real(last, kHuge), real(0, 16)}; });
        require(!layer.waves.empty() && (layer.parameter < parameters || layer.parameter == EventFile::kNoParameter));
        return layer;
    }

    template <class Count, class Read>
    auto list(Read read) -> std::vector<decltype(read())> {
        std::vector<decltype(read())> items;
        // Stops at the first fault, so a damaged count doesn't fill the list with empty items.
        for (int left = number<Count>(); left > 0 && m_good; --left) items.push_back(read());
        return items;
    }

    template <class Number>
    Number number() {
        Number value{};
        // After a fault there are no bytes to copy, and the value stays zero.
        const std::string bytes = characters(sizeof value);
        std::memcpy(&value, bytes.data(), bytes.size());
        return value;
    }

    float real(float low, float high) {
        const float value = number<float>();
        // NaN fails both comparisons and so counts as a fault.
        require(value >= low && value <= high);
        return value;
    }

    std::string text() { return characters(number<uint8_t>()); }

    std::string characters(size_t count) {
        require(count <= m_rest.size());
        if (!m_good) return {};
        std::string taken(m_rest.data(), count);
        m_rest = m_rest.subspan(count);
        return taken;
    }

    void require(bool condition) { m_good = m_good && condition; }

    std::span<const char> m_rest;
    bool m_good = true;
};

}  // namespace

std::optional<EventFile> EventFile::read(std::span<const char> bytes) { return EventFileReader(bytes).file(); }

float EventFile::Layer::volumeAt(float value) const {
    if (curve.empty()) return 1;
    // Finds the first point above the value; outside the curve the nearest end's volume holds.
    // With points (0, 0) and (10, 1), a value of 2.5 gives 0 + 1 * (2.5 / 10) = 0.25. The point
    // before is never above the value, so the divisor isn't zero even where points share a value.
    const auto next = std::ranges::upper_bound(curve, value, {}, &Point::value);
    if (next == curve.begin()) return next->volume;
    const Point& last = next[-1];
    if (next == curve.end()) return last.volume;
    return last.volume + (next->volume - last.volume) * ((value - last.value) / (next->value - last.value));
}

}  // namespace sound
