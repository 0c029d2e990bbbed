/*
 * Turns the .xaml files of a folder into windows and lists these for the tester. Each file is
 * parsed, has its parts expanded and its Needs elements taken out, and only then are motion and
 * shorthand written out. The Needs kept beside the tree later supply the stream names.
 */
#include "tools/discgen/ui/Windows.h"

#include <algorithm>

#include "tools/discgen/source/Sources.h"
#include "tools/discgen/ui/Motion.h"
#include "tools/discgen/ui/PartLibrary.h"
#include "tools/discgen/ui/Shorthand.h"

namespace discgen {

std::vector<std::string> MadeWindow::GetStreams() const {
    std::vector<std::string> streams;
    // Follows the order of the Needs elements; a stream named by two of them comes out twice.
    for (const Element& need : needs) std::ranges::move(SplitList(need.Get("Streams")), std::back_inserter(streams));
    return streams;
}

static std::vector<Element> TakeNeeds(Element& window) {
    std::vector<Element> needs;
    const auto isNeed = [](const Element& element) { return element.name == "Needs"; };
    window.ForAll([&](Element& element) {
        // Copied first, because the next step removes them from the tree.
        std::ranges::copy_if(element.children, std::back_inserter(needs), isNeed);
        std::erase_if(element.children, isNeed);
    });
    return needs;
}

std::vector<MadeWindow> MakeWindows(Sources& sources, const std::string& folder, const Palette& palette) {
    const PartLibrary parts(sources, folder + "/parts");
    std::vector<MadeWindow> windows;
    for (const std::string& file : sources.List(folder, ".xaml")) {
        sources.Try([&] {
            Element root = parts.Expand(ParseElement(sources.Read(file), file));
            std::vector<Element> needs = TakeNeeds(root);
            WriteOutMotion(root, palette);
            WriteOutShorthand(root, palette);
            // Comes last, so a file that throws earlier adds no half-made window.
            windows.push_back({file, std::move(root), std::move(needs)});
        });
    }
    return windows;
}

std::string WriteTesterList(const std::vector<MadeWindow>& windows) {
    Element list{"windows", {}};
    for (const MadeWindow& window : windows) {
        const std::vector<std::string> streams = window.GetStreams();
        std::string all;
        for (const std::string& stream : streams) all += (all.empty() ? "" : " ") + stream;
        // Streams A and B give "A" as stream and "A B" as all; without streams both are empty, as
        // front() needs an element.
        list.Add("xaml",
                 {{"id", StemOf(window.file)}, {"stream", streams.empty() ? "" : streams.front()}, {"all", all}});
    }
    return WriteElement(list);
}

}  // namespace discgen
