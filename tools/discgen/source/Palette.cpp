/*
 * Reads the named colours and works out the colours that sources ask for. The list keeps the order
 * of the file, so that an index from IndexOf fits the list from GetAll. Errors in a colour are
 * reported at the statement that uses it, not at the palette.
 */
#include "tools/discgen/source/Palette.h"

#include <algorithm>
#include <cstdlib>

#include "tools/discgen/source/Sources.h"

namespace discgen {

Palette Palette::Read(const Sources& sources) {
    Palette palette;
    for (const Statement& statement : sources.Parse("palette.txt")) {
        Words words(statement, 0);
        const std::string name = words.Text("a name");
        const auto part = [&] { return static_cast<float>(words.Int(0, 255)) / 255; };
        // Braces evaluate from left to right, so the three calls take red, green and blue in the
        // order of the words. 255 becomes 1.
        const RwRGBAReal colour{part(), part(), part(), 1};
        words.End();
        if (std::ranges::find(palette.m_colours, name, &Named::name) != palette.m_colours.end()) {
            statement.Fail("\"" + name + "\" is there twice");
        }
        palette.m_colours.push_back({name, colour});
    }
    return palette;
}

int Palette::IndexOf(const std::string& name, const Statement& user) const {
    const auto found = std::ranges::find(m_colours, name, &Named::name);
    if (found == m_colours.end()) user.Fail("the palette has no colour \"" + name + "\"");
    return static_cast<int>(found - m_colours.begin());
}

std::vector<RwRGBAReal> Palette::GetAll() const {
    std::vector<RwRGBAReal> colours;
    for (const Named& named : m_colours) colours.push_back(named.colour);
    return colours;
}

// The number of hundredths behind a sign; the text then ends before it.
static float CutHundredths(std::string& text, char sign, float missing, const Statement& user) {
    const size_t at = text.find(sign);
    if (at == std::string::npos) return missing;
    const std::string number = text.substr(at + 1);
    // Only digits get as far as atoi, so signs and stray letters are refused and not skipped.
    if (number.empty() || number.find_first_not_of("0123456789") != std::string::npos ||
        std::atoi(number.c_str()) > 100)
        user.Fail("\"" + text + "\": a number from 0 to 100 follows \"" + sign + "\"");
    text.resize(at);
    return static_cast<float>(std::atoi(number.c_str())) / 100;
}

RwRGBAReal Palette::Find(const std::string& colour, const Statement& user) const {
    std::string text = colour;
    // The opacity must be cut first, as it stands last: "moss~cream:30@50" loses "@50" and then
    // ":30". The other way round, "30@50" would be taken for the share and refused.
    const float opacity = CutHundredths(text, '@', 1, user), share = CutHundredths(text, ':', 0.5f, user);
    // Answered before the palette is searched, so "white" needs no entry there.
    if (text == "white") return {1, 1, 1, opacity};
    const size_t mixed = text.find('~');
    RwRGBAReal a = m_colours[IndexOf(text.substr(0, mixed), user)].colour;
    if (mixed != std::string::npos) {
        const RwRGBAReal b = m_colours[IndexOf(text.substr(mixed + 1), user)].colour;
        // The share is that of the second colour: from 0.2 to 0.8 with 30 hundredths gives 0.38.
        // Without a number it is half of each.
        a = {a.red + (b.red - a.red) * share, a.green + (b.green - a.green) * share, a.blue + (b.blue - a.blue) * share,
             1};
    }
    a.alpha = opacity;
    return a;
}

}  // namespace discgen
