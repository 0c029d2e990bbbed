// One look, written once: the parts of "ui/parts/*.xaml", and what repeats. The game sees nothing of either.
//
//     <Parts>
//       <Part Id="Tag" Text="?" Width="96" Half="{$Width/2}">     its values with their defaults; "?" must be given
//         <Grid Width="$Width"> … <Content/> </Grid>              Content: what stands inside the Use
//       </Part>
//     </Parts>
//     <Use Part="Tag" Text="ui_yes" Y="40"/>                      what is no value goes to the part's first element
//
// "$Name" is a value, also as "{$Name}Left" where a letter follows. "{$Width/2}" is a sum (Sum.h), "{$n:2}" has two
// digits at least. An attribute that comes out empty is left out. Every element, and a <Group> of them, can have:
//
//     Count="10"          so many times, with $i from 0 and $n from 1
//     Each="sun moon"     once for each word, which is $item; with a "|" in it, that divides them
//     Columns="5"         gives $column and $row
//     Step="72,64"        moves X and Y on by that, from one to the next or by column and row
//     As="p"              calls them $p (for $item), $pi, $pn, so that what repeats inside can tell them from its own
//     If="$Sign"          only when that is neither empty nor 0; Unless is the opposite
#pragma once

#include <map>

#include "tools/discgen/source/Template.h"
#include "tools/discgen/ui/Element.h"

namespace discgen {

class Sources;

class PartLibrary {
public:
    PartLibrary(Sources& sources, const std::string& folder);

    Element Expand(const Element& window) const;

private:
    struct Scope {
        Values values;
        const Element* use = nullptr;  // that is being filled in, with its content expanded
        int depth = 0;
    };

    void Repeat(const Element& source, const Scope& scope, std::vector<Element>& result) const;
    void ExpandOnce(Element element, const Element& source, const Scope& scope, std::vector<Element>& result) const;
    void PutInPart(Element use, int depth, std::vector<Element>& result) const;

    std::map<std::string, Element> m_parts;
};

}  // namespace discgen
