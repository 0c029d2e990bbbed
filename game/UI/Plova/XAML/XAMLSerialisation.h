// The values of attributes. Each reader answers false, and leaves the value alone, when the attribute isn't there.
//
// What is malformed is reported with its line and read as far as it goes. Numbers are always finite.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/UI/Plova/Animation/EventTrigger.h"
#include "game/UI/Plova/Brush.h"
#include "game/UI/Plova/Controls/TextureRef.h"
#include "game/UI/Plova/UIElement.h"
#include "game/UI/Plova/XAML/XAMLElement.h"

namespace Plova {

using AttributeName = std::string_view;

bool SerialiseFloat(const XAMLElement& xml, AttributeName name, float& value);
bool SerialiseInt(const XAMLElement& xml, AttributeName name, int& value);
bool SerialiseBool(const XAMLElement& xml, AttributeName name, bool& value);              // "True"
bool SerialiseVector2d(const XAMLElement& xml, AttributeName name, RwV2d& value);         // "x,y"
bool SerialiseMarginData(const XAMLElement& xml, AttributeName name, MarginData& value);  // "left,top,right,bottom"
bool SerialiseTime(const XAMLElement& xml, AttributeName name, float& seconds);           // "hours:minutes:seconds"
bool SerialiseRGBA(const XAMLElement& xml, AttributeName name, RwRGBA& value);            // "#AARRGGBB"
bool SerialiseSolidBrush(const XAMLElement& xml, AttributeName name, OwnedPtr<Brush>& value);  // or "{x:Null}"

bool SerialiseAlignment(const XAMLElement& xml, AttributeName name, EAlign& value);
bool SerialiseFontAlignment(const XAMLElement& xml, AttributeName name, Font::eJustify& value);
bool SerialiseFontAlignment(const XAMLElement& xml, AttributeName name, Font::eJustifyVertical& value);
bool SerialiseVisibility(const XAMLElement& xml, AttributeName name, EVisibility& value);
bool SerialiseTriggerEvent(const XAMLElement& xml, AttributeName name, ETriggerEvent& value);

bool SerialiseString(const XAMLElement& xml, AttributeName name, std::string& value);
bool SerialiseNameHash(const XAMLElement& xml, AttributeName name, uint32_t& hash);
bool SerialiseResourceRef(const XAMLElement& xml, AttributeName name, uint32_t& hash);  // "{StaticResource key}"
bool SerialiseLocalisedText(const XAMLElement& xml, AttributeName name, const char16_t*& text);  // "key"
bool SerialiseTextBinding(const XAMLElement& xml, AttributeName name, const char16_t*& text);    // "{Binding Path=key}"
bool SerialiseDataBinding(const XAMLElement& xml, AttributeName name, int& id);
bool SerialiseFont(const XAMLElement& xml, AttributeName name, const Font::CFont*& font);  // "folder/#name"
bool SerialiseImageSource(const XAMLElement& xml, AttributeName name, TextureRef& texture);
inline bool SerialiseEvent(const XAMLElement& xml, AttributeName name) { return xml.GetAttribute(name) != nullptr; }
ElementRef EncodeIntraGraphRef(const XAMLElement& xml, AttributeName name);  // ObjectList::Link finds the element

bool IsMarkupExtension(const XAMLElement& xml, AttributeName name);  // its value begins with "{"
bool IsAttachedProperty(const XAMLElement& xml);                     // its name is "Owner.Property"

uint32_t HashName(const char* name);
const char* SkipWhitespace(const char* text);
// What follows the last separator; all when there is none, or only one in front.
std::string_view Chomp(std::string_view text, char separator);
// Without folders and extension, and no longer than a texture's name can be.
std::string CreateStrippedTextureName(std::string_view path);

}  // namespace Plova
