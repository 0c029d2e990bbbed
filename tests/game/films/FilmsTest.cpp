// Films: picture and sound together, every way to end, damaged files; what they say.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <memory>

#include "game/FMV/FMV.h"
#include "game/Objects/Settings/Options.h"
#include "game/PauseManager/PauseManager.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Audio/Manager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MoviePlayer/Clip.h"
#include "game/UI/Screens/Films/CSubtitleManager.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RwDevice.h"
#include "tests/Hearing.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/audio/Tones.h"
#include "tests/game/triggers/TriggerStage.h"
#include "tools/assets/StringTableWriter.h"
#include "tools/assets/pictures/FilmWriter.h"
#include "tools/discgen/films/FilmLibrary.h"
#include "tools/discgen/source/Sources.h"

namespace {

// Times are in nanoseconds: a frame is a thirtieth of a second.
constexpr int64_t kFilmMillisecond = 1'000'000, kFilmFrame = 33'333'333;
constexpr char kFilmFile[] = "FMV/a.mo";
constexpr char kFilmTrigger[] = "CMovieTrigger 0:go 1:over 2:a 3:a";

// Its sound tells the number of the picture that it belongs to, as a level: upwards in the first track, else downwards.
constexpr int kLevelStep = 200;
// Picture 0 has the level 200 and picture 89 the level 18000. More than 163 pictures would
// overflow the 16-bit sample, since 164 * 200 is 32800.
std::vector<uint8_t> CountingFilm(int pictures) {
    constexpr movies::FilmHeader kHeader{.width = 16, .height = 16};
    std::vector<std::vector<int16_t>> tracks(2);
    for (int picture = 0; picture < pictures; ++picture) {
        for (const int track : {0, 1}) {
            const auto level = static_cast<int16_t>((track ? -kLevelStep : kLevelStep) * (picture + 1));
            tracks[track].insert(tracks[track].end(), kHeader.soundBytesOf(picture) / 2, level);
        }
    }
    const std::vector<uint8_t> grey = assets::EncodeFilmPicture(std::vector<uint32_t>(16 * 16, 0x808080), 16, 80);
    return assets::WriteFilm(kHeader, std::vector(pictures, grey), tracks);
}

// Gives each test a mixer table and a film of 90 pictures, three seconds long, with the means to
// follow it: whose sound came out last, how many frames it took and what it left behind.
class Films : public TriggerStage {
protected:
    Films() {
        putOnDisc("AFX_MixerSettings.csv", kTestMixers);
        PutFile(kFilmFile, CountingFilm(90));
    }

    // Counted from 1: whose sound was the last to come out.
    static int PictureHeard() {
        // One level step as it comes out of the mixer: the film volume times 200 of 32768.
        // Dividing a sample by it gives the picture's number, negative for the second track.
        const float step = Audio::Manager::GetVolumeMul(Audio::Categories::FMV) * kLevelStep / 32768;
        const std::vector<float>& samples = g_heard.samples;
        // Searched from the end. The two channels alternate, so i - 2 is the sample before in the
        // same channel, and the loop stops before that index would fall below zero. Nothing
        // steady, or nothing recorded, gives 0.
        for (size_t i = samples.size(); i-- > 2;) {
            const bool steady = samples[i] != 0 && samples[i] == samples[i - 2];  // pauses and stops fade
            if (steady) return static_cast<int>(std::lround(samples[i] / step));
        }
        return 0;
    }
    static std::unique_ptr<Movie::IClip> OpenClip(const char* file = kFilmFile) {
        return std::unique_ptr<Movie::IClip>(Movie::CreatePlayer()->CreateClip(file, Movie::ePlaybackAuto));
    }
    static int CountFramesUntilStopped(Movie::IClip& clip) {
        int frames = 0;
        // The status is asked before each step, so a film refused on opening counts 0. The limit
        // of 1000 turns a film that doesn't end into a failed expectation instead of a hang.
        for (; clip.GetStatus() != Movie::eStopped && frames < 1000; ++frames) {
            clip.DoNextFrame();
            host::sleep(kFilmFrame);
        }
        return frames;
    }
    // What a film must give back.
    static std::string LeftOver() {
        int channels = 0;
        Audio::System::GetInstance()->GetFMODSystem()->getChannelsPlaying(&channels);
        // A ban shows only when somebody tries the menu: it is asked to open, its state is read,
        // and it is ended again whatever the answer.
        ShowHomeMenu();
        const bool banned = !IsHomeMenuOpen();
        EndHomeMenu();
        // An empty string means that all four are given back: the clip, the sound channels, the
        // menu and the game's pause.
        return std::string(Movie::sCurrentClip ? "clip " : "") + (channels ? "sound " : "") + (banned ? "ban " : "") +
               (Pause::gPauseManager.IsFlagSet(Pause::ePC_Default) ? "pause" : "");
    }
};

class FilmPictures : public Films {
protected:
    FilmPictures() {
        host::Options options = host::options();
        options.draw = true;
        host::start(options);
        gx::show();
        gx::state() = {};
    }
    ~FilmPictures() override {
        // Ended here rather than left to the base destructor, which runs only after the device has
        // been taken away.
        End();
        RwSetDevice(nullptr);
    }
};

using DiscFilms = RealDiscGame;

}  // namespace

