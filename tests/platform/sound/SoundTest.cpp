/*
 * Plays small generated tones through the FMOD calls and judges the mixed output by level,
 * frequency and smoothness. A bank of three waves and an event file are built in memory and served
 * as files, and the fixture loads them into a new event system for each test. Time passes only as
 * far as the output is pulled, by Hear, SettledLevel or sound::mix, so fades and positions can be
 * checked to the millisecond. The fixture's destructor releases the system and expects that
 * neither memory nor open files remain, so each test is also a check for leaks.
 */
#include <algorithm>
#include <thread>

#include "tests/Hearing.h"
#include "tests/Machine.h"
#include "tests/SoundFiles.h"
#include "tests/game/DamagedFiles.h"

namespace {

using Bytes = SoundFiles::Bytes;

// The waves are indices into the bank of MakeBank: 0 is a short tone, 1 a loop and 2 a long
// compressed tone.
struct Toy {
    const char* name;
    bool placed, loops;
    std::vector<uint16_t> waves;
};
const Toy kToys[] = {
    {"beep", false, false, {0}},   {"hum", false, true, {1}}, {"bee", true, true, {1}}, {"tune", false, false, {2}},
    {"step", true, false, {0, 1}}, {"song", false, true, {1}}};  // still heard for 0.3 s when it is cut off

// All lie in "all/toys". Two may play at once; they fade for 0.2 s and carry from 2 to 20 metres.
Bytes MakeEventFile() {
    sound::EventFile file{"box", "bank", {{"all", sound::EventFile::kNoParent}, {"toys", 0}}, {}};
    for (const Toy& toy : kToys) {
        sound::EventFile::Event& event = file.events.emplace_back(assets::MakeEvent(toy.name, 0, "UI"));
        // Index 1 is "toys", whose parent is index 0, "all".
        event.group = 1;
        event.maxPlaybacks = 2;
        event.placed = toy.placed;
        event.fadeSeconds = 0.2f;
        event.near = 2;
        event.far = 20;
        event.parameters = {{"calm", 0, 1, 0}};
        // The layer's volume follows the parameter "calm" in a straight line from 1 at 0 down to 0
        // at 1, so a calm of 0.75 leaves a quarter.
        event.layers = {{toy.loops, toy.waves, 0, {{0, 1}, {1, 0}}}};
        if (toy.name == std::string("song")) event.properties.push_back({"Ending", false, 300, ""});
    }
    return assets::WriteEventFile(file);
}

Bytes MakeBank(int tuneSeconds = 6) {
    // At 32000 Hz a period of 500 Hz has 64 frames. The loop from 80 to 656 has 576, exactly 9
    // periods, so its end runs into its start without a step.
    return assets::WriteBank({{SoundFiles::Tone(500, 0.1)},
                              {SoundFiles::Tone(500, 0.022, 32000), 80, 656},  // a loop of whole periods
                              {SoundFiles::Tone(500, tuneSeconds, 8000, assets::WaveFormat::kVorbis)}});
}

// The state is a set of bits, so several can be on together: 0x50 is 0x10 and 0x40.
FMOD_EVENT_STATE StateOf(FMOD::Event* event) {
    FMOD_EVENT_STATE state = 0;
    event->getState(&state);
    return state;
}

FMOD_EVENT_INFO TimesOf(FMOD::Event* event) {
    FMOD_EVENT_INFO info{};
    event->getInfo(nullptr, nullptr, &info);
    return info;
}

constexpr float kFull = 0.25f;  // a tone's level in the middle

class Sound : public Machine {
protected:
    Sound() {
        // Static so that the tone is compressed only once for all tests.
        static const Bytes bank = MakeBank();
        SoundFiles::s_files = {{"events", MakeEventFile()}, {"bank", bank}};
        Open();
    }
    ~Sound() override {
        m_events->release();
        int bytes = 0;
        FMOD::Memory_GetStats(&bytes, nullptr);
        EXPECT_EQ(bytes + SoundFiles::s_open, 0);
    }

