#include <algorithm>
#include <functional>
#include <memory>
#include <random>
#include <sstream>
#include <string>
#include <thread>
#include <tuple>
#include <utility>
#include <vector>

#include "game/Objects/Audio/MaterialMap.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Core/Source.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Files/AsyncHandle.h"
#include "game/System/Audio/Files/DiskSoundProject.h"
#include "game/System/Audio/Files/MusicData.h"
#include "game/System/Audio/Files/StreamFile.h"
#include "game/System/Audio/Manager.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/misc/ByteOrder.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/draw/RwCamera.h"
#include "tests/Hearing.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/ZoneGame.h"
#include "tests/game/audio/Tones.h"

namespace {

using Audio::CAudioRelay, Audio::EventSource;
using KeptSound = RWS::WeakPtr<EventSource>;

// "beep" lasts 0.1 s and "tune" 6; "hum" and the placed "bee" loop, as does one event for each category. Three may play
// at once; they fade for 0.2 s, and their parameter makes them silent at 1.
std::string ToysFile(const std::string& name) {
    static const std::vector<assets::BankWave> waves = {{SoundFiles::Tone(500, 0.1, 8000, assets::WaveFormat::kWav)},
                                                        {SoundFiles::Tone(500, 6, 2000, assets::WaveFormat::kWav)}};
    sound::EventFile file = assets::MakeEventFile(name);
    const auto add = [&](const std::string& event, bool loops, const char* category = "AudioFX") -> auto& {
        sound::EventFile::Event& added = file.events.emplace_back(assets::MakeEvent(event, 0, category));
        added.maxPlaybacks = 3;
        added.fadeSeconds = 0.2f;
        added.near = 6;
        added.far = 20;
        added.parameters = {{"calm", 0, 1, 0}};
        added.layers = {{loops, {0}, 0, {{0, 1}, {1, 0}}}};
        return added;
    };
    add("beep", false);
    add("tune", false).layers[0].waves = {1};
    add("hum", true);
    add("bee", true).placed = true;
    for (const char* category : {"uiPops", "FMV", "Objects2", "fanfare"}) add(category, true, category);
    return SoundProjectFile(file, waves);
}

// "Toys" is in the zone's stream; "Far", with the same sounds, and three pieces of music are on the disc.
class GameSound : public ZoneGame {
protected:
    GameSound() {
        putOnDisc("AFX_MixerSettings.csv", kTestMixers);
        putOnDisc("AFX_ReverbSettings.csv",
                  "Name\nhall,,,-1000,0,0,2,1,0,0,0,0,1,1,5000,0,250\ngate,,,-500,0,0,1,1,0,0,0,0,1,1,5000,0,250\n");
        putOnDisc("Far.snd", ToysFile("Far"));
        for (const std::string piece : {"A", "B", "C"}) putOnDisc(piece + ".snd", MusicFile(piece));
        PutFile("EnForest12", ZoneFile({Zone()}));
    }
    ~GameSound() override {
        Close();
        Audio::Manager::SetSoundsVolumeMul(1);
        Audio::Manager::SetMusicVolumeMul(1);
        int waveBytes = 0;
        FMOD::Memory_GetStats(&waveBytes, nullptr);
        EXPECT_EQ(waveBytes, 0);
    }

    CZone& Begin(std::initializer_list<Packet> entities = {}) {
        const std::string toys = ToysFile("Toys");
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(Floor()));
        stream.Embed(assets::NameGUID("toys"), "toys.snd", "rwID_AUDIODATA", {toys.begin(), toys.end()}).Create(Zone());
        for (const Packet& entity : entities) stream.Create(entity);
        PutFile("EnForest11", stream.Write());
        Open();
        return *Enter("EnForest11");
    }
    static Packet Entity(const char* className, const char* name, const RwV3d& place = {}) {
        RwMatrix matrix;
        matrix.pos = place;
        return Packet(className, assets::NameGUID(name)).Place(matrix).Section(className);
    }

    static Audio::Manager& Manager() { return *Audio::Manager::Instance(); }
    static Audio::System& System() { return *Audio::System::GetInstance(); }
    static int Groups() { return System().GetEventGroups().GetSize(); }
    static int Channels() {
        int count = 0;
        System().GetFMODSystem()->getChannelsPlaying(&count);
        return count;
    }
    static float Loudness() { return SettledLevel() * 4; }  // 1: one tone at full volume
    static int Room() {
        FMOD_REVERB_PROPERTIES reverb{};
        System().GetFMODSystem()->getReverbProperties(&reverb);
        return reverb.Room;
    }
};

