// Writes films: platform/movies/FilmFile.h says what they hold.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/movies/FilmFile.h"

namespace assets {

// The pixels are red, green and blue from the lowest byte up, in rows from the top. Quality goes up to 100. Any thread.
std::vector<uint8_t> EncodeFilmPicture(std::span<const uint32_t> pixels, int width, int quality);

// Counts pictures and tracks itself. Tracks are interleaved; they are cut to the film's length, or filled with silence.
std::vector<uint8_t> WriteFilm(movies::FilmHeader header, const std::vector<std::vector<uint8_t>>& pictures,
                               std::vector<std::vector<int16_t>> tracks);

}  // namespace assets
