// The properties of elements that storyboards can move, and the kinds of their values.
#pragma once

#include <cstdint>
#include <variant>

#include "platform/rw/math/RwTypes.h"

namespace Plova {

class UIElement;

enum EVisibility { EVisibility_Hidden, EVisibility_Visible };

struct MarginData {
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
};

// Another element of the same file: its name's hash when it is read, the element once the window is linked.
struct ElementRef {
    uint32_t hash = 0;
    UIElement* element = nullptr;
};

enum EAnimatableProps {
    EAnimProp_Opacity,
    EAnimProp_Color,
    EAnimProp_Tint,
    EAnimProp_ScaleX,
    EAnimProp_ScaleY,
    EAnimProp_Rot,
    EAnimProp_TransX,
    EAnimProp_TransY,
    EAnimProp_MinUV,
    EAnimProp_MaxUV,
    EAnimProp_Margin,
    EAnimProp_Visibility,
    EAnimProp_Width,
    EAnimProp_Height,
    EAnimProp_RenderTransOrigin,
    EAnimProp_DisplayFrame,
    EAnimProp_NavUp,
    EAnimProp_NavDown,
    EAnimProp_NavLeft,
    EAnimProp_NavRight,
    EAnimProp_ZIndex,
    EAnimProp_MAX,
    EAnimProp_Null,
};

// Where a property is stored. A null pointer of any kind: the element doesn't have it.
using AnimatedProperty = std::variant<float*, int*, RwRGBA*, RwV2d*, MarginData*, EVisibility*, ElementRef*>;

}  // namespace Plova