TEST_F(GameSound, NamesFindTheirSoundAndBusyOnesAreCloned) {
    CZone& zone = Begin();
    EventSource* beep = zone.PlaySound("toys/BEEP");
    EXPECT_NEAR(Loudness(), 1, 0.03f);
    EventSource *second = zone.PlaySound("toys/BEEP"), *third = zone.PlaySound("toys/BEEP");
    EXPECT_TRUE(second != beep && third != second && zone.PlaySound("toys/BEEP") == beep);
    EXPECT_EQ(zone.LoadSound("toys/BEEP", true), nullptr);
    Frames(5);
    for (int round = 0; round < 2; ++round) {
        for (const char* name : {"beep", "*/beep", "Nowhere/beep"}) EXPECT_EQ(zone.LoadSound(name), beep) << name;
    }
    EXPECT_EQ(zone.GetSoundCache().GetSize(), 1);
    for (const char* name : {"", "boop", "Toys/boop"}) EXPECT_EQ(zone.PlaySound(name), nullptr) << name;
    EventSource* byPath = zone.PlaySound("Toys/Toys/beep");
    EXPECT_TRUE(byPath && byPath->IsPlaying());

    CAudioRelay other;
    const KeptSound hum = other.PlaySound("hum");
    Enter("EnForest12");
    EXPECT_TRUE(hum && hum->IsPlaying() && RWS::CResourceManager::FindByName("Toys")) << "the relay holds the bank";
    other.StopAllSounds();
    RWS::CResourceManager::Purge();
    EXPECT_TRUE(!hum && Groups() == 0);
}

TEST_F(GameSound, ALateSoundKeepsWhatItWasToldAndGoesWithItsFile) {
    CZone& zone = Begin();
    KeptSound hum = zone.PlaySound("Far/hum");
    EXPECT_EQ(zone.PlaySound("Far/hum"), hum.GetNativePointer());
    hum->SetVolume(0.5f);
    for (int tick = 0; tick < 3; ++tick, Frames()) EXPECT_TRUE(hum->IsPlaying() && Channels() == 0) << tick;
    EXPECT_NEAR(Loudness(), 0.5f, 0.02f);
    zone.StopSound(hum.GetNativePointer());
    Frames(2);
    EXPECT_GT(Loudness(), 0.1f) << "it fades";
    Frames(8);
    EXPECT_TRUE(!hum && Groups() == 1);

    const std::function<void(std::unique_ptr<CAudioRelay>&)> kEnds[] = {
        [](auto& relay) { relay->StopSound(relay->PlaySound("Far/hum")); },
        [](auto& relay) { relay->PlaySound("Far/hum"), relay = nullptr; },
        [](auto& relay) { relay->PlaySound("Far/hum"), Frames(2), relay->StopAllSounds(); },
        [](auto& relay) { relay->LoadSound("Far/hum"), relay = nullptr; },
        [](auto& relay) { relay->PlaySound("Far/missing"); },
        [](auto& relay) { relay->PlaySound("Far/beep"), Frames(4), relay->PlaySound("Far/beep"); },
        [](auto& relay) { relay->PlaySound("Far/hum"), Manager().QuitToMainMenu(); },
    };
    for (const auto& end : kEnds) {
        auto relay = std::make_unique<CAudioRelay>();
        end(relay);
        Frames(10);
        EXPECT_TRUE(Channels() == 0 && Groups() == 1 && !System().FindDiskSoundProject("Far.snd")) << &end - kEnds;
    }

    hum = zone.PlaySound("Far/tune");
    hum->Pause(true);
    Frames(4);
    EXPECT_EQ(Loudness(), 0);
    hum->Pause(false);
    System().CancelAllAsyncStreams();
    Frames(160);
    EXPECT_GT(Loudness(), 0.5f) << "a cancelled file is opened anew";
}