TEST_F(Films, PictureAndSoundStayWithinOnePicture) {
    // The film lasts 3000 ms. At 70 ms a frame there are about 43 frames for 90 pictures, so at
    // least 40 must show. A stall of 900 ms spans 27 pictures, yet at most 7 may be lost: the film
    // mustn't run on once its sound has run dry. Under a pause none may be lost.
    static constexpr struct {
        const char* what;
        int64_t frame, stall;  // the stall comes after the 20th frame
        bool paused;           // through it
        int fewestShown;
    } kPaces[] = {
        {"at the game's pace", kFilmFrame, 0, false, 90},
        {"on a slow machine", 70 * kFilmMillisecond, 0, false, 40},
        {"without a locked rate", 7 * kFilmMillisecond, 0, false, 90},
        {"with a sound card that is slow", 32 * kFilmMillisecond, 0, false, 90},
        {"behind a hitch", kFilmFrame, 120 * kFilmMillisecond, false, 85},
        {"when the sound has run dry", kFilmFrame, 900 * kFilmMillisecond, false, 83},
        {"behind a pause", kFilmFrame, 900 * kFilmMillisecond, true, 90},
    };
    Begin("");
    for (const auto& pace : kPaces) {
        const auto clip = OpenClip();
        Listen();
        int frame = 0, heardBefore = 0, apart = 0, shown = 0, last = 0;
        for (; clip->GetStatus() != Movie::eStopped && frame < 1000; ++frame) {
            clip->DoNextFrame();
            Movie::sPlayData data;  // tells of the frame before
            Movie::GetPlayData(clip.get(), &data);
            // The play data describe the frame before, so they are compared with what was heard at
            // the end of the previous round.
            apart = std::max(apart, std::abs(data.m_curFrame - heardBefore));
            shown += std::exchange(last, data.m_curFrame) != data.m_curFrame;
            heardBefore = PictureHeard();
            // The pause covers only the sleep of frame 20 and is lifted right after it.
            clip->Pause(pace.paused && frame == 20);
            host::sleep(pace.frame + (frame == 20 ? pace.stall : 0));
            clip->Pause(false);
        }
        EXPECT_TRUE(apart <= 1 && shown >= pace.fewestShown && last == 90 && PictureHeard() == 90 && frame < 1000)
            << pace.what << ": " << apart << " apart, " << shown << " shown, heard " << PictureHeard();
    }
}