    void Open(int channels = 40) {
        // Releasing the old system makes Open usable in the middle of a test. Events, channels and
        // groups from before must not be used after it.
        if (m_events) m_events->release();
        FMOD::EventSystem_Create(&m_events);
        m_events->init(channels, 0, nullptr, 0);
        m_events->getSystemObject(&m_system);
        m_system->getMasterChannelGroup(&m_master);
        // The files have to be served before load asks for them.
        SoundFiles::Serve(*m_system);
        m_events->load("events", nullptr, &m_project);
    }
    FMOD::Event* Get(const std::string& name, FMOD_EVENT_MODE mode = FMOD_EVENT_DEFAULT) {
        FMOD::Event* event = nullptr;
        // The project is called "box" and its group "toys"; the different capitals here show that
        // case doesn't matter in paths.
        m_events->getEvent(("Box/all/Toys/" + name).c_str(), mode, &event);
        return event;
    }
    FMOD::Event* Play(const std::string& name, FMOD_VECTOR place = {}) {
        FMOD::Event* event = Get(name);
        event->start();
        event->set3DAttributes(&place, nullptr);
        return event;
    }
    static FMOD::ChannelGroup* GroupOf(FMOD::Event* event) {
        FMOD::ChannelGroup* group = nullptr;
        event->getChannelGroup(&group);
        return group;
    }
    static FMOD::Channel* ChannelOf(FMOD::Event* event) {
        // Stays null if the event has no channel, for which the test with random events checks.
        FMOD::Channel* channel = nullptr;
        GroupOf(event)->getChannel(0, &channel);
        return channel;
    }
    void SetRoom(const FMOD_REVERB_PROPERTIES& room) { m_system->setReverbProperties(&room); }

