// What the two screens of options share: rows of bars between two arrows, and the way back.
//
// A click on an arrow moves its row by one bar; kept down, it goes on slowly. Values go into the options at once, and
// are saved when the screen is left.
#pragma once

#include <span>
#include <vector>

#include "game/UI/Screens/Start/VolumeChange.h"
#include "game/UI/WiiUIScreen.h"

class OptionScreen : public WiiUIScreen {
public:
    struct Row {
        const char* bars;       // what their names begin with
        const char* arrows[2];  // less and more; their texts are their names
        float (*get)();
        void (*set)(float value, bool save);
    };

    void PreActivate() override;
    void OnActivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;
    void PostExit() override;
    void SetPopScreenID(EScreen cameFrom) override;

protected:
    OptionScreen(const char* windowName, const char* xamlName, EScreen screenId, std::span<const Row> rows);

private:
    static constexpr int kNoArrow = -1;

    void Move(float amount);  // the row of the held arrow, its way
    void ShowBars();

    std::span<const Row> m_rows;
    std::vector<VolumeChange> m_volCtrl;
    int button_in_focus = kNoArrow;  // the arrow that was clicked and is still held, counted through all rows
    int mActivatingPad = 0;
};