TEST_F(Films, APausedOneStandsAndEachLanguageHasItsTrack) {
    Begin("");
    for (const auto& [locale, sign] : {std::pair{Locale::eLocaleID_French, -1}, {Locale::eLocaleID_Spanish, 1}}) {
        // Set before the clip is opened. French gets the second track, whose levels are negative;
        // Spanish gets the first.
        Locale::SetLocale(locale);
        Listen();
        const auto clip = OpenClip();
        Movie::sPlayData data;
        for (int frame = 0; frame < 60; ++frame) {
            // This pause isn't the clip's own but a global one, so frame 0 of the next language
            // lifts it.
            Movie::Pause(frame >= 45);
            clip->DoNextFrame();
            host::sleep(kFilmFrame);
        }
        Movie::GetPlayData(clip.get(), &data);
        // 45 frames of a thirtieth of a second are 1500 ms; the 15 paused ones add nothing.
        EXPECT_EQ(data.TimeGoneMs(), 1500);
        EXPECT_EQ(PictureHeard(), 45 * sign);
        EXPECT_TRUE(Movie::GetPlayerActive());
    }
    // The locale is global and would reach the next test.
    Locale::SetLocale(Locale::eLocaleID_English);
}

TEST_F(Films, EndCleanlyAtAnyMoment) {
    PutFile(kFilmFile, CountingFilm(12));
    m_steps["skip"] = [] {
        host::remote(0).buttons = WPAD_BUTTON_A | WPAD_BUTTON_B;
        Frames(3);
        host::remote(0).buttons = 0;
    };
    Begin(kFilmTrigger);
    EXPECT_EQ(Play("go +12 | +5"), "| over") << "by itself, when it is over";
    // Twelve pictures last twelve frames, so counts up to 17 try a skip and a reload at the start,
    // in the middle and after the film's own end. Over must come exactly once, whether the skip or
    // the end of the film caused it.
    for (int frames = 0; frames < 18; ++frames) {
        const std::string playing = "go +" + std::to_string(frames);
        EXPECT_EQ(Play(playing + " skip") + Play("+2") + LeftOver(), "over") << frames;
        Play(playing + " reload +2");
        EXPECT_EQ(LeftOver(), "") << "its zone goes after " << frames;
    }
    // The program ends meanwhile, also with a clip that outlives the sound system.
    Play("go +3");
    End();
    Begin("");
    // The clip is destroyed when this scope ends, after End has shut down the stage.
    const auto clip = OpenClip();
    clip->DoNextFrame();
    End();
}

// Long enough for the sound's ring to wrap.
TEST_F(Films, PlayBesideTheThreadsOfDiscAndSoundCard) {
    PutFile(kFilmFile, CountingFilm(50));
    start(false);
    Begin("");
    // Clips are dropped after 0 to 19 steps of a millisecond, so they end at differing points of
    // the other threads' work; every third step pauses them.
    for (int frames = 0; frames < 20; ++frames) {
        const auto clip = OpenClip();
        for (int frame = 0; frame < frames; ++frame) {
            clip->DoNextFrame();
            clip->Pause(frame % 3 == 2);
            host::sleep(kFilmMillisecond);
        }
    }
    EXPECT_LT(CountFramesUntilStopped(*OpenClip()), 1000);
}

