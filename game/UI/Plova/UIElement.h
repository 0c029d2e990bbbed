// Whatever has a place in a window. Its parent lays it out in every picture; places are units of the virtual screen.
#pragma once

#include <cstdint>
#include <string>

#include "game/UI/Plova/Animation/AnimatedProperty.h"
#include "game/UI/Plova/PackedMatrix.h"
#include "game/UI/Plova/UIObject.h"

namespace Plova {

class Button;
class Image;
class ImageSequence;
class TextBlock;
class Transform;

enum EAlign { EStretch, ETop, EBottom, ELeft, ERight, ECenter };
enum ENavDir { NavDir_Left, NavDir_Right, NavDir_Up, NavDir_Down, NavDir_Count };

// Draws in an element's place. It must outlive the element, or be taken away before.
class IUICustomRenderer {
public:
    // True: the element draws itself as well.
    virtual bool RenderCallBack(UIElement* element, float opacity, PackedMatrix matrix, Window* window) = 0;

protected:
    ~IUICustomRenderer() = default;
};

class UIElement : public UIObject {
public:
    static constexpr float kNotGiven = -1;  // a width or height

    void LoadProps(const XAMLElement& xml) override;
    bool AddComponent(const XAMLElement& xml, UIObject& object) override;
    UIElement* GetUIElement() override { return this; }
    int GetType() const override { return 1; }

    virtual void Layout(Window*) {}
    virtual void Draw(float /*opacity*/, PackedMatrix, Window*) {}

    virtual void GetFocus(UIElement* /*previous*/, int /*pad*/) {}
    virtual void LoseFocus(UIElement* /*next*/ = nullptr) {}
    virtual void Click(int /*pad*/) {}
    virtual void UnClick() {}
    virtual UIElement* CheckForCursorPick(RwV2d /*pixel*/) { return nullptr; }
    virtual bool AcceptsFocus() const { return false; }
    virtual const char16_t* GetDescription() const { return nullptr; }
    virtual UIElement* Navigate(ENavDir) { return nullptr; }

    virtual TextBlock* GetAsTextBlock() { return nullptr; }
    virtual Button* GetAsButton() { return nullptr; }
    virtual ImageSequence* GetAsImageSequence() { return nullptr; }
    virtual Image* GetAsImage() { return nullptr; }
    virtual UIElement* FindChildByName(uint32_t hash) { return Name == hash ? this : nullptr; }

    // What storyboards write into; null where this kind of element has none.
    virtual AnimatedProperty GetAnimatedProperty(EAnimatableProps property);
    virtual RwRGBA* GetFillColour() { return nullptr; }
    virtual RwRGBA* GetTintColour() { return nullptr; }
    virtual RwV2d* GetMinUV() { return nullptr; }
    virtual RwV2d* GetMaxUV() { return nullptr; }
    virtual int* GetDisplayFrame() { return nullptr; }
    RwV2d* GetRenderTransformOrigin() { return &RenderTransformOrigin; }
    Transform* GetRenderTransform() const { return RenderTransform; }
    void CheckAndApplyRenderTransform(PackedMatrix& matrix) const;

    void Show() { Visibility = EVisibility_Visible; }
    void Hide() { Visibility = EVisibility_Hidden; }
    bool IsVisible() const { return Visibility == EVisibility_Visible; }
    float GetOpacity() const { return m_opacity; }
    void SetOpacity(float opacity) { m_opacity = opacity; }
    void SetCustomRender(IUICustomRenderer* renderer) { CustomRender = renderer; }

    void SetBounds(RwV2d topLeft, RwV2d bottomRight) {
        TopLeft = topLeft;
        BottomRight = bottomRight;
    }
    RwV2d GetTopLeft() const { return TopLeft; }
    RwV2d GetBottomRight() const { return BottomRight; }
    bool IsPointInRect(RwV2d point) const;  // its edges are inside

    float Height = kNotGiven, Width = kNotGiven;
    EAlign HorizontalAlignment = EStretch, VerticalAlignment = EStretch;
    MarginData Margin;
    uint32_t Name = 0;  // a hash
    bool MouseOverRect = false;
    RwV2d PositionOffset{0, 0};  // how far it was dragged
    int ZIndex = 0;
    std::string NameString;  // for developers
    Transform* RenderTransform = nullptr;
    RwV2d RenderTransformOrigin{0.5f, 0.5f};
    RwV2d TopLeft{0, 0}, BottomRight{0, 0};
    EVisibility Visibility = EVisibility_Visible;
    IUICustomRenderer* CustomRender = nullptr;
    float m_opacity = 1;

protected:
    // How every control begins to draw. False when it is hidden or its custom renderer has done all; else opacity and
    // matrix are its own afterwards.
    bool BeginDraw(float& opacity, PackedMatrix& matrix, Window* window);
};

}  // namespace Plova
