#include "game/KeskTransition/MachineDebug.h"

#include "game/AI/AIDebug.h"
#include "game/KeskTransition/Nodes/CNode_AnimBlend.h"
#include "game/KeskTransition/Nodes/CNode_Animation.h"
#include "game/KeskTransition/Nodes/CNode_StateBase.h"
#include "game/KeskTransition/Nodes/CNode_Transition.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace StateTransition {

namespace {

constexpr float kPanelLeft = 50, kPanelTop = 50, kPanelWidth = 420, kPanelMargin = 6, kPanelLine = 16;

const char* TruthOf(const S_Data& variable) { return variable.GetBool() ? "True" : "False"; }

void HollowBox(float x, float y, float width, float height, DebugLib::Col colour) {
    const float right = x + width, bottom = y + height;
    DebugLib::Line2d(x, y, right, y, colour);
    DebugLib::Line2d(right, y, right, bottom, colour);
    DebugLib::Line2d(right, bottom, x, bottom, colour);
    DebugLib::Line2d(x, bottom, x, y, colour);
}

// Lines of text, which get their background when their number is known.
struct MachinePanel {
    template <class... Values>
    void Line(const char* format, Values... values) {
        DebugLib::PrintXY(kPanelLeft + kPanelMargin, kPanelTop + height, Colour(255), format, values...);
        height += kPanelLine;
    }
    void Close() const {
        DebugLib::PixelBox2d(kPanelLeft, kPanelTop, kPanelWidth, height + kPanelMargin, Colour(0));
        HollowBox(kPanelLeft, kPanelTop, kPanelWidth, height + kPanelMargin, Colour(255));
    }
    DebugLib::Col Colour(uint8_t grey) const { return {grey, grey, grey, static_cast<uint8_t>(255 * alpha)}; }

    float alpha;
    float height = kPanelMargin;
};

const char* LoopModeOf(const CNode_AnimationBase& clip) { return clip.IsLooping() ? "(Looping)" : "(Not Looping)"; }

void DescribeBlend(MachinePanel& panel, const CNode_AnimBlend& blend) {
    const auto inputs = blend.GetInputs();
    panel.Line("Anim Blend: %s", blend.GetName());
    if (inputs.empty()) return;
    panel.Line("%.2f to %.2f, %s = %.2f", inputs.front().value, inputs.back().value, blend.GetVariableName(),
               blend.GetVariableValue());
    for (const CNode_AnimBlend::Input& input : inputs) {
        if (input.clip) {
            panel.Line("%s %s synced: %.2f Indep: %.2f", input.clip->GetAnimName(blend.GetOwner()),
                       LoopModeOf(*input.clip), input.accumulatedTime, input.clip->GetAnimTime());
        } else {
            panel.Line("Anim Blend: %s", input.node->GetName());
        }
    }
}

}  // namespace

bool IsAIDebuggingEnabled(Characters::CCharacterBehaviour* character) {
    return kDeveloper && character && AI::Debug::GetDebugSwitch(AI::Debug::dbgDiagAnimStateLogging) &&
           character->GetAIController() && AI::Debug::GetSelectedController() == character->GetAIController();
}

bool IsKeskDebugShown(const Characters::CCharacterBehaviour* character) {
    return kDeveloper && character && character->GetDebugging().mDisplayMyKeskDebug;
}

bool IsKeskLogged(Characters::CCharacterBehaviour* character) {
    return IsKeskDebugShown(character) || IsAIDebuggingEnabled(character);
}

void CStateMachine::LogTransition(const CNode_Transition& transition) const {
    using DesignerDebug::Blue, DesignerDebug::Output;
    Output(Blue, "Transition passed: %s\n{", transition.GetName());
    for (const RwSTAnim_Expression& expression : transition.GetExpressions()) {
        const S_Data* variable = FindDataByNameHash(expression.ExpNameHash, expression.ExpName);
        const E_DataType type = variable ? variable->data_type : E_NoData;
        if (type == E_Boolean) Output(Blue, "\tExpression %s: %s", variable->name, TruthOf(*variable));
        if (type == E_Integer) Output(Blue, "\tExpression %s: %d", variable->name, variable->GetInt());
        if (type == E_Float) Output(Blue, "\tExpression %s: %0.02f", variable->name, variable->GetFloat());
    }
    Output(Blue, "}");
}

void CStateMachine::PrintDebugVariables(const char* name) const {
    constexpr DebugLib::Col kColour = {0, 128, 255, 255};
    for (const S_Data& variable : std::span(mDataList, m_numVariables)) {
        if (!UTILS::StringsEqualCI(variable.name, name)) continue;
        if (variable.data_type == E_Boolean) DebugLib::Print(kColour, "%s = %s", name, TruthOf(variable));
        if (variable.data_type == E_Integer) DebugLib::Print(kColour, "%s = %d", name, variable.GetInt());
        if (variable.data_type == E_Float) DebugLib::Print(kColour, "%s = %.02f", name, variable.GetFloat());
    }
}

void CStateMachine::DrawStateMachine(float alpha) const {
    const CNode_StateBase* state = GetCurrentState(0);
    if (!state) return;
    MachinePanel panel{alpha};
    panel.Line("%s %.2f", state->GetName(), GetStateTime());
    if (const auto* clip = dynamic_cast<const CNode_AnimationBase*>(state->GetAnimationIn())) {
        panel.Line("Animation: %s %s %.2f", clip->GetAnimName(mOwner), LoopModeOf(*clip), clip->GetAnimTime());
    } else if (const auto* blend = dynamic_cast<const CNode_AnimBlend*>(state->GetAnimationIn())) {
        DescribeBlend(panel, *blend);
    }
    panel.Close();
}

}  // namespace StateTransition
