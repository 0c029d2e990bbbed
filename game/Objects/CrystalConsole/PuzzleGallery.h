// A cupboard of puzzles: a drawer for each, closed until all that its puzzle needs has been found.
//
// A drawer's button tells its puzzle by its text. The one under the pointer grows and says how much has been found.
#pragma once

#include <vector>

#include "game/UI/WiiUIScreen.h"
#include "platform/rw/math/RwTypes.h"

namespace Plova {
class UIElement;
}

class PuzzleGallery : public WiiUIScreen {
public:
    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    void PreActivate() override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

protected:
    PuzzleGallery(const char* windowName, const char* xamlName, EScreen screenId, int thumbs, const char* stream,
                  const char* countElement)
        : WiiUIScreen(windowName, xamlName, screenId, EScreen_Main, true),
          m_stream(stream),
          m_countElement(countElement),
          m_count(thumbs) {}

private:
    struct sThumbAnimateStates {
        int puzzle;
        Plova::UIElement *button, *dormant, *active;
        RwV2d mWidthHeight{0, 0};  // as it is laid out
        float mScale = 1;
    };

    virtual bool IsUnlocked(int puzzle) const = 0;
    virtual bool IsComplete(int puzzle) const = 0;
    virtual int GetCountFrame(int puzzle) const = 0;  // -1: all is found
    virtual void Open(int puzzle) = 0;
    void ShowCount(const sThumbAnimateStates* hovered);

    const char *m_stream, *m_countElement;
    int m_count;
    int m_lastOpened = -1;
    std::vector<sThumbAnimateStates> mThumbAnimateStates;  // while the window is there
};

// The number behind "[Game]UICrystal_ClickThumb" in the text of a button. -1 when there is no such button.
int GetPuzzleIDFromButton(const char* window, const char* button);
