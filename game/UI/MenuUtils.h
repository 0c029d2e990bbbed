// What screens, summaries and the boot sequence all do. Sounds are silent without the sound's manager.
#pragma once

#include <string>

#include "game/UI/EScreen.h"

namespace Audio {
class EventSource;
}
namespace RWS::AssetTracker {
class CAssetList;
}

namespace UI {

Audio::EventSource* PlayMenuSound(const char* name);  // null is none; it ends when a screen's window goes
void QueueMenuMusic(const char* file);
void SetMixer(const char* name);

const char* GetLanguageCode();  // in the names of painted words: "FRA", "ITA", "GER", "SPA", or else "ENG"
const char* GetOptionsButton(EScreen options);  // that opens this screen, in both menus; null for others
// The number at the end of a button's text, "Slot2" for the prefix "Slot". -1 for other texts and from `count` on.
int GetEventNumber(const char* event, const char* prefix, int count);

// What is shown while a level loads: its own picture, "LoadingEnForest2", if the disc has one, or else its domain's.
// "" without either.
std::string GetLoadingScreenName(const char* level, int domain);

// Frees what a screen has streamed, and whatever else nobody uses any more. Nothing without a list.
void DumpAssets(RWS::AssetTracker::CAssetList*& assets);

}  // namespace UI
