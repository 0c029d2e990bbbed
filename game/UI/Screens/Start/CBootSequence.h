// What is seen between the program's start and the title: the straps, a picture for the language, three logos.
//
// It walks the table in its source file, and no row waits for what is missing from the disc. There is one at most, and
// it deletes itself when it has asked for the title.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/PadPresses.h"

struct RwTexture;
namespace RWS::AssetTracker {
class CAssetList;
}

namespace BootSequence {

enum eUID {
    eUID_Start,
    eUID_Invalid,
    eUID_StrapScreen,
    eUID_Lang,
    eUID_MesquoBoot,
    eUID_BravelBoot,
    eUID_OrlendVelstromBoot,
    eUID_ExitToTitleScreen,
};

enum eMode {
    eMode_Strap,
    eMode_Lang,
    eMode_MemcardCheck,
    eMode_Display,
    eMode_FMV,
    eMode_PlovaStoryboard,
    eMode_ExitToTitle,
    eMode_End,
};

struct sEntry {
    eUID mId;
    eMode mMode;
    const char* mName;  // of a logo's file and window
    bool bSkippable;    // developers can skip all logos
};

struct sLangEntry {
    Locale::eLocaleID mLocale;
    const char* mTexName;
    RwTexture* mTexture = nullptr;
};

void Start();
void Stop();  // for the program's end

class CBootSequence : public RWS::Entity<CBootSequence, RWS::CEventHandler> {
public:
    CBootSequence();
    ~CBootSequence() override;

    static const sLangEntry* GetNunchuckScreenInfo(Locale::eLocaleID locale);  // null for a language without a row

private:
    void Update(const RWS::MainLoop::sUpdateData& frame);
    void Render();
    void Next() { mbNext = true; }

    void StartCurrentScreen();
    void StartLogo(const sEntry& logo);
    bool IsCurrentScreenDone(bool accepted, float seconds);
    void StopCurrentScreen();

    friend Entity;
    static const RWS::AttributeTable<CBootSequence> kAttributes;

    RWS::AssetTracker::CAssetList* mPlovaAssets = nullptr;
    int mScreen = 0;  // a row of the table
    bool mbNext = false;
    float m_langSeconds = 0;
    UI::PadPresses m_presses;
};

}  // namespace BootSequence