    FMOD::EventSystem* m_events = nullptr;
    FMOD::System* m_system = nullptr;
    FMOD::ChannelGroup* m_master = nullptr;
    FMOD::EventProject* m_project = nullptr;
};

TEST_F(Sound, AnEventLoadsPlaysFadesAndEnds) {
    EXPECT_EQ(StateOf(Get("tune", FMOD_EVENT_INFOONLY)), 0x20u);
    FMOD::Event* tune = Get("tune", FMOD_EVENT_NONBLOCKING);
    EXPECT_EQ(StateOf(tune), 0x2u);
    // A nonblocking event stays in its loading state until the next update.
    m_events->update();
    EXPECT_EQ(StateOf(tune), 0x1u);
    EXPECT_EQ(TimesOf(tune).lengthms, 6000);
    tune->start();
    EXPECT_EQ(StateOf(tune), 0x10u);
    // Only update refills the decoded sound, so 5 seconds pulled at once use up what was read
    // ahead.
    sound::mix(nullptr, 5 * 48000);  // without updates it runs dry, and waits
    EXPECT_EQ(StateOf(tune), 0x50u);
    m_events->update();
    EXPECT_NEAR(SettledLevel(), kFull, 0.02);
    ChannelOf(tune)->setPosition(5500, FMOD_TIMEUNIT_MS);
    EXPECT_EQ(SoundFiles::s_open, 0);
    tune->stop();
    Hear(90);
    // The fade takes 200 ms. These 20 ms lie around its middle, from 90 to 110, so the level is
    // half.
    EXPECT_NEAR(Hear(20).Level(), kFull / 2, 0.02);
    // The position runs on during the fade: 5500 + 90 + 20 = 5610.
    EXPECT_NEAR(TimesOf(tune).positionms, 5610, 1);
    Hear(100);
    EXPECT_EQ(StateOf(tune), 0x1u);
}

TEST_F(Sound, WavesOutlastTheirFileAndTheOldestPlaybackMakesRoom) {
    FMOD::Event* first = Play("hum");
    // The wave of "hum" is already in memory, so later playbacks do without the file. "beep" was
    // never loaded and can't be any more.
    SoundFiles::s_files.clear();
    FMOD::Event* second = Play("hum");
    // With maxPlaybacks at 2, the third playback ends the oldest.
    Play("hum");
    EXPECT_EQ(StateOf(first), 0x1u);
    EXPECT_EQ(StateOf(second), 0x10u);
    EXPECT_EQ(TimesOf(second).lengthms, -1);
    EXPECT_EQ(Get("beep"), nullptr);
    EXPECT_EQ(StateOf(Get("beep", FMOD_EVENT_NONBLOCKING)), 0x4u);
    const char* category = "";
    first->getProperty("Mixer Category", &category);
    EXPECT_STREQ(category, "UI");
    Hear(20);
    m_project->release();
    EXPECT_EQ(SettledLevel(), 0);
}

TEST_F(Sound, ACancelledFileIsOpenedAgainAndALostOneEndsInSilence) {
    for (const bool lost : {false, true}) {
        Open();
        // Replaced after Open, which is early enough because the waves are read only when an event
        // is asked for.
        SoundFiles::s_files["bank"] = MakeBank(30);  // more than the decoder reads ahead
        FMOD::Event* tune = Get("tune", FMOD_EVENT_NONBLOCKING);
        tune->start();
        SoundFiles::s_cancelled = true;
        // Extracting, unlike erasing, keeps the bytes alive in the handle until the end of the
        // round. The empty name matches no file, so nothing is taken away then.
        const auto takenAway = SoundFiles::s_files.extract(lost ? "bank" : "");
        // Seeks beyond what was read ahead, which forces another read from the file.
        ChannelOf(tune)->setPosition(29500, FMOD_TIMEUNIT_MS);
        EXPECT_NEAR(SettledLevel(), lost ? 0 : kFull, 0.02);
        Hear(500);
        EXPECT_EQ(StateOf(tune), 0x1u);
    }
}

TEST_F(Sound, TheSidesOfAStereoWaveGoTheirOwnWays) {
    SoundFiles::s_files["two"] = SoundFiles::Tone(500, 1, 44100, assets::WaveFormat::kWav, 2);
    FMOD::Sound* two = nullptr;
    FMOD::Channel* channel = nullptr;
    m_system->createSound("two", FMOD_CREATESAMPLE, nullptr, &two);
    m_system->playSound(FMOD_CHANNEL_FREE, two, false, &channel);
    const auto hears = [](float left, float right) {
        return std::abs(SettledLevel(0) - left) + std::abs(SettledLevel(1) - right) < 0.003f;
    };
    EXPECT_TRUE(hears(0.354f, 0.177f));
    const float halves[] = {0.5f, 0.5f}, withoutFirst[] = {0, 1};
    channel->setSpeakerLevels(FMOD_SPEAKER_FRONT_LEFT, halves, 2);
    channel->setSpeakerLevels(FMOD_SPEAKER_FRONT_RIGHT, halves, 2);
    // Each speaker now gets half of both sides: 0.177 + 0.088 = 0.265.
    EXPECT_TRUE(hears(0.265f, 0.265f));
    FMOD_Channel_SetControllerSpeakerSubchannel(channel, 1, 1);  // a speaker that is still off
    EXPECT_TRUE(hears(0.177f, 0.177f));
    FMOD_Wii_Controller_Command(0, 0);
    // Mutes the wave's first side, so only the second one is left to be heard.
    channel->setInputChannelMix(withoutFirst, 2);
    EXPECT_TRUE(hears(0.074f, 0.048f));
}

TEST_F(Sound, WavesComeFromTheMediaPathIntoTheGamesMemory) {
    static int s_blocksLeft;
    // The allocator below has a single block to give; any further request gets null until that
    // block is freed.
    s_blocksLeft = 1;
    FMOD::Memory_Initialize(
        nullptr, 0,
        [](unsigned size, unsigned) { return s_blocksLeft ? (--s_blocksLeft, std::malloc(size)) : nullptr; }, nullptr,
        [](void* block, unsigned) {
            ++s_blocksLeft;
            std::free(block);
        },
        ~0u);
    m_project->release();
    SoundFiles::s_files = {{"sounds/events", MakeEventFile()}, {"sounds/bank", SoundFiles::s_files["bank"]}};
    m_events->setMediaPath("sounds/");
    m_events->load("events", nullptr, &m_project);
    // "beep" takes the only block for its wave, so "hum" finds no memory.
    EXPECT_NE(Get("beep"), nullptr);
    EXPECT_EQ(m_events->getEvent("box/all/toys/hum", FMOD_EVENT_DEFAULT, nullptr), FMOD_ERR_MEMORY);
    // Opening again releases the old system, which must give the block back.
    Open();
    EXPECT_EQ(s_blocksLeft, 1);
    // Puts the default allocator back, as the setting would last beyond this test.
    FMOD::Memory_Initialize(nullptr, 0, nullptr, nullptr, nullptr, 0);
}

// The address sanitizer is the judge: whatever the mix still uses when it is freed shows here.
TEST_F(Sound, EventsAndProjectsComeAndGoWhileAnotherThreadMixes) {
    std::atomic<int> pulls = 0;
    // Declared after the counter and destroyed before it: the destructor of jthread asks the loop
    // to end and waits for it, so the thread is gone before the fixture is taken down.
    const std::jthread device([&](const std::stop_token& end) {
        for (; !end.stop_requested(); ++pulls) {
            Hear(50);
            std::this_thread::sleep_for(std::chrono::microseconds(20));
        }
    });
    // The fixed seed repeats the same choices in each run, although the timing of the threads
    // differs.
    std::mt19937 random(1);
    for (uint32_t round = 0; round < GetFuzzRounds(20); ++round) {
        // A round has at least 300 turns and goes on until 5 more pulls have happened, so that the
        // changes really meet a running mix.
        for (int turn = 0, goal = pulls + 5; turn < 300 || pulls < goal; ++turn) {
            FMOD::Event* event = Get(kToys[random() % std::size(kToys)].name, FMOD_EVENT_NONBLOCKING);
            event->start();
            if (FMOD::Channel* channel = ChannelOf(event)) channel->setPosition(random() % 5000, FMOD_TIMEUNIT_MS);
            m_master->setPitch(float(random() % 40) / 10);
            m_events->update();
            FMOD::EventGroup* folder = nullptr;
            event->getParentGroup(&folder);
            // One event in eight is left alone, so that the release of the project finds some
            // still playing.
            if (random() % 8) folder->freeEventData(event);
        }
        m_project->release();
        m_events->load("events", nullptr, &m_project);
    }
}

TEST_F(Sound, OnlyTheMastersPitchReachesTheGroupsBesideIt) {
    FMOD::Event* hum = Play("hum");
    m_master->setVolume(0);
    EXPECT_EQ(Hear(20).Level(), 0);
    FMOD::ChannelGroup* music = nullptr;
    m_system->createChannelGroup("music", &music);
    // Moves the group out from under the master, whose volume of 0 then no longer silences it.
    music->addGroup(GroupOf(hum));
    EXPECT_NE(m_master->addGroup(m_master), FMOD_OK);
    FMOD::ChannelGroup* mortal = GroupOf(Get("beep"));
    // The group of an event takes no other groups and no foreign channels.
    EXPECT_NE(mortal->addGroup(music), FMOD_OK);
    EXPECT_NE(ChannelOf(hum)->setChannelGroup(mortal), FMOD_OK);
    music->setVolume(0.5f);
    FMOD::EventParameter* calm = nullptr;
    hum->getParameterByIndex(0, &calm);
    calm->setValue(0.75f);
    m_master->setPaused(true);
    m_master->stop();
    // Half from the music group and a quarter from calm make an eighth. The master's volume, pause
    // and stop have no effect on it.
    EXPECT_NEAR(SettledLevel(), kFull / 8, 0.001);
    m_master->setPitch(0.5f);
    // Half the pitch turns 500 Hz into 250.
    EXPECT_NEAR(Hear(500).Hertz(), 250, 3);
    m_master->setPitch(0);
    EXPECT_EQ(SettledLevel(), 0);
    music->stop();
    EXPECT_EQ(StateOf(hum), 0x1u);
}

TEST_F(Sound, PlacesAndRemotesAreHeardWhereTheyAre) {
    // To the side, the power stays that of the middle: 0.112² + 0.335² is about 2 * 0.25². At 20
    // metres nothing is left, but the last case is heard from 50, so its routing ignores the
    // distance.
    const struct {
        FMOD_VECTOR place;
        int routing;
        float left, right;
    } cases[] = {{{2, 0, 0}, -1, 0.112f, 0.335f},
                 {{-2, 0, 0}, -1, 0.335f, 0.112f},
                 {{0, 0, 11}, -1, 0.023f, 0.023f},
                 {{0, 0, 20}, -1, 0, 0},
                 {{}, 1, 0, 0},
                 {{0, 0, 50}, 2, 0.194f, 0.296f}};
    FMOD_Wii_Controller_Command(1, 0);
    FMOD::Event* bee = Get("bee");
    for (auto [place, routing, left, right] : cases) {
        // The same event is started again for every case, so routing and place are set before the
        // start.
        bee->setPropertyByIndex(42, &routing);
        bee->set3DAttributes(&place, nullptr);
        bee->start();
        EXPECT_NEAR(SettledLevel(0), left, 0.002) << place.x << ' ' << place.z;
        EXPECT_NEAR(SettledLevel(1), right, 0.002) << place.x << ' ' << place.z;
    }
}

TEST_F(Sound, LoopsPausesSeeksAndStopsDoNotClick) {
    for (const float pitch : {1.f, 1.3f, 1.5f}) {
        m_master->setPitch(pitch);
        FMOD::Event* hum = Play("hum");
        // Leaves out the beginning, so that only the later changes are judged.
        Hear(10);
        Heard heard = Hear(200);
        EXPECT_NEAR(heard.Hertz(), 500 * pitch, 6);
        for (const bool paused : {true, false}) {
            hum->setPaused(paused);
            // The pieces are joined to one recording, so a jump at a pause, a seek or a stop shows
            // as a sharp bend.
            heard.Add(Hear(17));
        }
        ChannelOf(hum)->setPosition(7, FMOD_TIMEUNIT_MS);
        heard.Add(Hear(17));
        hum->stop(true);
        heard.Add(Hear(17));
        EXPECT_LT(heard.SharpestBend(), 0.008f) << pitch;
    }
}

TEST_F(Sound, MusicThatIsCutOffDiesAwayThoughItHasEnded) {
    FMOD::Event* song = Play("song");
    Hear(10);
    Heard heard = Hear(50);
    const int position = TimesOf(song).positionms;
    song->stop(true);
    // The event counts as ended at once and its position stands still, but its sound goes on for
    // the 300 ms of "Ending", even without the project.
    EXPECT_EQ(StateOf(song), 0x1u);
    EXPECT_EQ(TimesOf(song).positionms, position);
    m_project->release();
    heard.Add(Hear(140));
    // After 140 ms these 20 lie around the middle of the 300, so the level is half; another 150 ms
    // go past the end.
    const Heard half = Hear(20);
    EXPECT_NEAR(half.Level(), kFull / 2, 0.02);
    heard.Add(half);
    heard.Add(Hear(150));
    EXPECT_LT(heard.SharpestBend(), 0.008f);
    EXPECT_EQ(Hear(20).Level(), 0);
}

TEST_F(Sound, OfTooManyTheImportantAndThenTheLoudAreHeard) {
    // With a single channel only one of the two events can be heard; the faint one is on the left
    // and the loud one on the right.
    Open(1);
    FMOD::Event* faint = Play("bee", {-10, 0, 0});
    Play("bee", {2, 0, 0});
    EXPECT_GT(SettledLevel(1), 2 * SettledLevel(0));
    // Priority 0 is the most important, so the faint event now takes the channel from the louder
    // one.
    ChannelOf(faint)->setPriority(0);
    EXPECT_GT(SettledLevel(0), 2 * SettledLevel(1));
    EXPECT_GT(SettledLevel(0), 0);
}

TEST_F(Sound, AStreamCountsWhatWasPulledAndKeepsItsPitch) {
    int frames = 0;
    FMOD_CREATESOUNDEXINFO info{sizeof info, ~0u, 2, 6000, FMOD_SOUND_FORMAT_PCM16, 0, nullptr, nullptr, &frames};
    info.pcmreadcallback = [](FMOD_SOUND* stream, void* buffer, unsigned bytes) {
        void* count = nullptr;
        stream->getUserData(&count);
        // A frame is two samples of 16 bits, or 4 bytes, and only the left one is written. The
        // sine repeats after 20 frames, which is 300 Hz at 6000 Hz.
        for (unsigned i = 0; i < bytes / 4; ++i)
            static_cast<int16_t*>(buffer)[2 * i] =
                int16_t(9000 * std::sin(std::numbers::pi / 10 * ++*static_cast<int*>(count)));
        return FMOD_OK;
    };
    FMOD::Sound* stream = nullptr;
    FMOD::Channel* channel = nullptr;
    m_system->createSound(nullptr, 0x4A8, &info, &stream);
    m_system->playSound(-1, stream, false, &channel);
    // Changes the pitch of events but must leave the stream at its 300 Hz.
    m_master->setPitch(0.5f);
    sound::mix(nullptr, 24000);
    Hear(10);
    const Heard heard = Hear(495);
    EXPECT_NEAR(heard.Hertz(), 300, 3);
    EXPECT_LT(heard.SharpestBend(), 0.001f);
    EXPECT_EQ(heard.Level(1), 0);
    unsigned position = 0;
    channel->getPosition(&position, FMOD_TIMEUNIT_MS);
    EXPECT_EQ(position, 1000u);
    // 6 frames make a millisecond, so the position agrees with what the callback was asked for,
    // not with the 1005 ms that were mixed.
    EXPECT_EQ(frames / 6, 1000);
    stream->release();
    // The channel may still be used after its stream has been released.
    EXPECT_EQ(channel->stop(), FMOD_OK);
    EXPECT_EQ(SettledLevel(), 0);
}

TEST_F(Sound, TheReverbDecaysAsItIsTold) {
    for (const float decay : {1.f, 2.5f}) {
        Open();
        SetRoom(MakeRoom(decay));
        Play("beep");
        // Waits until the tone of 100 ms is over, so that any sound after it could only be reverb.
        Hear(110);
        EXPECT_LT(Hear(100).Level(), 1e-9f) << "what has no place stays dry";
        // Two periods only: a purer tone would beat between the few modes that it stirs.
        SoundFiles::s_files["knock"] = SoundFiles::Tone(500, 0.004);
        FMOD::Sound* knock = nullptr;
        m_system->createSound("knock", FMOD_3D, nullptr, &knock);
        m_system->playSound(FMOD_CHANNEL_FREE, knock, false, nullptr);
        Hear(300);
        // The two windows must be heard in this order. A room loses 60 dB in its decay time, so
        // two windows 0.4 of it apart differ by 24 dB.
        const float early = Hear(int(decay * 400)).Level(), late = Hear(int(decay * 400)).Level();
        EXPECT_NEAR(20 * std::log10(early / late), 24, 2.4) << decay;
    }
}

TEST_F(Sound, TheReverbFadesWithoutCracklingAndBearsNonsense) {
    Play("bee", {0, 0, 4});
    SetRoom(MakeRoom(1));
    Hear(1000);
    Heard heard;
    for (int tick = 0; tick < 30; ++tick) {
        // The decay grows by 0.1 in each tick up to 2.5 seconds and then stays, while the
        // properties are still set each time.
        SetRoom(MakeRoom(1 + float(std::min(tick, 15)) / 10));
        heard.Add(Hear(33));
    }
    EXPECT_LT(heard.SharpestBend(), 0.004f);
    // The same byte in all fields gives zeros, huge numbers of either sign and, for 0xFF, floats
    // that are not a number.
    for (const int byte : {0x00, 0x7F, 0xFF, 0xFE}) {
        FMOD_REVERB_PROPERTIES nonsense;
        std::memset(&nonsense, byte, sizeof nonsense);
        SetRoom(nonsense);
        Hear(200);
    }
    SetRoom(MakeRoom(0.2f));
    Hear(1000);
    // A value that is not a number would stay in the reverb's feedback for good; a clean tone
    // shows that none got in.
    EXPECT_NEAR(Hear(100).Hertz(), 500, 11);
}

TEST_F(Sound, ARunIsTheSameToTheBitHoweverItIsPulled) {
    const auto run = [&](int framesAtOnce, bool listens) {
        Open();
        SetRoom(MakeRoom(1));
        m_master->setPitch(1.1f);
        FMOD::Event* bee = Play("bee", {3, 0, 1});
        // 1600 frames are a thirtieth of a second at 48 kHz, pulled in pieces whose last one may
        // be shorter: 20 times 77, then 60.
        std::vector<float> samples(2 * 1600), all;
        std::vector<int> times;
        for (int tick = 0; tick < 20; ++tick) {
            FMOD::Event* step = Play("step", {float(tick - 10), 0, 2});
            for (int done = 0; done < 1600; done += framesAtOnce)
                sound::mix(listens ? &samples[2 * done] : nullptr, std::min(framesAtOnce, 1600 - done));
            all.insert(all.end(), samples.begin(), samples.end());
            times.insert(times.end(), {TimesOf(bee).positionms, TimesOf(step).positionms, int(StateOf(step))});
        }
        return std::pair(all, times);
    };
    const auto first = run(512, true);
    // Makes sure that the runs compared below are not merely equal in their silence.
    EXPECT_GT(Heard{first.first}.Level(), 0.01f);
    EXPECT_TRUE(run(77, true) == first);
    // Without a buffer the samples stay zero, so only positions and states can be compared.
    EXPECT_EQ(run(512, false).second, first.second);
}

TEST_F(Sound, DamagedFilesFailOrPlay) {
    const auto whole = SoundFiles::s_files;
    for (size_t size = 1; size < whole.at("events").size(); ++size) {
        // A vector of exactly this size lets the address sanitizer notice a read past the cut.
        const std::vector<char> cut(whole.at("events").begin(), whole.at("events").begin() + ptrdiff_t(size));
        FMOD_EVENT_LOADINFO info{sizeof info, unsigned(size)};
        ASSERT_EQ(m_events->load(cut.data(), &info, nullptr), FMOD_ERR_FILE_BAD);
    }
    std::mt19937 random(1);
    for (uint32_t round = 0; round < GetFuzzRounds(100); ++round) {
        if (m_project) m_project->release();
        // Each round damages fresh copies, the events in odd rounds and the bank in even ones, so
        // that damage doesn't pile up.
        SoundFiles::s_files = whole;
        Damage(SoundFiles::s_files[round % 2 ? "events" : "bank"], 4, random,
               [](uint8_t* word, uint32_t value) { std::memcpy(word, &value, 4); });
        // The result is not checked, because a damaged file may load or fail. What follows only
        // has to get through either case.
        m_events->load("events", nullptr, &m_project);
        for (const Toy& toy : kToys)
            if (FMOD::Event* event = Get(toy.name, FMOD_EVENT_NONBLOCKING)) event->start();
        m_events->update();
        Hear(30);
    }
}

}  // namespace
