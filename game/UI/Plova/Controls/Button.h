// The one element that can be used. It draws nothing: its look is its child's, to which it hands on the focus.
#pragma once

#include <string>

#include "game/UI/Plova/Controls/Rectangle.h"
#include "game/UI/Plova/UIEvent.h"

namespace Plova {

class Button : public Rectangle {
public:
    void LoadProps(const XAMLElement& xml) override;
    void LinkupRefProps(const ObjectList& objects) override;
    bool AddChild(const XAMLElement& xml, UIObject& object) override;
    bool DelChild(UIObject& object) override;
    UIElement* FindChildByName(uint32_t hash) override;
    AnimatedProperty GetAnimatedProperty(EAnimatableProps property) override;
    Button* GetAsButton() override { return this; }
    UIElement* GetChild() const { return m_pChild; }
    const char* GetOnClickEventString() const { return m_onClickEventString.c_str(); }  // with its tag

    void Layout(Window* window) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;

    bool AcceptsFocus() const override;
    void AllowFocus(bool allow) { m_AllowFocus = allow; }
    void GetFocus(UIElement* previous, int pad) override;
    void LoseFocus(UIElement* next = nullptr) override;

    // What its remote does.
    UIElement* Navigate(ENavDir direction) override;  // the neighbour that the file names, when it is visible
    void Click(int pad) override;
    void Press();  // in every update while accept is held
    void Release();
    void Back();
    void StickMove(float x, float y, float seconds);
    void EndGrab();

    // Players reach only what they saw in the last picture, and where they saw it.
    bool IsReachable() const { return m_drawn && AcceptsFocus(); }
    bool CoversPixel(RwV2d pixel) const;
    RwV2d GetDrawnCentre() const;  // on the virtual screen
    void SetDrawn(bool drawn) { m_drawn = drawn; }

    float m_StickMoveSpeed = 256;  // units a second
    bool m_ForegroundIfGrabbed = false;
    bool m_StickMoveable = false;
    bool m_Grabbable = false;  // then it sends no click
    bool m_Grabbed = false;
    bool m_ClampOffScreen = false;  // the stick keeps a child that is bigger than the screen all over it

private:
    void KeepScreenCovered();

    ElementRef m_nav[NavDir_Count];
    UIElement* m_pChild = nullptr;
    std::string m_onClickEventString;
    std::string m_audioHover, m_audioClick;
    OwnedPtr<UIEvent> m_onClickEvent, m_onReleaseEvent, m_onBackEvent, m_onNavEvents[NavDir_Count];
    RwV2d m_GrabbedCursorPosition{0, 0};  // where the pointer would be without any offset
    PackedMatrix m_drawnMatrix;
    bool m_drawn = false;
    bool m_AllowFocus = true;
};

}  // namespace Plova