TEST_F(GameSound, MusicEndsUpAsLastWishedWithoutAJump) {
    Begin();
    // A letter queues that piece with a second's fade, "0" silence; "-" stops it so, and a number lets ticks pass.
    const std::pair<const char*, const char*> kCases[] = {
        {"B", "B.snd"},      {"A", "A.snd"},      {"-", ""},           {"- B", "B.snd"},    {"B -", "B.snd"},
        {"B 15 A", "A.snd"}, {"B 15 C", "C.snd"}, {"- 15 A", "A.snd"}, {"B 45 C", "C.snd"}, {"B 45 A", "A.snd"},
        {"- 15 -", ""},      {"B 31 -", ""},      {"0", ""},           {"B 15 0", ""},      {"B 45 0", ""},
    };
    for (const auto& [steps, piece] : kCases) {
        Manager().SetMusic("A.snd");
        Frames(4);
        float level = Loudness(), largestStep = 0;
        const auto pass = [&](int ticks) {
            for (; ticks > 0; --ticks) {
                Frames();
                const float now = Loudness();
                largestStep = std::max(largestStep, std::abs(now - std::exchange(level, now)));
            }
        };
        std::istringstream words(steps);
        for (std::string word; words >> word;) {
            if (word == "-") Manager().StopMusic(1);
            if (word == "0") Manager().QueueMusic("", 1);
            if (word[0] >= 'A') Manager().QueueMusic((word + ".snd").c_str(), 1);
            pass(std::atoi(word.c_str()));
        }
        pass(70);
        EXPECT_STREQ(Manager().IsMusicPlaying() ? Manager().GetCurrentMusicName() : "", piece) << steps;
        EXPECT_TRUE(std::abs(level - (*piece ? 1.f : 0.f)) < 0.03f && largestStep < 0.11f)
            << steps << ' ' << largestStep;
    }

    Manager().DisableMusic();
    Manager().SetMusic("B.snd");
    Frames(9);
    EXPECT_EQ(Loudness(), 0);
    Manager().EnableMusic();
    EXPECT_NEAR(Loudness(), 1, 0.03f);
    Manager().PauseGame(Audio::FrozenPause);
    Manager().Reset();
    Manager().ResumeGame(Audio::FrozenPause);
    Frames(3);
    EXPECT_EQ(Groups(), 1) << "also a piece that ended in a pause goes";
}

TEST_F(GameSound, WhatGoesSilent) {
    using Audio::FrozenPause, Audio::GameMenuPause;
    CZone& zone = Begin();
    const struct {
        const char* heard;  // music, effects, interface, film, objects, fanfare, remote
        void (*begin)(), (*end)();
    } kCases[] = {
        {"meifoaw", [] {}, [] {}},
        {"m......", [] { Manager().SetSoundsVolumeMul(-0.05f); }, [] { Manager().SetSoundsVolumeMul(1); }},
        {".eifoaw", [] { Manager().SetMusicVolumeMul(0); }, [] { Manager().SetMusicVolumeMul(1); }},
        {"meifoa.", [] { Manager().TurnOffWiiController(); }, [] { Manager().TurnOnWiiController(); }},
        {"...f...", [] { Manager().ApplyMixerSettings("FMV", true); }, [] { Manager().RestoreMixerSettings(); }},
        {"..i....", [] { Manager().PauseGame(GameMenuPause); }, [] { Manager().ResumeGame(GameMenuPause); }},
        {".......",
         [] {
             Manager().ResumeGame(FrozenPause);
             Manager().PauseGame(FrozenPause), Manager().PauseGame(GameMenuPause), Manager().ResumeGame(FrozenPause);
         },
         [] { Manager().ResumeGame(GameMenuPause); }},
        {".......", ShowHomeMenu, EndHomeMenu},
        {"meifoaw", [] {}, [] {}},
    };
    const char* const kSounds[] = {nullptr, "hum", "uiPops", "FMV", "Objects2", "fanfare", "hum"};
    for (const auto& [heard, begin, end] : kCases) {
        std::string found = "meifoaw";
        for (size_t i = 0; i < found.size(); ++i) {
            Manager().SetMusic(i == 0 ? "A.snd" : nullptr);
            zone.PlaySound(kSounds[i], nullptr, i == 6 ? Audio::Channel::WiiController0 : Audio::Channel::Free);
            Frames(7);
            begin();
            if (Loudness() < 0.001f) found[i] = '.';
            end();
            zone.StopAllSounds();
        }
        EXPECT_EQ(found, heard);
    }

    zone.PlaySound("hum");
    RWS::MainLoop::Logic::SetTargetTimeModifier(0.5f, 0.01f);
    Frames(3);
    EXPECT_NEAR(Hear(200).Hertz(), 250, 10);
}

