// What the game's sound costs above the mixer: a tick with 40 sounds (at most 0.1 ms, and no allocation), a bank
// against the bare decoding of its waves (at most 1.2 times), and a zone with sound against without (at most 1.02).
#include <sndfile.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <vector>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Manager.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "tests/SoundFiles.h"

namespace {

// The number of events, of waves in the bank and of bare decodings. The ratio in MeasureLoading
// means something only while all three are the same.
constexpr int kSounds = 40;
const std::filesystem::path kFolder = std::filesystem::temp_directory_path() / "bench_audio";

// Each call hands the loader a fresh copy on the heap, so the project itself stays unchanged and
// can be loaded again in each run.
Audio::EventGroup* LoadBank(const std::vector<uint8_t>& project) {
    char* image = new char[project.size()];
    std::ranges::copy(project, image);
    return Audio::LoadEventGroupFromMemory(image, static_cast<int>(project.size()));
}

// Loops that the manager must watch for their end.
std::vector<uint8_t> MakeProject(const SoundFiles::Bytes& wave) {
    // The events are named "0" to "39", and MeasureTick plays them by these names.
    sound::EventFile file = assets::MakeEventFile("Bench");
    for (uint16_t i = 0; i < kSounds; ++i) {
        sound::EventFile::Event& event = file.events.emplace_back(assets::MakeEvent(std::to_string(i), i));
        event.layers[0].loops = true;
        event.properties.push_back({"AutoDelete", false, 1, ""});
    }
    // The same wave goes in once for each event, so a bank holds 40 waves to decode.
    return assets::WriteSoundProject(file, std::vector<assets::BankWave>(kSounds, {wave})).Data();
}

// Both sides do their work 40 times in one run: the bare one opens, decodes and closes the same
// file again and again, the other loads a bank and frees it, so freeing counts as part of the
// cost.
void MeasureLoading(const std::vector<uint8_t>& project, const SoundFiles::Bytes& wave) {
    const std::filesystem::path path = kFolder / "wave.flac";
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // sf_open reads it.
    std::ofstream(path, std::ios::binary) << std::string(wave.begin(), wave.end());
    const double bare = BestNanoseconds(20, [&] {
        for (int i = 0; i < kSounds; ++i) {
            SF_INFO info{};
            SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
            // sf_open has filled in the number of frames by now. There is room for one value a
            // frame, so the wave must have a single channel: sf_readf_short writes frames times
            // channels values.
            std::vector<short> samples(static_cast<size_t>(info.frames));
            sf_readf_short(file, samples.data(), info.frames);
            sf_close(file);
        }
    });
    const double ours = BestNanoseconds(20, [&] { Audio::FreeSoundProject(LoadBank(project)); });
    std::printf("a bank of %d waves: %.1f ms, %.2f times their bare decoding (at most 1.2)\n", kSounds, ours / 1e6,
                ours / bare);
}

// Starts all sounds through one relay and then sends the tick straight to the manager, so that no
// other handler is timed with it.
void MeasureTick(const std::vector<uint8_t>& project) {
    Audio::EventGroup* group = LoadBank(project);
    Audio::CAudioRelay relay;
    for (int i = 0; i < kSounds; ++i) relay.PlaySound(std::to_string(i).c_str());
    const auto tick = [] { RWS::SendMsgToEventHandler(RWS::iMsgRunningTick, Audio::Manager::Instance()); };
    // 60 ticks go by before the count is taken, so that what the sounds need when they start isn't
    // charged to the steady state.
    for (int i = 0; i < 60; ++i) tick();
    const unsigned long long before = MemAllocationCount();
    const double each = BestNanoseconds(1000, tick);
    std::printf("a tick with %d sounds: %.4f ms (at most 0.1), %llu allocations (none)\n", kSounds, each / 1e6,
                MemAllocationCount() - before);
    Audio::FreeSoundProject(group);
}

// Plays 200 stretches of 30 frames, 6000 frames in all, and gives the time of the fastest stretch.
// The zone moves on with each call, so two calls compare well only once the scene no longer
// changes.
double PlayPhysics() {
    const auto playSecond = [] {
        for (int frame = 0; frame < 30; ++frame) RWS::StartUp::Frame();
    };
    return BestNanoseconds(200, playSecond);
}

}  // namespace

int main() {
    MemHandlerOpen();
    std::filesystem::create_directories(kFolder);
    host::Options options;
    options.nand = kFolder;
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("TestPhysics");

    const SoundFiles::Bytes wave = SoundFiles::Tone(440, 1);
    const std::vector<uint8_t> project = MakeProject(wave);
    MeasureLoading(project, wave);
    MeasureTick(project);

    PlayPhysics();  // until all has come to rest
    // Must be measured before the sound is taken down, since nothing here brings it back. The
    // second figure comes from the call within the printf, which runs after both the manager and
    // the system are gone.
    const double with = PlayPhysics();
    Audio::Manager::Destroy();
    Audio::FreeSystem();
    std::printf("TestPhysics with sound: %.3f times as long as without (at most 1.02)\n", with / PlayPhysics());
    RWS::StartUp::Close();
    host::stop();
}
