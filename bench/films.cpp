// What a film's pictures cost through the clip, with disc and sound, against unpacking them bare.
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <memory>
#include <span>
#include <vector>

#include "bench/Timing.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "platform/host/host.h"
#include "platform/movies/FilmFile.h"
#include "platform/movies/PictureReader.h"

namespace {

// The leading slash joins it to the disc folder's path in UnpackBare, while the clip player gets
// the name as it stands.
constexpr char kFilm[] = "/FMV/Fmv02.mo";
constexpr size_t kPictures = 240;
// A thirtieth of a second, so the 240 pictures stand for 8 seconds of film.
constexpr int64_t kFrameNanoseconds = 33'333'333;

// The reader adds nothing to the library's calls.
double UnpackBare() {
    std::ifstream stream(host::path(host::Folder::Disc) + kFilm, std::ios::binary);
    const std::vector<uint8_t> file(std::istreambuf_iterator<char>(stream), {});
    movies::FilmHeader header;
    std::memcpy(&header, file.data(), sizeof header);
    std::vector<std::span<const uint8_t>> pictures;
    movies::FilmRecord record;
    // Records follow one another, each a small head and then its payload. The step runs after the
    // body, so it uses the size of the record just read. Only the number of pictures ends the
    // loop, so the film must hold at least 240.
    for (size_t at = sizeof header; pictures.size() < kPictures; at += sizeof record + record.size) {
        std::memcpy(&record, &file[at], sizeof record);
        // Records of other kinds are stepped over. The spans point into the file's bytes, which
        // must stay unchanged while they are in use.
        if (record.kind == record.kPicture) pictures.emplace_back(&file[at + sizeof record], record.size);
    }
    const size_t bytes = size_t{header.width} * header.height;
    std::vector<uint8_t> memory(3 * bytes);
    // Three planes share one block, each with room for width x height bytes, though the second and
    // third use half the pitch.
    uint8_t* const planes[] = {&memory[0], &memory[bytes], &memory[2 * bytes]};
    const uint32_t pitches[] = {header.width, header.width / 2u, header.width / 2u};
    movies::PictureReader reader;
    return BestNanoseconds(30, [&] {
        for (const auto& picture : pictures) reader.read(picture, header.width, header.height, planes, pitches);
    });
}

// Without a clip this is the same loop of sleeps, which gives the idle time that main subtracts.
void PassTime(Movie::IClip* clip) {
    for (size_t frame = 0; frame < kPictures; ++frame) {
        if (clip) clip->DoNextFrame();
        host::sleep(kFrameNanoseconds);
    }
}

}  // namespace

int main() {
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_films";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();

    const double idle = BestNanoseconds(30, [] { PassTime(nullptr); });
    const double playing = BestNanoseconds(30, [] {
        // The clip is made and destroyed within the timed work, so opening the film counts too.
        // The temporary owner lives until PassTime returns.
        PassTime(std::unique_ptr<Movie::IClip>(Movie::CreatePlayer()->CreateClip(kFilm, Movie::ePlaybackAuto)).get());
    });
    // The difference covers 240 pictures: 480,000,000 ns would print as 2.00 ms. The ratio needs
    // no such division, as UnpackBare also times 240.
    std::printf("a picture through the clip: %.2f ms, %.2f times its bare unpacking (at most 1.3)\n",
                (playing - idle) / kPictures / 1e6, (playing - idle) / UnpackBare());
    RWS::StartUp::Close();
    host::stop();
}
