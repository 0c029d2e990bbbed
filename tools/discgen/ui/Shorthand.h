// What a designer may write shorter than the game reads it.
//
//     X="24"  X="center-150"  X="right-48"     its left edge, its middle or its right edge: alignment and margin
//     Y="24"  Y="center+8"    Y="bottom-32"    the same; both need the Width or Height
//     Fill="night~ink:30@72"                   colours of the palette (Palette.h), also for tints and Foreground
//     Scale="1.2" Angle="90" MoveX="8"         a RenderTransform, around the middle unless an origin is given
//
// Within a button, what has no FocusSource, FocusTint or UV for the focus keeps its look.
#pragma once

#include "tools/discgen/ui/Element.h"

namespace discgen {

class Palette;

void WriteOutShorthand(Element& window, const Palette& palette);

std::string WriteOutColour(const std::string& colour, const Palette& palette, const Place& place);  // "#AARRGGBB"
Element& ProvideTransform(Element& element);                                                        // its group

}  // namespace discgen