TEST_F(GameSound, WhatStandsAtThePicturesRightIsHeardThere) {
    CZone& zone = Begin();
    const RwMatrix view = *RwFrameGetLTM(RwCameraGetFrame(Record().Camera));
    const auto levels = [&](float toTheRight) {
        const RwV3d place = view.pos + view.at * 3 - view.right * toTheRight;  // the engine's right is the left
        zone.StopAllSounds();
        zone.PlaySound("bee", &place);
        return std::pair(SettledLevel(0), SettledLevel(1));
    };
    EXPECT_GT(levels(4).second, 2 * levels(4).first);
    EXPECT_GT(levels(-4).first, 2 * levels(-4).second);
    EXPECT_EQ(levels(21).second, 0);
}

TEST_F(GameSound, LevelsPlaceSoundsAndSteerThem) {
    Begin({Entity("CAudioLocatorBehaviour", "hum")
               .Text(0, "on")
               .Text(1, "off")
               .Text(2, "Toys/hum")
               .Text(5, "ban")
               .Text(7, "calm"),
           Entity("CAudioLocatorBehaviour", "lake", {0, 0, 90}).Text(0, "lakes").Text(1, "dry").Text(2, "Far/bee"),
           Entity("CAudioLocatorBehaviour", "pond", {0, 0, 99}).Text(0, "lakes").Text(1, "dry").Text(2, "Far/bee"),
           Entity("CAudioPositionBehaviour", "slow")
               .Text(0, "calm")
               .Text(1, "fall")
               .Real(3, 1)
               .Real(4, 1)
               .Text(5, "rise"),
           Entity("CAudioPositionBehaviour", "all").Text(1, "hush").Real(3, 0.75f).Flag(9, true),
           Entity("CAudioMixer", "cave").Text(0, "in").Text(1, "out").Text(2, "Cave")});
    const struct {
        const char* message;
        int ticks, channels;
        float loudness;
    } kSteps[] = {
        {"on", 0, 1, 1},     {"on", 0, 1, 1},       {"fall", 15, 1, 0.5f}, {"rise", 5, 1, 1},   {"in", 15, 1, 0.6f},
        {"in", 20, 1, 0.2f}, {"HOME", 35, 1, 0.2f}, {"out", 9, 1, 1},      {"lakes", 0, 1, 1},  {"lakes", 4, 3, 1},
        {"dry", 9, 1, 1},    {"hush", 0, 1, 0.25f}, {"off", 9, 0, 0},      {"on", 0, 1, 0.25f}, {"off", 9, 0, 0},
        {"ban", 0, 0, 0},    {"on", 0, 0, 0},
    };
    for (const auto& step : kSteps) {
        if (step.message == std::string("HOME")) ShowHomeMenu(), EndHomeMenu();
        RWS::SendMsg(step.message);
        Frames(step.ticks);
        const float loudness = Loudness();
        EXPECT_TRUE(Channels() == step.channels && std::abs(loudness - step.loudness) < 0.04f)
            << &step - kSteps << ": " << Channels() << " at " << loudness;
    }
    Enter("EnForest12");
    EXPECT_TRUE(Manager().GetGlobalSoundPosition() == 0 && Groups() == 0);
}

TEST_F(GameSound, AGroundAndItsTwinShareTheirStep) {
    CZone& zone = Begin({Entity("MaterialMap", "map").Text(1, "beep").Text(7, "beep").Text(17, "beep")});
    std::vector<int> heard;
    for (int surface = 0; surface <= 50; ++surface) {
        Audio::MaterialMap::Instance()->PlayFootStep({}, static_cast<SurfaceTags::E_SurfaceType>(surface), &zone);
        if (Channels() > 0) heard.push_back(surface);
        zone.StopAllSounds();
    }
    EXPECT_EQ(heard, (std::vector{0, 1, 32, 33}));
}

