// The films that can be seen again, in the order of the story.
#pragma once

#include <string>

namespace FMV_Movies_Strings {

inline constexpr float scrollingSpeed = 5;  // lines a second while an arrow is held

inline constexpr const char* kNames[] = {
    "Fmv02", "Fmv04",  "SC05",  "Fmv06", "Fmv07", "Fmv08", "SC09",  "Fmv10", "Fmv11", "Fmv12", "Fmv13",
    "Fmv14", "Fmv15",  "Fmv17", "SC18",  "Fmv19", "SC20",  "Fmv21", "Fmv22", "SC23",  "Fmv24", "Fmv26",
    "SC27",  "Fmv28",  "Fmv29", "Fmv30", "Fmv32", "SC33",  "Fmv34", "Fmv35", "Fmv36", "Fmv37", "Fmv38",
    "Fmv40", "Fmv42",  "SC43",  "Fmv44", "SC54",  "Fmv45", "Fmv46", "Fmv47", "Fmv49", "Fmv51", "SC52",
    "Fmv53", "Fmv54a", "Fmv55", "SC56",  "Fmv57", "SC58",  "Fmv59", "SC60",  "Fmv61", "Fmv62", "Fmv64"};
inline constexpr int noOfAllMovies = std::size(kNames);
static_assert(noOfAllMovies == 55);

// How many of them belong to the story so far, by the furthest finished level.
inline constexpr int FMVsAvailable[] = {5, 6, 10, 12, 16, 19, 21, 25, 29, 32, 35, 40, 43, 45, 46, 48, 51, 55, 55};

inline std::string pathsToMovies(int film) { return std::string("/FMV/") + kNames[film] + ".mo"; }
inline std::string STRnamesOfMovies(int film) { return std::string("ui_Name_FMV_") + kNames[film]; }  // their texts

}  // namespace FMV_Movies_Strings
