// The windows of the disc: each "*.xaml" of a folder, written out as the game reads it.
//
// PartLibrary.h, Shorthand.h and Motion.h tell what a designer may write beyond that. A window says in one or more
// lines what must be there for it and in it:
//
//     <Needs Streams="FrontEnd" Elements="Resume Quit" Events="UIPause_Quit" Storyboards="Enter|Popup In"/>
//
// Streams hold its textures, unless these are resident. The rest is what the program asks for by name;
// Sized="…" are elements that it scales. WindowCheck.h sees to all that.
#pragma once

#include "tools/discgen/ui/Element.h"

namespace discgen {

class Palette;
class Sources;

struct MadeWindow {
    std::string file;
    Element root;
    std::vector<Element> needs;

    std::vector<std::string> GetStreams() const;
};

std::vector<MadeWindow> MakeWindows(Sources& sources, const std::string& folder, const Palette& palette);
std::string WriteTesterList(const std::vector<MadeWindow>& windows);  // "UITester.xml"

}  // namespace discgen