TEST_F(GameSound, ARelayScalesAndMovesOnlyItsOwnSounds) {
    Begin();
    CAudioRelay relay, other;
    const RwV3d place = {1, 0, 0};
    relay.SetRelayMasterVolume(0.5f);
    EventSource *own = relay.PlaySound("bee", &place), *clone = relay.PlaySound("bee", &place),
                *foreign = other.PlaySound("bee", &place);
    const auto volumes = [&] { return std::tuple(own->GetVolume(), clone->GetVolume(), foreign->GetVolume()); };
    EXPECT_EQ(volumes(), std::tuple(0.5f, 0.5f, 1.f));
    relay.PlaySound(own, &place, Audio::Channel::Free, false, nullptr);
    EXPECT_EQ(volumes(), std::tuple(0.5f, 0.5f, 1.f)) << "the next time it is as loud as before";
    relay.SetRelayMasterVolume(0.25f);
    EXPECT_EQ(volumes(), std::tuple(0.25f, 0.25f, 1.f));

    RwMatrix doubles, shifts;
    doubles.right.x = 2;
    shifts.pos.x = 3;
    EXPECT_FALSE(relay.RetransformSound(foreign, nullptr, nullptr, true, doubles, shifts));
    float xyz[3] = {};
    relay.RetransformSound(own, nullptr, nullptr, true, doubles, shifts);
    own->GetPosition(xyz);
    EXPECT_EQ(xyz[0], 8);

    EventSource* distant = relay.PlaySound("Far/bee", &place);
    Frames(5);
    for (int play = 0; play < 3; ++play) {
        for (EventSource* sound : {own, distant}) {
            relay.PlaySound(sound, &place, Audio::Channel::WiiController0, false, nullptr);
            EXPECT_EQ(sound->GetVolume(), 0.25f) << sound->GetName() << " on a remote, time " << play;
            EXPECT_EQ(Manager().GetGroupForSound(sound, Audio::Channel::Free, nullptr),
                      Manager().GetGroup(Audio::Categories::WiiMote));
        }
    }
}

TEST_F(GameSound, ASoundGoesOnInARemoteWhereItWas) {
    EventSource* tune = Begin().PlaySound("tune");
    Frames(30);
    Manager().TurnOffWiiController();
    tune->ChangeChannel(Audio::Channel::WiiController2, true);
    EXPECT_NEAR(tune->GetPlayTime(), 1000, 50);
    EXPECT_EQ(Loudness(), 0);
    Manager().TurnOnWiiController(2);
    EXPECT_GT(Loudness(), 0.5f);

    Manager().TurnOffWiiController();
    tune->SetChannel(Audio::Channel::Free);
    EXPECT_GT(Loudness(), 0.9f);
    tune->SetSpeakerSubChannel(0, Audio::Channel::WiiController1, 1);
    Frames();
    EXPECT_TRUE(Loudness() == 0 && !System().IsSoundInUpdateList(tune));
}

TEST_F(GameSound, RemotesThatConnectInOneGoAllSpeak) {
    CZone& zone = Begin();
    Manager().TurnOffWiiController();
    for (const long remote : {0, 1, 3}) Manager().InitWiiController(remote);
    Frames();
    std::vector<int> heard;
    for (int remote = 0; remote < 4; ++remote) {
        zone.PlaySound("hum", nullptr, static_cast<Audio::Channel::Type>(Audio::Channel::WiiController0 + remote));
        if (Loudness() > 0.1f) heard.push_back(remote);
        zone.StopAllSounds();
    }
    EXPECT_EQ(heard, (std::vector{0, 1, 3}));
}

TEST_F(GameSound, AProjectIsReadFromAnOpenFileAndGoesWithItsLastSound) {
    CZone& zone = Begin();
    RwStream* stream = RWS::FileSystem::Open("Far.snd");
    Audio::FileHandle file;
    ASSERT_TRUE(stream && Audio::AFileOpen(stream, nullptr, &file) == Audio::Ok);
    ASSERT_TRUE(System().LoadDiskSoundProject(&file, "Far.snd"));
    const KeptSound beep = Manager().LoadDiskEventSource("Far.snd", "beep", false);
    Frames();
    zone.PlaySound(beep.GetNativePointer(), nullptr, Audio::Channel::Free, false, nullptr);
    EXPECT_NEAR(Loudness(), 1, 0.03f);
    Frames(8);
    EXPECT_TRUE(!beep && Groups() == 1 && !System().FindDiskSoundProject("Far.snd"));
}

TEST_F(GameSound, ABankThatAnotherThreadClosesGoesInTheNextTick) {
    Begin();
    const Audio::DiskSoundProject* project = System().LoadAsyncDiskSoundProject("Far.snd");
    Frames(2);
    Audio::FileHandle bank;
    unsigned size = 0;
    ASSERT_EQ(Audio::DiskFileOpen(project->soundFile.m_name.c_str(), &size, &bank), Audio::Ok);
    std::thread([&] { bank.fclose(bank.fsHandle), bank.fclose(bank.fsHandle); }).join();
    EXPECT_TRUE(System().FindDiskSoundProject("Far.snd"));
    Frames();
    EXPECT_FALSE(System().FindDiskSoundProject("Far.snd"));
}

