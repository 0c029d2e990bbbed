/*
 * Turns the text of attributes into numbers, words, colours, hashes and looked-up resources. The
 * Serialise functions return false when the attribute isn't there and leave the caller's value
 * alone, so defaults set beforehand survive. Malformed text is usually reported and still returns
 * true, with whatever fallback the type has. Asking for an attribute also marks it as known, even
 * if its text turns out to be useless. Number lists and fixed words go through shared templates;
 * the other forms are read by their own functions.
 */
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <initializer_list>
#include <utility>

#include "game/System/Locale/Locale.h"
#include "game/UI/Plova/UIManager.h"

namespace Plova {

namespace {

void ReportValue(const XAMLElement& xml, AttributeName name, const char* text, const char* complaint) {
    xml.GetPlace().Warn(name, "=\"", text, "\" ", complaint);
}

// Moves the text on behind the number.
template <class Number>
bool ScanNumber(std::string_view& text, Number& number) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    // std::from_chars takes a minus but no plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    Number scanned{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), scanned);
    // std::from_chars also reads "inf" and "nan" as floats. They are refused here, and the
    // caller's number stays.
    if (error != std::errc() || !std::isfinite(scanned)) return false;
    number = scanned;
    text.remove_prefix(static_cast<size_t>(end - text.data()));
    return true;
}

// Reads as many of them as the attribute gives; the others stay.
template <class Number>
bool ReadNumbers(const XAMLElement& xml, AttributeName name, char separator, std::initializer_list<Number*> numbers) {
    const char* value = xml.GetAttribute(name);
    if (!value) return false;
    std::string_view text = value;
    bool sound = true;
    // For four numbers "5,10" sets the first two and stops without complaint, since no separator
    // follows the 10. A space may stand before a number but not before a separator: "5 ,10" stops
    // behind the 5, and the rest is reported.
    for (Number* number : numbers) {
        sound = ScanNumber(text, *number);
        if (!sound || !text.starts_with(separator)) break;
        text.remove_prefix(1);
    }
    if (!sound || text.find_first_not_of(' ') != text.npos) ReportValue(xml, name, value, "has a malformed number");
    // True even for malformed text, because the attribute was there; numbers read before the
    // mistake are kept.
    return true;
}

template <class Number>
bool ReadNumber(const XAMLElement& xml, AttributeName name, Number& value) {
    // Starts at 0 instead of the caller's value, so malformed text such as "abc" gives 0. The
    // separator '\0' can't occur in the text, so a second number is reported.
    Number number = 0;
    if (!ReadNumbers(xml, name, '\0', {&number})) return false;
    value = number;
    return true;
}

// Any other word counts as the first.
template <class Value>
bool ReadWord(const XAMLElement& xml, AttributeName name, Value& value,
              std::initializer_list<std::pair<std::string_view, Value>> words) {
    const char* text = xml.GetAttribute(name);
    if (!text) return false;
    // The whole word must match, case included.
    const auto word = std::ranges::find(words, std::string_view(text), &std::pair<std::string_view, Value>::first);
    if (word == words.end()) ReportValue(xml, name, text, "is no word that it knows");
    // The list must not be empty, as its first entry is the fallback.
    value = (word == words.end() ? words.begin() : word)->second;
    return true;
}

}  // namespace

bool SerialiseFloat(const XAMLElement& xml, AttributeName name, float& value) { return ReadNumber(xml, name, value); }
bool SerialiseInt(const XAMLElement& xml, AttributeName name, int& value) { return ReadNumber(xml, name, value); }

bool SerialiseBool(const XAMLElement& xml, AttributeName name, bool& value) {
    // "true" in small letters is reported and counts as False.
    return ReadWord(xml, name, value, {{"False", false}, {"True", true}});
}

bool SerialiseVector2d(const XAMLElement& xml, AttributeName name, RwV2d& value) {
    // Writes straight into the caller's vector: "3" sets x and leaves y as it was.
    return ReadNumbers(xml, name, ',', {&value.x, &value.y});
}

bool SerialiseMarginData(const XAMLElement& xml, AttributeName name, MarginData& value) {
    // Reads into a fresh margin, so edges that the text leaves out don't keep the caller's old
    // values.
    MarginData margin;
    if (!ReadNumbers(xml, name, ',', {&margin.Left, &margin.Top, &margin.Right, &margin.Bottom})) return false;
    value = margin;
    return true;
}

bool SerialiseTime(const XAMLElement& xml, AttributeName name, float& value) {
    constexpr float kLongest = 1e9f;
    float hours = 0, minutes = 0, seconds = 0;
    // The first number is hours, even when it stands alone: "0:1:30.5" gives 90.5 seconds, but "5"
    // gives 18000.
    if (!ReadNumbers(xml, name, ':', {&hours, &minutes, &seconds})) return false;
    // The sum is made in double, because 3600 times a large float could exceed what a float holds;
    // the limit makes the way back possible.
    value = static_cast<float>(std::clamp<double>(3600.0 * hours + 60.0 * minutes + seconds, -kLongest, kLongest));
    return true;
}

