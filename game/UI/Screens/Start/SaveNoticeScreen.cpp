/*
 * Puts the save manager's notice into the window before each showing, and accepts only the title
 * or the map as the way back.
 */
#include "game/UI/Screens/Start/SaveNoticeScreen.h"

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/System/Locale/Locale.h"

using LoadSave::CLoadSaveManager;

bool SaveNoticeScreen::HasNews() { return CLoadSaveManager::Exists() && CLoadSaveManager::GetInstance()->GetNotice(); }

void SaveNoticeScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    const char* news = CLoadSaveManager::Exists() ? CLoadSaveManager::GetInstance()->TakeNotice() : nullptr;
    // With nothing new the last text stays, at first the one for a failure.
    if (news) m_text = news;
    SetText("Text", Locale::FindString(m_text));
}

void SaveNoticeScreen::SetPopScreenID(EScreen cameFrom) {
    if (cameFrom == EScreen_Start || cameFrom == EScreen_Main) mPopScreenID = cameFrom;
}