TEST_F(Films, AreMadeFromReadableSources) {
    putOnDisc("sources/palette.txt", "red 255 0 0\nink 0 0 0");
    putOnDisc("sources/fonts/peg.glyphs", "");
    putOnDisc("sources/sounds/band.sound", "maker knock { hit 1 0.01 900 0.004 }");
    putOnDisc("sources/films/cast.film", "piece dot 16 16 pin 8 8 { fill red }");
    const auto make = [&](const std::string& lines) {
        putOnDisc("sources/films/a.film", "film a 0.5 { " + lines + " }");
        discgen::Sources sources(discPath("sources"));
        const discgen::FilmLibrary library(sources);
        if (sources.GetErrors().empty()) PutFile(kFilmFile, library.Write().at("a.mo"));
        return sources.GetErrors().empty() ? "" : sources.GetErrors().front();
    };
    for (const char* mistake : {"put blot", "put dot size 1e9", "put dot { move 2 1 }", "put dot { hop 0 1 5 0 }",
                                "put dot { move 1 2; move 0 1 }", "sound 9 { knock 0 c5 1 }"}) {
        EXPECT_TRUE(make(mistake).starts_with("films/a.film:1: ")) << mistake;
    }
    // Over all edges, turned and flipped.
    ASSERT_EQ(make("put dot at -30 -30 { move 0 0.4 at 670 380 turn 300 wide -1 evenly; put dot size 16 };"
                   "put dot at 670 -9 { move 0 0.4 at -30 361 }; sound 0.2 { knock 0 c5 1 }"),
              "");
    Begin("");
    const auto clip = OpenClip();
    Listen();
    // Half a second is 15 pictures, and one more step notices the end.
    EXPECT_NEAR(CountFramesUntilStopped(*clip), 16, 1);
    const auto knock = std::ranges::find_if(g_heard.samples, [](float sample) { return sample != 0; });
    // 48 samples a millisecond in two channels make 96 values; the knock was put at 0.2 seconds.
    EXPECT_NEAR(static_cast<double>(knock - g_heard.samples.begin()) / 96, 200, 15) << "milliseconds";
}

TEST_F(Films, WithoutASoundSystemItPlaysSilently) {
    Begin("");
    Audio::Manager::Destroy();
    // 90 pictures and the step that finds the end.
    EXPECT_EQ(CountFramesUntilStopped(*OpenClip()), 91);
}

TEST_F(Films, OneWhoseSoundIsStoppedStillComesToItsEnd) {
    Begin("");
    const auto clip = OpenClip();
    for (int frame = 0; frame < 10; ++frame) {
        clip->DoNextFrame();
        host::sleep(kFilmFrame);
    }
    Audio::Manager::Instance()->QuitToMainMenu();
    // After 10 frames 80 pictures are left, and one more step finds the end.
    EXPECT_NEAR(CountFramesUntilStopped(*clip), 81, 2);
}

TEST_F(Films, DamageIsRefusedWhereItIsRead) {
    // Two sound packets, each with 8 bytes in front of 6400 bytes of samples, come before the
    // first picture.
    constexpr size_t kHead = sizeof(movies::FilmHeader), kFirstPicture = kHead + 2 * (8 + 6400);
    // The word replaces four bytes at the offset; 17 | 16 << 16 is a width of 17 and a height of
    // 16. Zero frames mean that opening refuses the film. Eleven are the ten pictures and the step
    // that ends it: the film runs its full time in spite of the damage. Sound is heard up to 10
    // where the packets' sizes are still whole.
    static constexpr struct {
        const char* what;
        size_t offset;
        uint32_t word;
        int frames, heard;  // until it has stopped; the last picture with sound
    } kDamages[] = {
        {"another kind of file", 0, 0, 0, 0},
        {"no size", 4, 0, 0, 0},
        {"an odd size", 4, 17 | 16 << 16, 0, 0},
        {"no rate", 8, 0, 0, 0},
        {"no pictures", 12, 0, 0, 0},
        {"more pictures than fit", 12, 0xFFFFFFFF, 0, 0},
        {"no sound rate", 16, 0, 0, 0},
        {"no tracks", 20, 2, 0, 0},
        {"pictures of another size", 4, 32 | 32 << 16, 11, 10},
        {"a huge packet", kHead + 4, 0x7FFFFFFF, 11, 0},
        {"a huge picture", kFirstPicture + 4, 0xFFFFFFFF, 11, 0},
        {"one picture that is none", kFirstPicture + 8, 0, 11, 10},
    };
    const Data whole = CountingFilm(10);
    Begin("");
    const auto missing = OpenClip("FMV/missing.mo");  // which is in no other's way
    EXPECT_EQ(missing->GetStatus(), Movie::eStopped);
    EXPECT_EQ(OpenClip()->GetStatus(), Movie::eIdle);
    for (const auto& damage : kDamages) {
        Data file = whole;
        std::memcpy(&file[damage.offset], &damage.word, sizeof damage.word);
        PutFile(kFilmFile, file);
        // Starts a new record, as PictureHeard would otherwise find the sound of the row before.
        Listen();
        const int frames = CountFramesUntilStopped(*OpenClip());
        EXPECT_TRUE(frames == damage.frames && PictureHeard() == damage.heard)
            << damage.what << ": " << frames << " frames, heard " << PictureHeard();
    }

    // Most of a film is samples, so the hunt keeps to its header, or to its last picture.
    const Data small = CountingFilm(1);
    std::mt19937 random(1);
    // Two rounds of three damage the part that begins with the picture, the third damages the
    // header and the 8 bytes after it. The seed is fixed, so the round in the message is enough to
    // find a failure again.
    for (uint32_t round = 0; round < GetFuzzRounds(150); ++round) {
        const size_t cut = round % 3 ? kFirstPicture : kHead + 8;
        Data head(small.begin(), small.begin() + cut), tail(small.begin() + cut, small.end());
        Damage(round % 3 ? tail : head, 0, random, [](uint8_t* at, uint32_t word) { std::memcpy(at, &word, 4); });
        head.insert(head.end(), tail.begin(), tail.end());
        PutFile(kFilmFile, head);
        ASSERT_LT(CountFramesUntilStopped(*OpenClip()), 10) << round;
    }
}

