#include "game/AI/Debug/CAiDebug.h"

#include <algorithm>
#include <iterator>

#include "game/AI/Debug/Screen.h"
#include "game/AI/Debug/TextBox.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"

namespace AI {

// One place up or down a list, round its ends.
static size_t StepWithCross(size_t index, size_t count) {
    return (index + count + DebugLib::ButtonPressed(DebugLib::btDn) - DebugLib::ButtonPressed(DebugLib::btUp)) % count;
}

const RWS::AttributeTable<CAiDebug> CAiDebug::kAttributes = {
    {"MsgCharacterIsDead", &CAiDebug::OnCharacterIsDead, "CCharacterBehaviour*"},
};

void CAiDebug::OnCharacterIsDead(RWS::CMsg& msg) {
    for (const CAIController* known : {m_pSelectedController, m_pHighlightedController}) {
        if (known && known->GetOwner() == msg.pData) RegisterDeath(known);
    }
}

void CAiDebug::RegisterDeath(const CAIController* controller) {
    if (m_pSelectedController == controller) m_pSelectedController = nullptr;
    if (m_pHighlightedController == controller) m_pHighlightedController = nullptr;
}

void CAiDebug::ForgetNavigation() {
    m_matrixArrays.clear();
    m_aStarEntries.clear();
    m_aStarBeg = m_aStarEnd = m_markedLocation = {};
}

void CAiDebug::EnableControllerHighlighting(bool enable) {
    m_highlightControllers = enable;
    if (!enable) m_pHighlightedController = nullptr;
}

void CAiDebug::Update(float seconds) {
    m_padOverrideTime = std::max(m_padOverrideTime - seconds, 0.0f);
    for (Debug::ColourPulse* pulse :
         {&m_selectedColour, &m_highlightColour, &m_colPulseHazard, &m_colPulseRed, &m_colPulseYellow}) {
        pulse->Update(seconds);
    }
    if (m_debugSwitches[Debug::dbgShowNavDiagnostic]) UpdateNavMeshDiagnostic();
    if (m_highlightControllers) UpdateControllerHighlighting();
    UpdateSelectDiagnosticUnit(seconds);
}

void CAiDebug::UpdateControllerHighlighting() {
    struct Candidate {
        CAIController* controller;
        ScreenBounds bounds;
    };
    std::vector<Candidate> candidates;
    RwV2d pointer;
    if (GetPointerOnScreen(pointer)) {
        for (CAIController* controller : Manager::Instance()->GetAIControllers()) {
            ScreenBounds bounds;
            if (GetScreenBounds(*controller, bounds) && bounds.Holds(pointer))
                candidates.push_back({controller, bounds});
        }
    }
    if (candidates.empty()) {
        m_pHighlightedController = nullptr;
        return;
    }
    std::ranges::stable_sort(candidates, {}, [](const Candidate& candidate) { return candidate.bounds.depth; });
    const auto kept = std::ranges::find(candidates, m_pHighlightedController, &Candidate::controller);
    const size_t index = kept == candidates.end() ? 0 : kept - candidates.begin();
    const auto& [controller, bounds] = candidates[StepWithCross(index, candidates.size())];
    m_pHighlightedController = controller;
    FillOnScreen(bounds.min, bounds.max, m_highlightColour);
    DebugLib::Sphere(controller->GetPos(), kMarkerRadius, m_highlightColour);
}

void CAiDebug::UpdateSelectDiagnosticUnit(float seconds) {
    constexpr float kPadOverrideSeconds = 0.25f;  // the press that selects is no jump
    bool& isSelecting = m_debugSwitches[Debug::dbgSelectDiagnosticUnit];
    if (isSelecting) {
        m_padOverrideTime = kPadOverrideSeconds;
        if (m_pHighlightedController && IsPointerClicked()) {
            m_pSelectedController = m_pHighlightedController;
            isSelecting = false;
            m_debugSwitches[Debug::dbgShowDiagnosticUnit] = true;
        }
    } else if (m_pSelectedController && m_debugSwitches[Debug::dbgShowDiagnosticUnit]) {
        UpdateUnitMenu(seconds);
    }
    // Also when the selection is given up in the developers' menu.
    if (OverridingPadButtons()) EnableControllerHighlighting(isSelecting);
    if (RWS::DebugMenu::IsActive()) m_menuDisplayDuration = 0;
}

// The first press only brings it up.
void CAiDebug::UpdateUnitMenu(float seconds) {
    using DebugLib::ButtonPressed;
    constexpr float kMenuSeconds = 1;
    const bool flips = ButtonPressed(DebugLib::btLt) || ButtonPressed(DebugLib::btRt);
    if (flips || ButtonPressed(DebugLib::btUp) || ButtonPressed(DebugLib::btDn)) {
        if (m_menuDisplayDuration > 0) {
            m_menuSelectionIndex = StepWithCross(m_menuSelectionIndex, std::size(sc_debugMenuStrings));
            m_debugSwitches[Debug::dbgDiagShowInfo + m_menuSelectionIndex] ^= flips;
        }
        m_menuDisplayDuration = kMenuSeconds;
    }
    m_menuDisplayDuration = std::max(m_menuDisplayDuration - seconds, 0.0f);
}

void CAiDebug::Render() {
    RenderWorldStuff();
    if (!m_pSelectedController || !m_debugSwitches[Debug::dbgShowDiagnosticUnit]) return;
    RenderStateStuff(RWS::MainLoop::GetUpdateData()->FrameTick);
    RenderDiagnosticUnit();
}

void CAiDebug::RenderDiagnosticUnit() const {
    constexpr float kBorder = 15, kFadeSeconds = 0.5f;
    constexpr RwV2d kCorner{100, 100};
    constexpr Col kBackground{0, 0, 0, 192}, kOn{128, 255, 128, 255}, kOff{128, 128, 128, 255};
    constexpr uint8_t kUnselectedAlpha = 128;
    DebugLib::Sphere(m_pSelectedController->GetPos(), kMarkerRadius, m_selectedColour);
    if (!(m_menuDisplayDuration > 0)) return;

    TextBox menu(kBorder, kBackground);
    for (unsigned line = 0; line < std::size(sc_debugMenuStrings); ++line) {
        Col colour = m_debugSwitches[Debug::dbgDiagShowInfo + line] ? kOn : kOff;
        if (line != m_menuSelectionIndex) colour.alpha = kUnselectedAlpha;
        menu.Add(sc_debugMenuStrings[line], colour, kTextSize);
    }
    menu.Render(kCorner, std::min(m_menuDisplayDuration / kFadeSeconds, 1.0f));
}

}  // namespace AI
