/*
 * Turns the sign of a button into the names of the keys that do its work. The font asks through
 * FindKeys, which is registered at startup; other code calls NameButton or NameKey. Names come
 * from the host and are replaced by a translated word where the texts have one.
 */
#include "game/UI/UICore/ButtonSigns.h"

#include <string>

#include "game/Objects/Characters/PlayerCount.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Locale/Locale.h"
#include "platform/host/Controls.h"
#include "platform/host/Hand.h"

namespace UI {

namespace {

// A sign may have several rows. NameKeys joins them in this order, so walking reads forward, left,
// back, right, as in "W A S D".
constexpr struct {
    char16_t sign;
    uint32_t control;  // 0: the mouse
} kControls[] = {
    {u'Ⓐ', host::control::A},         {u'Ⓑ', host::control::B},
    {u'Ⓨ', host::control::C},         {u'Ⓡ', host::control::Z},
    {u'Ⓛ', host::control::Shake},     {u'Ⓢ', host::control::WalkForward},
    {u'Ⓢ', host::control::WalkLeft},  {u'Ⓢ', host::control::WalkBack},
    {u'Ⓢ', host::control::WalkRight}, {u'Ⓜ', 0},
    {u'Ⓗ', host::control::Home},      {u'Ⓧ', host::control::Escape},
};

// The word for a key that has more than a letter on it.
const char16_t* FindWord(const std::string& name) {
    return Locale::IsLoaded() ? Locale::FindString(Locale::GenerateHash(("key_" + name).c_str())) : nullptr;
}

std::u16string NameKeys(char16_t sign) {
    std::u16string names;
    for (const auto& row : kControls) {
        if (row.sign == sign) names += (names.empty() ? u"" : u" ") + NameKey(row.control);
    }
    return names;
}

Font::KeyNames FindKeys(char16_t sign) {
    // With a gamepad in the first player's hand, the font gets no key names.
    if (host::holdsPad(0)) return {};
    return {NameKeys(sign), GetNumPlayers() > 1};
}

// The initializer does the registering, before anything asks for the variable.
[[maybe_unused]] const bool registered = (Font::SetKeyFinder(FindKeys), true);

}  // namespace

std::u16string NameKey(uint32_t control) {
    const std::string name = control ? host::keyName(control) : "Mouse";
    if (const char16_t* word = name.size() > 1 ? FindWord(name) : nullptr) return word;
    // Two bytes may also be a plain name such as "F1", so the first byte decides. For "é", 0xC3
    // 0xA9, the bits give 3 << 6 | 0x29, which is 0xE9.
    const bool isAccented = name.size() == 2 && static_cast<uint8_t>(name[0]) >= 0xC0;  // in UTF-8
    if (isAccented) return {static_cast<char16_t>((name[0] & 0x1F) << 6 | (name[1] & 0x3F))};
    return {name.begin(), name.end()};
}

std::u16string NameButton(char16_t sign, int player) {
    // The circled capitals follow each other as the plain ones do, so Ⓑ, one after Ⓐ, gives B.
    const auto letter = static_cast<char16_t>(sign - u'Ⓐ' + u'A');
    return host::holdsPad(player) ? std::u16string{letter} : NameKeys(sign);
}

}  // namespace UI