TEST_F(Films, TheDiscMediumReadsAndSeeksPastItsRing) {
    Data file(1'300'001);
    // The division breaks the pattern's period of 256, so bytes from a wrong place show up: byte 0
    // is 0, byte 256 is 1.
    for (size_t i = 0; i < file.size(); ++i) file[i] = static_cast<uint8_t>(i * 7 + i / 251);
    PutFile("big", file);
    const MO_MEDIUM_CONTROL& medium = *MobiClipHelper::GetMediumControl();
    void* cookie = medium.Open("big");
    // The reads go forwards, backwards and over the end. At 1299000 only 1001 of 5000 bytes are
    // left; at 2000000 nothing is read and Tell gives the file's size; 2 bytes at 524287 straddle
    // the 512 KiB mark.
    static constexpr uint32_t kReads[][2] = {{0, 10},           {5000, 700'000}, {3, 600'000},
                                             {1'299'000, 5000}, {2'000'000, 1},  {524'287, 2}};
    for (const auto& [offset, bytes] : kReads) {
        const size_t first = std::min<size_t>(offset, file.size()), end = std::min(first + bytes, file.size());
        Data read(bytes);
        medium.Seek(cookie, offset);
        read.resize(medium.Read(cookie, read.data(), bytes));
        EXPECT_TRUE(read == Data(file.begin() + first, file.begin() + end) && medium.Tell(cookie) == end) << offset;
    }
    medium.Close(cookie);

    // The file is put on the disc and its bytes are then removed, so the failure has to show in
    // the read.
    PutFile("lost", file);
    std::filesystem::remove(discPath("lost"));
    cookie = medium.Open("lost");
    EXPECT_EQ(medium.Read(cookie, file.data(), 10), 0u) << "a disc that gives nothing isn't waited for";
    medium.Close(cookie);
}

TEST_F(Films, TheOlderPlayerOpensNothingAndGivesTheSoundBack) {
    putOnDisc("introW.pss", "a stream");
    Begin("");
    for (const char* name : {"AudioPauseMusic", "AudioUnpauseMusic", "Ended"}) Watch(name);
    // It tells fails only if Play returns false, nothing is playing and the player is ready.
    m_steps["play"] = [] { Tell(FMV::Play("intro", 0) || FMV::IsPlaying() || !FMV::IsReady() ? "plays" : "fails"); };
    m_steps["stop"] = FMV::Stop;
    m_steps["override"] = [] { FMV::SetOverrideFMVDisableAudio(true); };
    RWS::MainLoop::LockFPS(false);
    // The second play comes with the sound override and adds no pause of the music. Ended is
    // watched as well and must not appear.
    EXPECT_EQ(Play("play stop override play"), "AudioPauseMusic AudioUnpauseMusic fails fails");
    EXPECT_FALSE(RWS::MainLoop::IsFPSLocked());
    RWS::MainLoop::LockFPS(true);
}

TEST_F(Films, Subtitles) {
    assets::StringTableWriter strings;
    // The keys serve as their own texts, and all have three letters, because the step that tells
    // the lines takes just three characters of each.
    for (const std::string key : {"one", "two", "cry"}) strings.Add(key, {key.begin(), key.end()});
    PutFile("Strings.English", strings.Write());
    // Times are in seconds. In script a the empty text at 2 ends the one before, which takes
    // another 0.5 to fade.
    putOnDisc("UI_Subtitles.xml", R"(<all>
        <Script ID="a"><Text Time="0.5" Id="one"/><Text Time="1" Id="two" Fade="0,0.5"/><Text Time="2"/></Script>
        <Script ID="crowded"><Text Id="one" Pos="nan,1e30" Fade="-1,99"/><Text Id="unknown"/><Text Id="two"/></Script>
        <Script ID="Talk/Talk"><Text Time="0.5" Id="one"/><Text Time="1" Id="two"/></Script>
    </all>)");
    putOnDisc("Talk.snd", MusicFile("Talk", 500, 3));
    std::unique_ptr<Audio::CAudioRelay> speaker;
    Audio::EventSource* speech = nullptr;
    m_steps["speak"] = [&] {
        speaker = std::make_unique<Audio::CAudioRelay>();
        speech = speaker->PlaySound("Talk/Talk");
    };
    m_steps["falter"] = [&] { speech->Pause(true); };
    m_steps["silence"] = [&] { speaker->StopSound(speech); };
    m_steps["leave"] = [&] { speaker.reset(); };
    const auto subtitles = [] { return UI::CSubtitleManager::Instance(); };
    m_steps["lines?"] = [&] {
        std::string lines = "[";
        for (const auto& line : subtitles()->GetLines()) lines.append(line.mString, line.mString + 3);
        Tell(lines + "]");
    };
    m_steps["skip"] = [] { Press(WPAD_BUTTON_A | WPAD_BUTTON_B); };
    m_steps["off"] = [] { Settings::Options::SetSubtitles(false, false); };
    m_steps["on"] = [] { Settings::Options::SetSubtitles(true, false); };
    m_steps["hold"] = [] { Movie::Pause(true); };
    // Folder and extension are dropped, so the text is looked up as cry, the same key that hush
    // stops.
    m_steps["cry"] = [&] { subtitles()->Start("Hero\\cry.wav", nullptr, false, UI::cTimeOut, nullptr); };
    m_steps["hush"] = [&] { subtitles()->Stop("cry"); };
    m_steps["prompts"] = [&] {
        for (const char* key : {"one", "two"}) subtitles()->Start(key, nullptr, true, UI::cTimeOut, nullptr);
    };
    // A clock that stands at 1 makes all the texts due at once, yet an update brings in only one
    // line, and the unknown id brings none.
    m_steps["crowded"] = [&] { subtitles()->Start("crowded", nullptr, false, 0, [] { return 1.0f; }); };
    // This disc has no font, which is reported once.
    Begin(kFilmTrigger);
    Play("cry +2");
    End();
    // At 30 frames a second the first case asks at 0.47, 0.67, 1.17, 2.27 and 2.77 seconds: the
    // fourth falls into the fade, the last is past it. Five seconds are 150 frames, so cry is
    // there after 149 and gone after 153. The case that switches subtitles off turns them on again
    // at its end, or the later ones would show nothing.
    static constexpr Case kCases[] = {
        {"by the film's clock", kFilmTrigger, "go +14 lines? +6 lines? +15 lines? +33 lines? +15 lines?",
         "[] [one] [two] [two] []"},
        {"which stands when it does", kFilmTrigger, "go +20 hold +60 lines?", "[one]"},
        {"and go with it", kFilmTrigger, "go +20 skip +3 lines? +30 lines?", "over [] []"},
        {"or with the zone", kFilmTrigger, "go +20 reload +30 lines?", "[]"},
        {"by a sound's clock", "", "speak +14 lines? +10 lines? +15 lines? silence +1 lines? leave",
         "[] [one] [two] []"},
        {"which may stand, or go", "", "speak +24 falter +30 lines? leave +10 lines?", "[one] []"},
        {"switched off", kFilmTrigger, "off go cry +20 lines? on", "[]"},
        {"a sound's own name, once, for five seconds", "", "cry cry +149 lines? +4 lines?", "[cry] []"},
        {"unless it is stopped", "", "cry +2 hush +2 lines?", "[]"},
        {"one prompt at a time", "", "prompts +1 lines?", "[two]"},
        {"one line for each update", "", "crowded lines? crowded lines? +2 lines?", "[one] [one] [twoone]"},
    };
    PlayAll(kCases);
}

TEST_F(FilmPictures, ColoursComeOutAsTheyWentIn) {
    static constexpr uint32_t kColours[] = {0x808080, 0xFFFFFF, 0x0000FF, 0x00FF00, 0xFF0000, 0x3E62CE};
    std::vector<uint32_t> stripes;
    // Each colour fills 16 lines of the film; 96 lines drawn over 480 make bands of 80.
    for (const uint32_t colour : kColours) stripes.insert(stripes.end(), 16 * 16, colour);
    PutFile(kFilmFile,
            assets::WriteFilm({.width = 16, .height = 96}, {assets::EncodeFilmPicture(stripes, 16, 95)}, {{}}));
    Begin("");
    const auto pixel = [](int y) {
        std::array<uint8_t, 3> rgb;
        gx::readPixels({320, y, 1, 1}, rgb.data());
        return rgb;
    };
    OpenClip()->DoNextFrame();
    // Reads the middle of each band. The lowest byte of a colour is red: for i = 15 the line is
    // 440 and the value 0xCE. The coding is lossy, hence the tolerance of 4.
    for (int i = 0; i < 6 * 3; ++i)
        EXPECT_NEAR(pixel(i / 3 * 80 + 40)[i % 3], kColours[i / 3] >> i % 3 * 8 & 255, 4) << i;

    const std::vector<uint8_t> white(16 * 16, 255), none(8 * 8, 128);
    MobiClipHelper::YUVRender(16, 16, white.data(), none.data(), none.data(), false);
    for (const int y : {0, 59, 60, 419, 420, 479})
        EXPECT_EQ(pixel(y)[1] > 250, y >= 60 && y < 420) << "bars, line " << y;
}

TEST_F(DiscFilms, AllThatTheProgramNamesAreWhole) {
    constexpr int kCreditsSeconds = 35;  // until the roll is over
    for (const std::string name : {"attract_masked", "fmv01", "Fmv02", "creditmovie"}) {
        const std::unique_ptr<Movie::IClip> clip(
            Movie::CreatePlayer()->CreateClip(Movie::ProcessMovieName(name.c_str()).c_str(), Movie::ePlaybackAuto));
        Movie::sPlayData data;
        int frames = 0;
        // 9000 frames are five minutes, a limit for a film that doesn't stop.
        for (; data.m_status != Movie::eStopped && frames < 9000; ++frames) {
            clip->DoNextFrame();
            Movie::GetPlayData(clip.get(), &data);
            host::sleep(kFilmFrame);
        }
        // The credits need more than 1050 pictures, the others more than 150.
        EXPECT_GT(data.m_numFrames, 30 * (name == "creditmovie" ? kCreditsSeconds : 5)) << name;
        EXPECT_NEAR(frames, data.m_numFrames, 3) << name;
    }
}