bool SerialiseRGBA(const XAMLElement& xml, AttributeName name, RwRGBA& value) {
    const char* text = xml.GetAttribute(name);
    if (!text) return false;
    constexpr size_t kLength = 9;
    const size_t length = std::strlen(text);
    uint32_t word = 0;
    // Stops at the first character that is no hexadecimal digit. Only if that is the end of the
    // text, and there are nine characters with the '#', is the form right.
    const char* end = *text == '#' ? std::from_chars(text + 1, text + length, word, 16).ptr : text;
    if (length != kLength || end != text + length) ReportValue(xml, name, text, "is no colour of the form #AARRGGBB");
    // Colours in this notation are reported, but then treated as if the attribute weren't there.
    if (std::strstr(text, "sc#")) return false;
    const auto byte = [word](int shift) { return static_cast<RwUInt8>(word >> shift); };
    // Alpha comes first in the text but last in RwRGBA: "#80FF0000" gives red 255, green 0, blue 0
    // and alpha 128. Text of the wrong length is still used: "#FF0000" gives the same red with
    // alpha 0.
    value = {byte(16), byte(8), byte(0), byte(24)};
    return true;
}

bool SerialiseSolidBrush(const XAMLElement& xml, AttributeName name, OwnedPtr<Brush>& value) {
    // "{x:Null}" sets a null brush and returns true, while text that SerialiseRGBA refuses leaves
    // the old brush in place.
    const bool none = UTILS::StringsEqual(xml.GetAttribute(name), "{x:Null}");
    RwRGBA colour;
    if (!none && !SerialiseRGBA(xml, name, colour)) return false;
    value = OwnedPtr(none ? nullptr : new SolidBrush(colour));
    return true;
}

bool SerialiseAlignment(const XAMLElement& xml, AttributeName name, EAlign& value) {
    // One list serves both axes, so "Left" is accepted without a report for a vertical alignment
    // too. An unknown word becomes EStretch.
    return ReadWord(xml, name, value,
                    {{"Stretch", EStretch},
                     {"Left", ELeft},
                     {"Top", ETop},
                     {"Center", ECenter},
                     {"Right", ERight},
                     {"Bottom", EBottom}});
}

bool SerialiseFontAlignment(const XAMLElement& xml, AttributeName name, Font::eJustify& value) {
    return ReadWord(xml, name, value,
                    {{"Left", Font::eJustifyLeft}, {"Center", Font::eJustifyCentre}, {"Right", Font::eJustifyRight}});
}

bool SerialiseFontAlignment(const XAMLElement& xml, AttributeName name, Font::eJustifyVertical& value) {
    static constexpr std::pair<std::string_view, Font::eJustifyVertical> kWords[] = {
        {"Top", Font::eJustifyVtTop},
        {"Center", Font::eJustifyVtCenter},
        {"Bottom", Font::eJustifyVtBottom},
        {"Stretch", Font::eJustifyVtExpand}};
    const char* text = xml.GetAttribute(name);
    if (!text) return false;
    for (const auto& [word, justification] : kWords) {
        if (word != text) continue;
        value = justification;
        return true;
    }
    // Unlike in ReadWord, an unknown word leaves the value as it was, though the result is still
    // true.
    xml.GetPlace().Fail("Unrecognized vertical alignment");
    return true;
}

bool SerialiseVisibility(const XAMLElement& xml, AttributeName name, EVisibility& value) {
    const char* text = xml.GetAttribute(name);
    if (!text) return false;
    // The word may stand anywhere, so that markup like "{x:Static Visibility.Hidden}" works.
    // Everything else is visible: "Collapsed" with a report, markup without one.
    value = std::strstr(text, "Hidden") ? EVisibility_Hidden : EVisibility_Visible;
    if (value == EVisibility_Visible && *text != '{' && !std::strstr(text, "Visible")) {
        ReportValue(xml, name, text, "is neither Visible nor Hidden");
    }
    return true;
}

bool SerialiseTriggerEvent(const XAMLElement& xml, AttributeName name, ETriggerEvent& value) {
    // Any event name that isn't listed is reported and becomes eventNULL.
    return ReadWord(
        xml, name, value,
        {{"", eventNULL}, {"FrameworkElement.Loaded", eventVisible}, {"FrameworkElement.Unloaded", eventHidden}});
}

bool SerialiseString(const XAMLElement& xml, AttributeName name, std::string& value) {
    const char* text = xml.GetAttribute(name);
    if (text) value = text;
    return text;
}

