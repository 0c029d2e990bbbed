// A new profile gets its name: from a row of five letters that slides along the alphabet, or from the keyboard.
//
// The name is written straight into the screen manager's name of the slot, where the save manager takes it.
#pragma once

#include <string_view>

#include "game/UI/WiiUIScreen.h"

class ProfileEditScreen : public WiiUIScreen {
public:
    ProfileEditScreen();

    void PreActivate() override;
    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

private:
    // Bit 0: capitals. Bit 1: symbols.
    enum eProfileChars {
        eProfileChars_Lowercase,
        eProfileChars_Uppercase,
        eProfileChars_LowerSymbols,
        eProfileChars_UpperSymbols,
    };

    static std::u16string_view GetCharsList(eProfileChars type);
    static char16_t* GetName();
    void SetProfileCharsList(int type);
    int& LetterOffset() { return m_LetterOffset[mCharsType >= eProfileChars_LowerSymbols]; }
    char16_t GetLetter(int index);
    void ScrollLetters(int step);

    static bool CanBeTyped(char16_t character);
    void Type(char16_t character);
    void AddProfileLetter(char16_t letter);
    void DeleteProfileLetter();
    void ShowName();
    static bool NonSpaceInName();
    void CreateProfile();

    eProfileChars mCharsType = eProfileChars_Lowercase;
    int m_LetterOffset[2] = {};  // of the letters, and of the symbols
};
