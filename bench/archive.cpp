// What it costs to stream 20 MB of resources from a packed archive: at most 1.2 times inflating the same bytes.
#include <zlib.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <random>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "platform/host/host.h"
#include "tools/assets/ArchiveWriter.h"
#include "tools/assets/StreamWriter.h"

namespace {

// 20 times 1,048,576 bytes make 20,971,520 bytes of payload.
constexpr size_t kResources = 20, kResourceSize = 1 << 20;

// Packs about as well as models and textures do.
std::vector<uint8_t> MakeLevel() {
    // The seed is fixed, so each start of the program packs the same bytes and the results can be
    // compared.
    std::mt19937 random(1);
    assets::StreamWriter level;
    for (size_t i = 0; i < kResources; ++i) {
        std::vector<uint8_t> data(kResourceSize);
        // Each turn writes 4 to 11 new bytes and then 4 to 27 copied ones. Both inner loops stop
        // at the end of the data, so the last turn may be cut short.
        for (size_t at = 0; at < data.size();) {
            // A few new bytes, then a run that was there before.
            for (size_t end = std::min(data.size(), at + 4 + random() % 8); at < end; ++at) {
                data[at] = static_cast<uint8_t>(random());
            }
            // The loop above has written at least 4 bytes by now, so the modulo is never by zero
            // and the source always lies within what is written. At 10, for example, the distance
            // is 1 to 10. Going byte by byte matters: with a distance of 2 and a run of 6, the
            // last two bytes are repeated three times.
            const size_t distance = 1 + random() % std::min<size_t>(at, 30000);
            for (size_t end = std::min(data.size(), at + 4 + random() % 24); at < end; ++at)
                data[at] = data[at - distance];
        }
        const std::string name = "Resource" + std::to_string(i);
        level.Embed(assets::NameGUID(name), name, "RAW", data);
    }
    return level.Write();
}

}  // namespace

int main() {
    MemHandlerOpen();
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "bench_archive";
    std::filesystem::create_directories(folder);
    const std::vector<uint8_t> level = MakeLevel();
    assets::ArchiveWriter archive;
    archive.Add("Level", level);
    const std::vector<uint8_t> bytes = archive.Write();
    // The stream is a temporary, so the file is flushed and closed at the end of this statement,
    // before the archive is added by its name below.
    std::ofstream(folder / "sh.arc", std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), bytes.size());

    host::Options options;
    options.disc = folder;
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::FileSystem::AddArchive("sh.arc");

    std::vector<uint8_t> out(level.size());
    // The packed bytes come from memory here, so this side reads no file. uncompress takes the
    // room in the output through size and writes the resulting length back into it, which is why
    // size is set anew in each run.
    const double inflating = BestNanoseconds(10, [&] {
        uLongf size = out.size();
        uncompress(out.data(), &size, bytes.data() + 2048, bytes.size() - 2048);
    });
    // Deleting the result and purging the resources are inside the timed part, so the figure holds
    // the whole round of loading and letting go.
    const double streaming = BestNanoseconds(10, [] {
        delete RWS::FileSystem::StreamFile("Level");
        RWS::CResourceManager::Purge();
    });
    std::printf("%zu bytes packed in %zu: inflating %.1f ms, streaming %.1f ms: ratio %.2f (at most 1.2)\n",
                level.size(), bytes.size(), inflating / 1e6, streaming / 1e6, streaming / inflating);
    RWS::FileSystem::Close();
    host::stop();
    std::filesystem::remove_all(folder);
}