TEST(MusicData, IsTakenOnlyWhenItIsWhole) {
    uint8_t image[88] = {};
    image[64] = 16;
    Audio::MusicData music;
    EXPECT_EQ(Audio::LoadMusicData(image, 87, false, true, &music), 0u);
    EXPECT_EQ(Audio::LoadMusicData(image, 88, false, true, &music), 88u);
    EXPECT_TRUE(music.hdr.xmLength == 16 && static_cast<const void*>(music.data) == image + 72);
}

TEST_F(GameSound, ReverbZonesGiveBackWhatWasBefore) {
    constexpr int kOff = -10000, kHall = -1000, kGate = -500;
    Begin({Entity("CAudioReverb", "hall").Text(0, "hall").Text(1, "leave hall").Text(2, "HALL").Flag(3, false),
           Entity("CAudioReverb", "gate").Text(0, "gate").Text(1, "leave gate").Text(2, "gate").Flag(3, false),
           Entity("CAudioReverb", "none").Text(0, "none").Text(1, "leave none").Text(2, "None").Flag(3, false)});
    // Where a message comes twice, two players pass.
    const std::tuple<const char*, int, int> kSteps[] = {
        {"leave hall", 1, kOff},   {"hall", 0, kHall},        {"leave hall", 1, kOff}, {"hall", 20, kHall},
        {"leave hall", 20, kOff},  {"hall", 20, kHall},       {"gate", 16, kGate},     {"leave gate", 0, kGate},
        {"gate", 20, kGate},       {"leave gate", 20, kHall}, {"gate", 20, kGate},     {"gate", 20, kGate},
        {"leave gate", 20, kHall}, {"leave gate", 20, kHall}, {"gate", 0, kHall},      {"none", 20, kOff},
        {"none", 20, kOff},        {"leave none", 20, kGate},
    };
    for (const auto& step : kSteps) {
        const auto& [message, ticks, room] = step;
        RWS::SendMsg(message);
        Frames(ticks);
        EXPECT_EQ(Room(), room) << &step - kSteps;
    }
}

TEST_F(GameSound, ALongDayLeavesNothingBehind) {
    Begin();
    const char* const kNames[] = {"beep",    "Toys/hum", "Toys/bee",    "Toys/Toys/hum", "Far/beep",
                                  "Far/hum", "Far/bee",  "Far/missing", "Far/tune"};
    const char* const kPieces[] = {"A.snd", "B.snd", "Nothing.snd", "Far.snd"};
    std::mt19937 random(14);
    std::unique_ptr<CAudioRelay> relays[4];
    KeptSound kept[8];
    const RwV3d place = {1, 2, 3};
    RWS::DebugMenu::Add("Audio", RWS::DebugMenu::Add("System"))->Find("(Debug) Track Sounds")->SetValue("1");
    for (uint32_t step = GetFuzzRounds(10000); step > 0; --step) {
        std::unique_ptr<CAudioRelay>& relay = relays[random() % std::size(relays)];
        KeptSound& sound = kept[random() % std::size(kept)];
        const char* name = kNames[random() % std::size(kNames)];
        if (name == kNames[3] && !System().IsEventGroupLoaded("Toys")) continue;
        if (!relay) relay = std::make_unique<CAudioRelay>();
        const auto deed = random() % 100;
        if (deed < 30) sound = relay->PlaySound(name, deed % 2 ? &place : nullptr);
        if (deed / 5 == 6) sound = relay->LoadSound(name);
        if (deed / 10 == 4) relay->PlaySound(sound.GetNativePointer(), &place, Audio::Channel::Free, false, nullptr);
        if (deed / 10 == 5) relay->StopSound(sound.GetNativePointer());
        if (deed / 4 == 15) relay = nullptr;
        if (deed == 64) relay->StopAllSounds();
        if (deed == 65) Manager().DeleteEventSource(sound.GetNativePointer());
        if (deed == 66) Manager().QueueMusic(kPieces[random() % std::size(kPieces)], 0.1f);
        if (deed == 67) Manager().StopMusic(0.1f);
        if (deed == 68 && sound) Manager().TrackSound(sound.GetNativePointer());
        if (deed == 69 && step % 4 == 0) Enter(step % 8 ? "EnForest11" : "EnForest12");
        if (deed == 70 && step % 4 == 0) Manager().QuitToMainMenu();
        if (deed == 71 && step % 4 == 0) Manager().PauseGame(Audio::GenericPause);
        if (deed / 4 == 18) Manager().ResumeGame(Audio::GenericPause);
        if (deed >= 88) Frames();
    }
    for (int i = 0; i < 9; ++i) Manager().ResumeGame(Audio::GenericPause);
    for (auto& relay : relays) relay = nullptr;
    Manager().Reset();
    Enter("EnForest12");
    Frames(5);
    EXPECT_EQ(std::tuple(Groups(), Channels(), System().GetStreamingSoundPlayingCount()), std::tuple(0, 0, 0));
    EXPECT_FALSE(System().FindDiskSoundProject("Far.snd"));
}

