// The colours of the whole disc: a few names in "palette.txt", and mixtures of them.
//
// In the sources a colour is a name ("moss"), a mixture ("moss~cream:30" has 30 hundredths of cream) or either with an
// opacity in hundredths ("moss@50"). "white" is no paint: it is for pictures that must meet the game's own white.
#pragma once

#include <string>
#include <vector>

#include "platform/rw/math/RwTypes.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Sources;

class Palette {
public:
    static Palette Read(const Sources& sources);

    RwRGBAReal Find(const std::string& colour, const Statement& user) const;
    RwRGBAReal Take(Words& words, const Statement& user) const { return Find(words.Text("a colour"), user); }

    // Plain names in the order of the file.
    int IndexOf(const std::string& name, const Statement& user) const;
    std::vector<RwRGBAReal> GetAll() const;

private:
    struct Named {
        std::string name;
        RwRGBAReal colour;
    };
    std::vector<Named> m_colours;
};

}  // namespace discgen
