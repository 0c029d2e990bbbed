#include "game/UI/MenuUtils.h"

#include <cstdlib>
#include <cstring>
#include <string_view>
#include <utility>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIGlobalStrings.h"

namespace UI {

Audio::EventSource* PlayMenuSound(const char* name) {
    if (!name) return nullptr;
    return Plova::UIManager::GetInstance()->PlaySound(name, nullptr, Audio::Channel::Free, false, true);
}

void QueueMenuMusic(const char* file) {
    Audio::Manager::Instance()->QueueMusic(file, UIGlobalStrings::musicFadeOutTime);
}

void SetMixer(const char* name) {
    Audio::Manager& audio = *Audio::Manager::Instance();
    audio.SetMixerSettings(audio.GetMixerSettings(name), false, true);
}

const char* GetLanguageCode() {
    constexpr const char* kCodes[] = {"ENG", "FRA", "ITA", "GER", "SPA"};
    const Locale::eLocaleID locale = Locale::GetLocale();
    return kCodes[locale <= Locale::eLocaleID_Spanish ? locale : Locale::eLocaleID_English];
}

const char* GetOptionsButton(EScreen options) {
    if (options == EScreen_AudioOptions) return "AudioOptions";
    return options == EScreen_DisplayOptions ? "DisplayOptions" : nullptr;
}

int GetEventNumber(const char* event, const char* prefix, int count) {
    if (!std::string_view(event).starts_with(prefix)) return -1;
    const long number = std::strtol(event + std::strlen(prefix), nullptr, 10);
    return number >= 0 && number < count ? static_cast<int>(number) : -1;
}

std::string GetLoadingScreenName(const char* level, int domain) {
    const std::string own = std::string("Loading") + level;
    if (RWS::FileSystem::Exists((own + "_16x9.img").c_str())) return own;
    return domain >= 0 ? UIGlobalStrings::domainLoadingScreenName[domain] : "";
}

void DumpAssets(RWS::AssetTracker::CAssetList*& assets) {
    if (!assets) return;
    delete std::exchange(assets, nullptr);
    RWS::AssetTracker::Purge();
    RWS::CClassFactory::Purge();
    RWS::CResourceManager::Purge();
}

}  // namespace UI