TEST_F(GameSound, DamagedFilesNeitherHangNorHoldUpOthers) {
    CZone& zone = Begin();
    const std::string whole = MusicFile("Bad", 500, 0.01);
    std::mt19937 random(3);
    for (uint32_t round = GetFuzzRounds(120); round > 0; --round) {
        Data file(whole.begin(), whole.end());
        Damage(file, 20, random, PutLE32);
        if (round % 10 == 0) PutLE32(&file[std::min<size_t>(84, file.size() - 4)], round % 20 ? 0 : 228);
        PutFile("Bad.snd", file);
        const KeptSound bad = zone.PlaySound("Bad/Bad"), good = zone.PlaySound("Far/hum");
        Frames(4);
        EXPECT_TRUE(good && !good->IsLocked() && (!bad || !bad->IsLocked())) << round;
        zone.StopAllSounds();
        Frames(2);

        const auto length = static_cast<int>(file.size() - 20);
        char* image = new char[file.size() - 20];
        std::copy_n(&file[20], length, image);
        Audio::FreeSoundProject(Audio::LoadEventGroupFromMemory(image, length));
        ASSERT_EQ(Groups(), 1) << round;
    }
}

TEST_F(GameSound, TheDiscIsReadRightFromAnyOffset) {
    std::string bytes(9000, 0);
    std::mt19937 random(5);
    std::ranges::generate(bytes, [&] { return static_cast<char>(random()); });
    putOnDisc("bytes", bytes);
    Audio::FileHandle file;
    ASSERT_EQ(Audio::AsyncFileOpen("bytes", nullptr, &file, false), 0);
    for (unsigned position : {1003u, 0u, 2047u}) {
        file.fseek(file.fsHandle, position);
        for (const unsigned size : {0u, 10u, 2035u, 1u, 2048u, 2500u}) {
            std::string read(size, 0);
            unsigned count = 0;
            Audio::AsyncFileRead(file.fsHandle, read.data(), size, &count, nullptr, nullptr, false);
            EXPECT_TRUE(count == size && read == bytes.substr(position, size)) << position << ' ' << size;
            position += size;
        }
    }
    file.fclose(file.fsHandle);
}

TEST_F(GameSound, PlainSoundsAndTheDevelopersList) {
    CZone& zone = Begin();
    RWS::DebugMenu::CEntry& menu = *RWS::DebugMenu::Add("Audio", RWS::DebugMenu::Add("System"));
    for (const char* label : {"(Debug) Track Sounds", "(Debug) Show Audio Stats"}) menu.Find(label)->SetValue("1");
    const SoundFiles::Bytes tone = SoundFiles::Tone(500, 1);
    Audio::Source* plain = System().LoadSource(tone.data(), static_cast<int>(tone.size()), 0, nullptr);
    const RWS::DebugMenu::CEntry& listed = *menu.Find("Sound List")->Find("Global Sounds");
    ASSERT_TRUE(plain && listed.GetChildren().size() == 1);
    listed.GetChildren()[0]->Edit(1);
    EXPECT_NEAR(Loudness(), 1, 0.03f);
    System().RemoveSource(plain, true);
    EXPECT_TRUE(Loudness() == 0 && listed.GetChildren().empty() && !System().LoadSource("nothing", 0, nullptr));

    zone.PlaySound("hum");
    for (int i = 0; i < 10; ++i) menu.Find("Sound Categories")->Find("AudioFX")->Edit(-1);
    Frames();
    EXPECT_NEAR(Loudness(), 0.5f, 0.03f);
    Manager().SetAllVolumes(1);
}

}  // namespace
