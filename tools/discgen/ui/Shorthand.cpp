/*
 * Turns short attributes into what the game reads, in place and from the window down to its
 * leaves. An element has its X and Y turned into alignment and margin, then its transforms
 * gathered into one group, then its colours looked up in the palette. Within a button the looks
 * for the focus are copied after that, so that they take over finished colours.
 */
#include "tools/discgen/ui/Shorthand.h"

#include <cstdio>

#include "platform/rw/math/RwRGBA.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sum.h"

namespace discgen {

namespace {

struct PlacingAxis {
    const char *attribute, *alignment, *size;
    const char *start, *end;
    std::string_view fromEnd;
    size_t margin;  // the place of the one before it
};
constexpr PlacingAxis kPlacingAxes[] = {{"X", "HorizontalAlignment", "Width", "Left", "Right", "right", 0},
                                        {"Y", "VerticalAlignment", "Height", "Top", "Bottom", "bottom", 1}};

// X="right-48" becomes the sum "0-48", so the right margin is 48 and the left 0. X="center-150"
// gives -150 on the left and 150 on the right, which shifts the middle to the left by 150.
void WriteOutPlace(Element& element, const PlacingAxis& axis) {
    constexpr std::string_view kCentre = "center";
    const std::optional<std::string> given = element.Take(axis.attribute);
    if (!given) return;
    if (element.Find(axis.alignment))
        element.Fail(std::string(axis.attribute) + " says the " + axis.alignment + " too");
    if (!element.Find(axis.size)) element.Fail(std::string(axis.attribute) + " needs a " + axis.size);
    const bool centred = given->starts_with(kCentre), fromEnd = given->starts_with(axis.fromEnd);
    const std::string sum =
        centred || fromEnd ? "0" + given->substr((centred ? kCentre : axis.fromEnd).size()) : *given;
    const double distance = Calculate(sum, element.place);
    std::vector<std::string> margin = SplitList(element.Get("Margin"), ',');
    // Each axis writes two of the four places, and the other two keep what the Margin or the other
    // axis gave them. A shorter Margin is filled up with zeros.
    margin.resize(4, "0");
    margin[axis.margin] = FormatNumber(fromEnd ? 0 : distance);
    margin[axis.margin + 2] = FormatNumber(centred || fromEnd ? -distance : 0);
    element.Set("Margin", margin[0] + "," + margin[1] + "," + margin[2] + "," + margin[3]);
    element.Set(axis.alignment, centred ? "Center" : fromEnd ? axis.end : axis.start);
}

void WriteOutTransform(Element& element) {
    const auto scale = element.Take("Scale"), angle = element.Take("Angle");
    const auto x = element.Take("MoveX"), y = element.Take("MoveY");
    if (scale) {
        const std::vector<std::string> both = SplitList(*scale, ',');
        if (both.empty()) element.Fail("write Scale=\"1.2\" or Scale=\"-1,1\"");
        // A single number serves for both axes, as front and back are then the same item.
        ProvideTransform(element).Add("ScaleTransform", {{"ScaleX", both.front()}, {"ScaleY", both.back()}});
    }
    if (angle) ProvideTransform(element).Add("RotateTransform", {{"Angle", *angle}});
    // This goes last into the group: XAML applies the steps in order, so the move is neither
    // scaled nor turned.
    if (x || y) ProvideTransform(element).Add("TranslateTransform", {{"X", x.value_or("0")}, {"Y", y.value_or("0")}});
}

void KeepLookWithFocus(Element& element) {
    static constexpr std::pair<const char*, const char*> kTwins[] = {
        {"Source", "FocusSource"},   {"MinUV", "FocusMinUV"}, {"MaxUV", "FocusMaxUV"},
        {"Foreground", "FocusTint"}, {"Fill", "FocusTint"},   {"Tint", "FocusTint"}};
    for (const auto& [plain, focused] : kTwins) {
        if (const std::string* value = element.Find(plain)) element.SetDefault(focused, *value);
    }
}

void WriteOutElement(Element& element, const Palette& palette, bool inButton) {
    if (element.name.find('.') != element.name.npos) return;  // transforms and storyboards have an X of their own
    for (const PlacingAxis& axis : kPlacingAxes) WriteOutPlace(element, axis);
    WriteOutTransform(element);
    for (auto& [name, value] : element.attributes) {
        if (name == "Fill" || name == "Tint" || name == "FocusTint" || name == "Foreground") {
            value = WriteOutColour(value, palette, element.place);
        }
    }
    if (element.Get("OnClick") == "[Game]") element.Take("OnClick");  // of a part that was given no event
    if (inButton) KeepLookWithFocus(element);
    // Being in a button counts for what stands inside it, at any depth, but doesn't begin with the
    // button itself.
    for (Element& child : element.children) WriteOutElement(child, palette, inButton || element.name == "Button");
}

}  // namespace

void WriteOutShorthand(Element& window, const Palette& palette) { WriteOutElement(window, palette, false); }

// A colour with "#" passes unchanged, so it does no harm to write one out twice. Alpha stands
// first in the text.
std::string WriteOutColour(const std::string& colour, const Palette& palette, const Place& place) {
    if (colour.starts_with('#')) return colour;
    const RwRGBA bytes = RwRGBAFromRwRGBAReal(palette.Find(colour, {place, {colour}, {}}));
    char text[16];
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", bytes.alpha, bytes.red, bytes.green, bytes.blue);
    return text;
}

// A RenderTransform that is there already is used again, so the steps of several calls gather in
// one group. The reference points into a vector of children: ask anew after adding elements beside
// it.
Element& ProvideTransform(Element& element) {
    for (Element& child : element.children) {
        if (child.name.ends_with(".RenderTransform") && !child.children.empty()) return child.children.front();
    }
    element.SetDefault("RenderTransformOrigin", "0.5,0.5");
    return element.Add(element.name + ".RenderTransform").Add("TransformGroup");
}

}  // namespace discgen
