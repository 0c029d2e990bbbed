// One or two players choose their heroes for a trial. Two never have the same one.
//
// The first accept press picks, another one that picks nobody new confirms. Once all who play have confirmed, the trial
// begins. The second player joins with his own accept button.
#pragma once

#include "game/UI/PadPresses.h"
#include "game/UI/Screens/Creatures/CUI3DObj.h"
#include "game/UI/WiiUIScreen.h"

enum ECharacters {
    EC_TOE,
    EC_TOA,
    EC_TOS,
    EC_TOF,
    EC_PYROVAR,
    EC_NumCharacters,
    EC_Invalid,  // no choice
    EC_NumCharacterButtons = 9,
};

class ArcadeCharacterScreen : public WiiUIScreen {
public:
    ArcadeCharacterScreen();

    void HandleEvents(RWS::CMsg& msg) override;
    void PreActivate() override;
    void UnloadXamlWindow() override;
    const char* GetEnterAnim() override;
    const char* GetExitAnim() override;
    bool CanPop() override { return !mGoneToLevel; }
    void OnPop() override;
    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

private:
    static constexpr int kNumPlayers = 2;
    enum eSelection { eChoosing, ePicked, eAcknowledged, eConfirmed };

    struct sThumbAnimateStates {
        float mScale = 1;
        RwV2d mWidthHeight{};
    };

    void Initialise();
    void SetAllButtonsOpaque();
    void SetButtonOpacity(int button, float opacity);
    void ShowSelections();
    void ReplaceElementTexture(const char* element, RwTexture* texture);
    void UpdateMouseOverButton(int button);
    void Accept(int player);
    void StartTrial();
    void OnPad2Connect();
    void OnPad2Disconnect();

    sThumbAnimateStates mThumbAnimateStates[EC_NumCharacterButtons];
    ECharacters mSelectedCharacter[kNumPlayers] = {EC_Invalid, EC_Invalid};
    eSelection mCharSelectionState[kNumPlayers] = {};
    CUI3DObj m3DCharacters[EC_NumCharacters];
    bool mbPad2Connected = false, mbPad2Active = false;  // his remote is there; he has joined
    UI::PadPresses m_presses[kNumPlayers];
    bool m_accepted[kNumPlayers] = {};  // pressed in the tick before
    bool mPopping = false, mGoneToLevel = false;
};
