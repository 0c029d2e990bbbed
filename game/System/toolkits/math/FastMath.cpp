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

constexpr int kNoiseSize = 64;
constexpr auto kNoise = RandomTable<kNoiseSize * kNoiseSize>(64, -1, 1);

int Index(float angle) { return TruncToInt(std::fabs(angle) * kStepsPerRadian) & 255; }

}  // namespace

constinit const std::array<float, 256> TableCosData = CosineTable();
constinit const std::array<float, 256> TableRand = RandomTable<256>(7, 0, 1 / 3.0f);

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
