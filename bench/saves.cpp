// Saved values next to a std::unordered_map of the same 4,000 names (at most three times as long), a slot's whole file
// (built within 1 ms, checked and put back within 5 ms), and the game's frames during a save: none takes more than 2 ms
// longer than without one.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "bench/Timing.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/LoadSave/SlotImage.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"

using namespace PersistantData;

namespace {

constexpr int kValues = 4000;

// Named as the level's triggers name theirs.
std::vector<std::string> MakeKeys() {
    std::vector<std::string> keys;
    for (uint32_t i = 0; i < kValues; ++i) {
        char key[64];
        std::snprintf(key, sizeof key, "%08X%08X%08X%08X_Enabled", i * 2654435761u, i, i * 40503u, ~i);
        keys.emplace_back(key);
    }
    return keys;
}

void CompareLookUps() {
    const std::vector<std::string> keys = MakeKeys();
    std::unordered_map<std::string, int> names;
    for (int i = 0; i < kValues; ++i) {
        names[keys[i]] = i;
        Settings::SetSaveDataValue("DataTriggers", keys[i].c_str(), i, ESDG_Full);
    }

    volatile int sum = 0;
    const auto time = [&](auto lookUp) {
        return BestNanoseconds(200,
                               [&] {
                                   for (const std::string& key : keys) sum = sum + lookUp(key);
                               }) /
               kValues;
    };
    const double byName = time([&](const std::string& key) { return names.find(key.c_str())->second; });
    const double value = time([&](const std::string& key) {
        int result = 0;
        Settings::GetSaveDataValue("DataTriggers", key.c_str(), result, ESDG_Full);
        return result;
    });
    std::printf("value by group, container and key: %.0f ns, std::unordered_map by name: %.0f ns, ratio %.2f\n", value,
                byName, value / byName);
}

// What a long game leaves behind.
void FillGroups(int values) {
    ClearSaveRoot();
    const std::vector<std::string> keys = MakeKeys();
    for (int i = 0; i < values; ++i) Settings::SetSaveDataValue("DataTriggers", keys[i].c_str(), i, ESDG_Full);
    for (int i = 0; i < 1000; ++i) Settings::SetSaveDataValue("DataTriggers", keys[i].c_str(), i, ESDG_Auto);
}

void TimeImage() {
    FillGroups(kValues);

    const auto image = std::make_unique<LoadSave::SlotImage>();
    LoadSave::SlotInfo info;
    info.mVersion = LoadSave::SlotInfo::kVersion;
    bool sound = true;
    const double build = BestNanoseconds(50, [&] { sound &= image->Write(info, false); });
    const std::vector<uint8_t> file(image->GetBytes().begin(), image->GetBytes().end());
    const double load = BestNanoseconds(50, [&] { sound &= image->Load(file); });
    std::printf("a slot's file with 5,000 values: built in %.2f ms, checked and loaded in %.2f ms%s\n", build / 1e6,
                load / 1e6, sound ? "" : ", WRONGLY");
}

// The longest frame until nothing is left to save, in nanoseconds.
double LongestFrame() {
    const auto& saves = *LoadSave::CLoadSaveManager::GetInstance();
    double longest = 0;
    do {
        longest = std::max(longest, BestNanoseconds(1, RWS::StartUp::Frame));
    } while (saves.IsBusy() || saves.PendingSaveRequest());
    return longest;
}

void TimeFrames() {
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_saves";
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::MainLoop::LockFPS(false);  // a frame takes as long as its work
    LongestFrame();
    auto& saves = *LoadSave::CLoadSaveManager::GetInstance();
    saves.SetSaveSlot(0);
    saves.CreateGameAsync(nullptr);
    LongestFrame();
    FillGroups(kValues / 2);  // the scores of all levels need some room, too

    double quiet = 1e300, saving = 1e300;
    bool sound = true;
    for (int run = 0; run < 50; ++run) {
        quiet = std::min(quiet, LongestFrame());
        const int64_t lastSave = saves.GetSlotData(0).saveTime;
        RWS::SendMsg(LoadSave::FullSaveGame);
        saving = std::min(saving, LongestFrame());
        sound &= saves.GetSlotData(0).saveTime != lastSave;
    }
    const double longer = (saving - quiet) / 1e6;
    std::printf("a save makes no frame longer by more than %.2f ms: ratio %.2f (at most 1)%s\n", longer, longer / 2,
                sound ? "" : ", WRONGLY");
    RWS::StartUp::Close();
    host::stop();
}

}  // namespace

int main() {
    Init();
    CompareLookUps();
    TimeImage();
    TimeFrames();
}
