#include "game/System/toolkits/math/FastMath.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "game/System/toolkits/math/MathUtils.h"

namespace FastMath {

namespace {

constexpr float kStepsPerRadian = 40.7436637878418f;  // 256 for a turn

constexpr uint32_t NextRandom(uint32_t& state) {
    state = state * 1664525 + 1013904223;
    return state >> 8;  // 24 bits
}

template <size_t N>
constexpr std::array<float, N> RandomTable(uint32_t seed, float low, float high) {
    std::array<float, N> table{};
    for (float& value : table) value = low + (high - low) * static_cast<float>(NextRandom(seed)) / 16777216.0f;
    return table;
}

// By turning one step after the other: the standard cosine isn't there at compile time.
constexpr std::array<float, 256> CosineTable() {
    constexpr double kStepCosine = 0.99969881869620422, kStepSine = 0.024541228522912288;
    std::array<float, 256> table{};
    double cosine = 1, sine = 0;
    for (float& value : table) {
        value = static_cast<float>(cosine);
        const double next = cosine * kStepCosine - sine * kStepSine;
        sine = sine * kStepCosine + cosine * kStepSine;
        cosine = next;
    }
    return table;
}

// TableFRand adds the entries i, 9 i and 27 i. Independent ones would give sums that crowd around the middle, and with
// them cones and rings of particles that are lopsided. So the values rise and fall slowly along each chain i, 3 i, 9 i
// ..., which jumps all over the table: the three are alike, and their sums spread evenly.
constexpr std::array<float, 256> ThirdsTable() {
    std::array<float, 256> table{};
    uint32_t seed = 7;
    for (size_t first = 0; first < table.size(); ++first) {
        if (table[first] > 0) continue;
        size_t length = 1;
        for (size_t i = first * 3 % 256; i != first; i = i * 3 % 256) ++length;
        float phase = static_cast<float>(NextRandom(seed)) / 16777216.0f;
        for (size_t i = first, left = length; left > 0; i = i * 3 % 256, --left) {
            table[i] = (phase < 0.5f ? phase : 1 - phase) * 2 / 3;
            phase += 1 / static_cast<float>(length);
            if (phase >= 1) phase -= 1;
        }
    }
    return table;
}

constexpr int kNoiseSize = 64;
constexpr auto kNoise = RandomTable<kNoiseSize * kNoiseSize>(64, -1, 1);

int Index(float angle) { return TruncToInt(std::fabs(angle) * kStepsPerRadian) & 255; }

}  // namespace

constinit const std::array<float, 256> TableCosData = CosineTable();
constinit const std::array<float, 256> TableRand = ThirdsTable();

float TableCos(float angle) { return TableCosData[Index(angle)]; }

float TableSin(float angle) { return TableCosData[Index(angle - std::numbers::pi_v<float> / 2)]; }

void TableSinCos(float angle, float* sine, float* cosine) {
    const int index = Index(angle);
    *sine = TableCosData[(index + 192) & 255];
    *cosine = TableCosData[index];
}

float TableFRand() {
    static uint8_t ridx1 = 0, ridx2 = 0, ridx3 = 0;
    ridx1 = static_cast<uint8_t>(ridx1 + 1);
    ridx2 = static_cast<uint8_t>(ridx2 + 9);
    ridx3 = static_cast<uint8_t>(ridx3 + 27);
    return TableRand[ridx1] + TableRand[ridx2] + TableRand[ridx3];
}

float SampleGausian(float x, float y) {
    const float floorX = std::floor(x), floorY = std::floor(y);
    const int column = TruncToInt(floorX), row = TruncToInt(floorY);
    const auto at = [&](int right, int down) {
        const int wrappedRow = (row + down) & (kNoiseSize - 1), wrappedColumn = (column + right) & (kNoiseSize - 1);
        return kNoise[static_cast<size_t>(wrappedRow * kNoiseSize + wrappedColumn)];
    };
    const float u = x - floorX, v = y - floorY;
    const float top = at(0, 0) + (at(1, 0) - at(0, 0)) * u;
    const float bottom = at(0, 1) + (at(1, 1) - at(0, 1)) * u;
    return top + (bottom - top) * v;
}

}  // namespace FastMath
