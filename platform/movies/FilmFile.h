// The file of a movie, ".mo". Little-endian, read strictly forwards:
//
//     "MOV1" | u16 width, height | u32 pictures a second x 256, pictures, sound rate | u8 channels, tracks | u16 0
//     for each picture: a sound record for each track, in the order of the languages; a picture record
//     record: u8 kind | u8 track | u16 0 | u32 size | data
//
// Sound is interleaved 16-bit samples, as many as last until the next picture. A picture is a baseline JPEG with halved
// colour planes: each stands alone, so leaving one out costs nothing and damage stays in it.
#pragma once

#include <bit>
#include <cstdint>

namespace movies {

static_assert(std::endian::native == std::endian::little);

struct FilmHeader {
    static constexpr uint32_t kMagic = 'M' | 'O' << 8 | 'V' << 16 | '1' << 24;
    static constexpr int kBlock = 16, kLongestSide = 2048;  // pixels

    // The picture is paced by the game's 30 frames, and six pictures' sound must be more than a player calls starving.
    bool isPlayable() const {
        const auto fits = [](int side) { return side > 0 && side <= kLongestSide && side % kBlock == 0; };
        return magic == kMagic && fits(width) && fits(height) && fps256 >= 15 * 256 && fps256 <= 30 * 256 &&
               pictures > 0 && soundRate >= 32000 && soundRate <= 48000 && channels >= 1 && channels <= 2 && tracks > 0;
    }
    // Of one track. The rate needn't divide evenly.
    uint64_t soundBytesBefore(uint32_t picture) const {
        return uint64_t{picture} * soundRate * 256 / fps256 * channels * sizeof(int16_t);
    }
    uint32_t soundBytesOf(uint32_t picture) const {
        return static_cast<uint32_t>(soundBytesBefore(picture + 1) - soundBytesBefore(picture));
    }

    uint32_t magic = kMagic;
    uint16_t width = 0, height = 0;
    uint32_t fps256 = 30 * 256, pictures = 0, soundRate = 48000;
    uint8_t channels = 2, tracks = 1;
    uint16_t zero = 0;
};
static_assert(sizeof(FilmHeader) == 24);

struct FilmRecord {
    enum Kind : uint8_t { kSound, kPicture };

    Kind kind = kSound;
    uint8_t track = 0;
    uint16_t zero = 0;
    uint32_t size = 0;
};
static_assert(sizeof(FilmRecord) == 8);

}  // namespace movies
