// Developers' entries for profiles and saved state, in the debug menu's groups "Profile", "LoadSave" and "System".
#pragma once

namespace LoadSave {

class CLoadSaveManager;

void AddDebugEntries();
// Carries out what was chosen. The menu holds the game, so this belongs to the paused ticks.
void RunDebugEntries(CLoadSaveManager& saves);

}  // namespace LoadSave