bool SerialiseNameHash(const XAMLElement& xml, AttributeName name, uint32_t& hash) {
    const char* text = xml.GetAttribute(name);
    if (text) hash = HashName(text);
    return text;
}

// Text that doesn't open as a static resource sets the hash to 0 and still returns true, so an
// earlier hash doesn't survive it.
bool SerialiseResourceRef(const XAMLElement& xml, AttributeName name, uint32_t& hash) {
    constexpr std::string_view kOpening = "{StaticResource";
    const char* text = xml.GetAttribute(name);
    if (text)
        hash = std::string_view(text).starts_with(kOpening) ? HashName(SkipWhitespace(text + kOpening.size())) : 0;
    return text;
}

bool SerialiseLocalisedText(const XAMLElement& xml, AttributeName name, const char16_t*& text) {
    const char* key = xml.GetAttribute(name);
    if (key) text = Locale::FindString(key);
    return key;
}

bool SerialiseTextBinding(const XAMLElement& xml, AttributeName name, const char16_t*& text) {
    constexpr std::string_view kPath = "Path=";
    constexpr size_t kLongestKey = 63;
    const char* value = xml.GetAttribute(name);
    if (!value) return false;
    const std::string_view binding = value;
    // Without "Path=" the second search starts at npos and finds nothing either, so the one check
    // of end covers both mistakes.
    const size_t path = binding.find(kPath), end = binding.find('}', path);
    if (end == binding.npos) {
        ReportValue(xml, name, value, "is not of the form {Binding Path=key}");
        return false;
    }
    // In "{Binding Path=MENU_OK}" the path starts at 9, the key at 14 and the brace is at 21,
    // which leaves seven characters. A key longer than 63 is cut.
    const size_t key = path + kPath.size();
    text = Locale::FindString(std::string(binding.substr(key, std::min(end - key, kLongestKey))).c_str());
    return true;
}

bool SerialiseDataBinding(const XAMLElement& xml, AttributeName name, int& id) {
    const char* text = xml.GetAttribute(name);
    if (text) id = UIManager::GetInstance()->GetDataStore()->GetDataIDFromBindingString(text);
    return text;
}

bool SerialiseFont(const XAMLElement& xml, AttributeName name, const Font::CFont*& font) {
    const char* text = xml.GetAttribute(name);
    if (!text) return false;
    // Only what follows the first '#' is the font's name: "Fonts/#Title" looks for "Title".
    // Without a '#' the whole text is the name.
    const char* mark = std::strchr(text, '#');
    font = Font::FindFont(mark ? mark + 1 : text);
    // The caller's font is null by now, and the result is still true, so a caller must be ready
    // for that.
    if (!font) ReportValue(xml, name, text, "is no font that is loaded");
    return true;
}

bool SerialiseImageSource(const XAMLElement& xml, AttributeName name, TextureRef& texture) {
    const char* path = xml.GetAttribute(name);
    if (!path) return false;
    texture = UIManager::FindImageTexture(path);
    // An empty path is not reported when it finds no texture.
    if (!texture && *path) ReportValue(xml, name, path, "is no texture that is loaded");
    return true;
}

ElementRef EncodeIntraGraphRef(const XAMLElement& xml, AttributeName name) {
    // Fills in only the hash. The element follows in ObjectList::Link, when the whole file is
    // built, so a name may refer to an element further down.
    return {HashName(xml.GetAttribute(name))};
}

bool IsMarkupExtension(const XAMLElement& xml, AttributeName name) {
    const char* text = xml.GetAttribute(name);
    return text && *text == '{';
}

// Exactly one dot: "Grid.RenderTransform" is one, while "Grid" and "A.B.C" are not.
bool IsAttachedProperty(const XAMLElement& xml) { return std::ranges::count(xml.GetName(), '.') == 1; }

uint32_t HashName(const char* name) { return UTILS::GetStringHash(UTILS::hsPlova, name); }

const char* SkipWhitespace(const char* text) {
    while (text && *text == ' ') ++text;
    return text;
}

std::string_view Chomp(std::string_view text, char separator) {
    const size_t last = text.rfind(separator);
    // Text without a separator, or with its last one at the very front, comes back whole. A
    // separator at the end leaves nothing.
    return last == text.npos || last == 0 ? text : text.substr(last + 1);
}

std::string CreateStrippedTextureName(std::string_view path) {
    // When there is no slash, npos + 1 wraps to 0 and the whole path is the file's name.
    const std::string_view file = path.substr(path.find_last_of("/\\") + 1);
    // Only the last extension goes: "Images/logo.big.png" becomes "logo.big". Without a dot rfind
    // gives npos, and the length limit alone decides. The limit leaves room for the terminating
    // zero.
    return std::string(file.substr(0, std::min(file.rfind('.'), kRwTextureNameLength - 1)));
}

}  // namespace Plova
