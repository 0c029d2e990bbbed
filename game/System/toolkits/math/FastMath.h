// Sines, cosines and random numbers from tables: coarse, and the same in every run. Angles are radians.
#pragma once

namespace FastMath {

extern const float TableCosData[256];  // one turn

float TableCos(float angle);  // of its absolute value
float TableSin(float angle);
void TableSinCos(float angle, float* sine, float* cosine);

// 0 to 1, nearest to the middle.
float TableFRand();

// Smooth noise from -1 to 1 that repeats every 64 units.
float SampleGausian(float x, float y);

}  // namespace FastMath
