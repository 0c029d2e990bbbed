// Sines, cosines and random numbers from tables: coarse, and the same in every run. Angles are radians.
#pragma once

#include <array>

namespace FastMath {

extern const std::array<float, 256> TableCosData;  // one turn
extern const std::array<float, 256> TableRand;     // 0 to 1/3

float TableCos(float angle);  // of its absolute value, as is TableSinCos
float TableSin(float angle);
void TableSinCos(float angle, float* sine, float* cosine);

// 0 to 1, nearly evenly; the same 256 numbers over and over.
float TableFRand();

// Smooth noise from -1 to 1 that repeats every 64 units.
float SampleGausian(float x, float y);

}  // namespace FastMath
