/*
 * Reads films and the parts they are made from, and turns each film into a finished file. Add
 * sorts statements into drawings, pieces and films, and a statement can use just what was added
 * before it. A film keeps puppets and cues until Write, where Shoot draws and encodes the pictures
 * and Record mixes the sound. Both go by the same number of pictures, so that picture and sound
 * are equally long.
 */
#include "tools/discgen/films/FilmLibrary.h"

#include <algorithm>
#include <cmath>

#include "tools/assets/OnAllCores.h"
#include "tools/assets/pictures/FilmWriter.h"
#include "tools/discgen/paint/Letters.h"
#include "tools/discgen/paint/Painter.h"
#include "tools/discgen/sounds/Noises.h"
#include "tools/discgen/sounds/Tunes.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

static constexpr int kPicturesPerSecond = 30, kFilmChannels = 2;

FilmLibrary::FilmLibrary(Sources& sources) {
    sources.Try([&] {
        for (const Statement& statement : sources.Parse(Band::kFile)) m_band.Add(statement);
        const Palette palette = Palette::Read(sources);
        const Letters letters(sources.Parse("fonts/peg.glyphs"));
        const Painter painter(palette, letters);
        std::vector<std::string> files = sources.List("films", ".film");
        // The cast goes first because films look up pieces while they are read; the partition is
        // stable, so the other files keep their order.
        std::ranges::stable_partition(files, [](const std::string& file) { return file == "films/cast.film"; });
        for (const std::string& file : files) {
            for (const Statement& statement : sources.Parse(file)) sources.Try([&] { Add(statement, painter); });
        }
    });
}

void FilmLibrary::Add(Statement statement, const Painter& painter) {
    constexpr int kLongestSide = 4096;
    // Comes before the rest, so that a drawing is stored with its own block already worked on. The
    // statement is a copy, which leaves the caller's as it was.
    PutInDrawings(statement.block, m_drawings);
    Words words(statement);
    const std::string& name = words.Text("a name");
    bool isNew = true;
    if (statement.Head() == "drawing") {
        isNew = m_drawings.emplace(name, statement).second;
    } else if (statement.Head() == "piece") {
        const int width = words.Int(1, kLongestSide), height = words.Int(1, kLongestSide);
        const RwV2d pin = words.Takes("pin") ? RwV2d{words.Real(), words.Real()} : RwV2d{0, 0};
        words.End();
        isNew = m_pieces.emplace(name, Piece(painter.Paint(width, height, statement.block), pin)).second;
    } else if (statement.Head() == "film") {
        isNew = m_films.emplace(name, ReadFilm(statement)).second;
    } else {
        statement.Fail("films have no \"" + statement.Head() + "\"");
    }
    if (!isNew) statement.Fail("\"" + name + "\" is there twice");
}

FilmLibrary::Film FilmLibrary::ReadFilm(const Statement& statement) const {
    constexpr float kLongestSeconds = 600;
    Words words(statement, 2);
    const float seconds = words.Real(0.1f, kLongestSeconds);
    words.End();
    // Rounded to whole pictures: 2.5 seconds make 75.
    Film film{static_cast<size_t>(std::lround(seconds * kPicturesPerSecond))};
    for (const Statement& line : statement.block) {
        if (line.Head() == "put") {
            film.puppets.emplace_back(line, m_pieces);
        } else if (line.Head() == "tune" || line.Head() == "sound") {
            const float start = Words(line).Real(0, seconds);
            const auto read = line.Head() == "tune" ? ReadTune : ReadNoise;
            film.cues.push_back({start, read(line, Playing().With(line, 2), 0, m_band)});
        } else {
            line.Fail("a film has no \"" + line.Head() + "\"");
        }
    }
    return film;
}

std::vector<std::vector<uint8_t>> FilmLibrary::Shoot(const Film& film) {
    constexpr int kQuality = 76;
    // Puppets before the first that moves are drawn once for all pictures. A still one after it is
    // drawn each time, as it may cover the moving one: of still, moving, still, just the first
    // goes into the backdrop.
    const auto firstToMove = std::ranges::find_if_not(film.puppets, &Puppet::StandsStill);
    Picture backdrop;
    for (auto puppet = film.puppets.begin(); puppet != firstToMove; ++puppet) puppet->Draw(backdrop, 0);

    std::vector<std::vector<uint8_t>> pictures(film.pictures);
    assets::OnAllCores(pictures.size(), [&](size_t number) {
        // Kept per thread to reuse its memory; the assignment below replaces what the last picture
        // left. Each call writes its own slot of pictures, so no lock is needed.
        thread_local Picture picture;
        picture = backdrop;
        const float seconds = static_cast<float>(number) / kPicturesPerSecond;
        for (auto puppet = firstToMove; puppet != film.puppets.end(); ++puppet) puppet->Draw(picture, seconds);
        pictures[number] = assets::EncodeFilmPicture(picture.GetPixels(), Picture::kWidth, kQuality);
    });
    return pictures;
}

std::vector<int16_t> FilmLibrary::Record(const Film& film) {
    constexpr float kVolume = 0.6f;  // about that of the music in the game
    constexpr float kFadeSamples = 0.2f * kSoundRate * kFilmChannels;
    // Samples of the two channels alternate; multiplying by the channels last keeps their number
    // even.
    Samples sum(film.pictures * kSoundRate / kPicturesPerSecond * kFilmChannels);
    for (const Cue& cue : film.cues) {
        const Recording made = cue.score.Record();
        // A mono recording is doubled: copies is 2, so i of 0 and 1 both take sample 0, and 2 and
        // 3 take sample 1. In stereo copies is 1 and samples go over one to one. What reaches
        // beyond the film is left out.
        const size_t first = FramesOf(cue.seconds) * kFilmChannels, copies = kFilmChannels / made.channels;
        for (size_t i = 0; i < made.samples.size() * copies && first + i < sum.size(); ++i) {
            sum[first + i] += kVolume * made.samples[i / copies];
        }
    }
    std::vector<int16_t> track(sum.size());
    for (size_t i = 0; i < sum.size(); ++i) {
        // Falls over the last 0.2 seconds: with 0.1 left it is a half.
        const float fade = std::min(static_cast<float>(sum.size() - i) / kFadeSamples, 1.0f);  // what rings on is cut
        // Clamped before the conversion, as overlapping cues can add up beyond 1, which 16 bits
        // can't hold.
        track[i] = static_cast<int16_t>(std::clamp(sum[i] * fade, -1.0f, 1.0f) * INT16_MAX);
    }
    return track;
}

std::map<std::string, std::vector<uint8_t>> FilmLibrary::Write() const {
    // The picture rate is given in 256ths: 30 a second become 7680.
    constexpr movies::FilmHeader kHeader{.width = Picture::kWidth,
                                         .height = Picture::kHeight,
                                         .fps256 = kPicturesPerSecond * 256,
                                         .soundRate = kSoundRate,
                                         .channels = kFilmChannels};
    std::map<std::string, std::vector<uint8_t>> files;
    for (const auto& [name, film] : m_films)
        files[name + ".mo"] = assets::WriteFilm(kHeader, Shoot(film), {Record(film)});
    return files;
}

}  // namespace discgen
