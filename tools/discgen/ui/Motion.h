// A movement in one line, anywhere in a window or a part. All that names one storyboard is joined into it.
//
//     <Tween In="Enter|Popup In" Of="Sheet Title" What="Y" Values="-40 0" At="0.1" For="0.2" Ease="swing"/>
//
//     Of       elements; without it, the one that it stands in
//     What     Opacity X Y Scale ScaleX ScaleY Angle Width Height Margin Origin Colour MinUV MaxUV Frame ZIndex
//              Visibility NavLeft NavRight NavUp NavDown. X and Y count from where the element is laid out
//     Values   at even steps from At (0) for For seconds (0.2), or at Times="0 0.1 0.5". One value is a jump
//     Ease     soft (both ends), out (the end only), in, straight, or swing: too far by 6, and back
//
// The first value holds from the storyboard's begin. Tweens of one property follow each other. A <Storyboard> may stand
// anywhere too, also empty.
#pragma once

#include "tools/discgen/ui/Element.h"

namespace discgen {

class Palette;

struct TrackKind {
    const char *track, *key;  // elements
    const char* value;        // a kind of the vocabulary
};
struct MovedProperty {
    std::string_view what, path;
    const TrackKind& kind;
    std::string_view owners = {};  // the only elements that have it

    bool NeedsTransform() const { return path.starts_with("(UIElement.RenderTransform)."); }
};
const MovedProperty* FindMovedProperty(std::string_view path);

void WriteOutMotion(Element& window, const Palette& palette);

}  // namespace discgen
