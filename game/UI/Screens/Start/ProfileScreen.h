// The three profiles: the player goes on with one, begins one or deletes one.
//
// A slot that is damaged looks like an empty one. A request that the save manager refuses counts as one that failed.
#pragma once

#include "game/LoadSave/LoadSave.h"
#include "game/UI/WiiUIScreen.h"

class ProfileScreen : public WiiUIScreen {
public:
    ProfileScreen();
    ~ProfileScreen() override;

    // Says that no profile could be made, and offers to play without one. The text's key is a literal.
    void ShowMemoryPopup(const char* textId) { mMemoryPopUpStringID = textId; }

    void PreActivate() override;
    void OnActivate(int padId) override;
    void OnDeactivate(int) override { SetVisible(false); }
    bool CanPop() override { return !mbMemoryPopupActive && !mbLoading; }
    bool AnswerNo() override;
    void SetPopScreenID(EScreen cameFrom) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

private:
    void Initialise();
    void SelectProfile(unsigned slot);
    void AskToDelete(unsigned slot);
    void DeleteCurrentProfile();
    static void DeleteCurrentProfileFinished(LoadSave::Status status);
    void AnswerMemoryPopup(const char* event);
    void PlayMemoryPopup(const char* storyboard);

    static inline ProfileScreen* spPendingProfileScreen = nullptr;  // while a slot is being deleted

    bool mbLoading = false;
    bool m_asksToDelete = false;
    bool mbWaitingForRefresh = false;  // a slot has been deleted
    const char* mMemoryPopUpStringID = nullptr;
    bool mbMemoryPopupActive = false;
};
