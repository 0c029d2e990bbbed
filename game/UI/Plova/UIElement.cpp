/*
 * Holds what elements have in common: reading their attributes, handing their fields to
 * animations, and starting to draw. Animations write straight through the pointers from
 * GetAnimatedProperty, and the next BeginDraw picks the values up. Bounds must be laid out before
 * drawing, because the pivot of the render transform is derived from them.
 */
#include "game/UI/Plova/UIElement.h"

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/Transform.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void UIElement::LoadProps(const XAMLElement& xml) {
    SerialiseFloat(xml, "Height", Height);
    SerialiseFloat(xml, "Width", Width);
    SerialiseAlignment(xml, "HorizontalAlignment", HorizontalAlignment);
    SerialiseAlignment(xml, "VerticalAlignment", VerticalAlignment);
    SerialiseMarginData(xml, "Margin", Margin);
    SerialiseNameHash(xml, "x:Name", Name);
    SerialiseFloat(xml, "Opacity", m_opacity);
    SerialiseVisibility(xml, "Visibility", Visibility);
    SerialiseVector2d(xml, "RenderTransformOrigin", RenderTransformOrigin);
    SerialiseInt(xml, "Panel.ZIndex", ZIndex);
    if constexpr (kDeveloper) SerialiseString(xml, "x:Name", NameString);
}

bool UIElement::AddComponent(const XAMLElement& xml, UIObject& object) {
    if (Chomp(xml.GetName(), '.') != "RenderTransform") return false;
    // The cast is unchecked, so the object under this name must really be a Transform. The element
    // keeps a plain pointer to it.
    RenderTransform = static_cast<Transform*>(&object);
    return true;
}

AnimatedProperty UIElement::GetAnimatedProperty(EAnimatableProps property) {
    // Without a render transform the five properties that live in it have no target, and null is
    // returned for them.
    TransformData* transform = RenderTransform ? &RenderTransform->m_pData : nullptr;
    // clang-format off
    switch (property) {
        case EAnimProp_Opacity: return &m_opacity;
        case EAnimProp_Color: return GetFillColour();
        case EAnimProp_Tint: return GetTintColour();
        case EAnimProp_MinUV: return GetMinUV();
        case EAnimProp_MaxUV: return GetMaxUV();
        case EAnimProp_Margin: return &Margin;
        case EAnimProp_Visibility: return &Visibility;
        case EAnimProp_Width: return &Width;
        case EAnimProp_Height: return &Height;
        case EAnimProp_RenderTransOrigin: return GetRenderTransformOrigin();
        case EAnimProp_DisplayFrame: return GetDisplayFrame();
        case EAnimProp_ZIndex: return &ZIndex;
        case EAnimProp_ScaleX: return transform ? &transform->Scale.x : nullptr;
        case EAnimProp_ScaleY: return transform ? &transform->Scale.y : nullptr;
        case EAnimProp_TransX: return transform ? &transform->Translate.x : nullptr;
        case EAnimProp_TransY: return transform ? &transform->Translate.y : nullptr;
        case EAnimProp_Rot: return transform ? &transform->Rotate : nullptr;
        default: return {};
    }
    // clang-format on
}

void UIElement::CheckAndApplyRenderTransform(PackedMatrix& matrix) const {
    if (!RenderTransform) return;
    const RwV2d pivot{TopLeft.x + RenderTransformOrigin.x * (BottomRight.x - TopLeft.x),
                      TopLeft.y + RenderTransformOrigin.y * (BottomRight.y - TopLeft.y)};
    // Concatenate works behind the matrix, so the pivot has to be taken through the matrix first.
    // With bounds from (100,40) to (300,80) and the default origin of 0.5, the pivot is (200,60)
    // before that.
    RenderTransform->Concatenate(matrix, matrix.Apply(pivot));
}

bool UIElement::IsPointInRect(RwV2d point) const {
    return point.x >= TopLeft.x && point.x <= BottomRight.x && point.y >= TopLeft.y && point.y <= BottomRight.y;
}

bool UIElement::BeginDraw(float& opacity, PackedMatrix& matrix, Window* window) {
    if (!IsVisible()) return false;
    if (CustomRender) {
        // The renderer gets the parent's opacity and matrix, without this element's own. The
        // states are restored even when it has done all, since the elements drawn next rely on
        // them.
        const bool goesOn = CustomRender->RenderCallBack(this, opacity, matrix, window);
        Render::SetStates();  // it drew with its own
        if (!goesOn) return false;
    }
    CheckAndApplyRenderTransform(matrix);
    opacity *= m_opacity;
    return true;
}

}  // namespace Plova
