#include "game/System/DebugMenu/CDebugMenuDisplay.h"

#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/bravelcommon.h"

static CDebugMenuDisplay* s_instance = nullptr;

// Models in the render passes' lists, and those that found no room there; particles.
static void DrawPassStatistics() {
    RWS::DebugMenu::OverlayText("AtomicsMAX: %d + %d", RwBravelAtomics_UsedMax, RwBravelAtomics_OverflowMax);
    RWS::DebugMenu::OverlayText("AtomicsNOW: %d + %d", RwBravelAtomics_UsedCurrent, RwBravelAtomics_OverflowCurrent);
    RWS::DebugMenu::OverlayText("%s", ParticleX_GetStatString());
}

void CDebugMenuDisplay::Create() { s_instance = new CDebugMenuDisplay; }

void CDebugMenuDisplay::Release() {
    delete s_instance;
    s_instance = nullptr;
}

CDebugMenuDisplay::CDebugMenuDisplay() {
    RWS::DebugMenu::Open();
    RWS::DebugMenu::CEntry* system = RWS::DebugMenu::Add("System");
    RWS::DebugMenu::Add("Several Ticks", RWS::MainLoop::Logic::g_multiTick, system);
    RWS::DebugMenu::Add("Texts", &m_textsItem, system);
    RWS::DebugMenu::AddOverlay(DrawPassStatistics, RWS::DebugMenu::g_showStatistics);
    if constexpr (kDebug) DesignerDebug::Init();
    RWS::DebugMenu::SetPauseHook([](bool paused) {
        if (paused) {
            Pause::gPauseManager.SetPaused(Pause::ePC_DebugMenu);
        } else {
            Pause::gPauseManager.SetUnPaused(Pause::ePC_DebugMenu);
        }
    });
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, 0);  // after everybody else
}

CDebugMenuDisplay::~CDebugMenuDisplay() {
    RWS::DebugMenu::Close();
    RWS::DebugMenu::SetPauseHook(nullptr);
}

void CDebugMenuDisplay::HandleEvents(RWS::CMsg& msg) {
    const auto* frame = static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData);
    RWS::DebugMenu::CDebugMenuManager::GetInst().Render(frame->Camera);
}
