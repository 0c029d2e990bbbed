/*
 * Reads parts from a folder and builds a copy of a window in which repeats and uses of parts have
 * become plain elements. Repeat takes off what says how an element repeats, fills in the values of
 * each copy and hands it to ExpandOnce, which expands what stands inside. A Use goes on to
 * PutInPart, which calls Repeat again for the part's children, with values of their own. All three
 * append to the list of their caller, so one source element can become none or many.
 */
#include "tools/discgen/ui/PartLibrary.h"

#include <algorithm>
#include <cctype>

#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Sum.h"

namespace discgen {

namespace {

bool IsNameLetter(char letter) { return std::isalnum(static_cast<unsigned char>(letter)); }

// "$n*2:2", "$Name"
std::string FillInBraces(const std::string& inside, const Values& values, const Place& place) {
    // A lone name stays text and isn't calculated, so "{$Name}Left" works for words too.
    if (inside.starts_with('$') && std::all_of(inside.begin() + 1, inside.end(), IsNameLetter)) {
        return FillIn(inside, values, place);
    }
    const size_t colon = inside.find(':');
    std::string number = FormatNumber(Calculate(FillIn(inside.substr(0, colon), values, place), place));
    if (colon == inside.npos) return number;
    // With $n at 4, "$n*2:2" gives "8" and then "08". The min keeps the subtraction from wrapping
    // round when the number is longer than that.
    const auto digits = static_cast<size_t>(std::clamp(Calculate(inside.substr(colon + 1), place), 0.0, 9.0));
    return number.insert(0, digits - std::min(digits, number.size()), '0');
}

std::string FillInValue(std::string text, const Values& values, const Place& place) {
    for (size_t open = 0; (open = text.find('{', open)) != text.npos; ++open) {
        const size_t close = text.find('}', open);
        // "{Binding …}" and its like are the game's.
        if (close == text.npos || std::isalpha(static_cast<unsigned char>(text[open + 1]))) continue;
        text.replace(open, close + 1 - open, FillInBraces(text.substr(open + 1, close - open - 1), values, place));
        // The search goes on at the start of what was put in, so an empty value doesn't hide a
        // brace right behind it. At 0 this wraps, and the loop's ++ brings it back.
        --open;
    }
    return FillIn(text, values, place);
}

bool IsYes(const std::string& condition) { return !condition.empty() && condition != "0"; }

// The sum stays text, since X may start with a word: "center" moved by 72 is "center+72", which
// WriteOutPlace can calculate. A distance of 0 adds no X, as an X would call for a Width.
void MoveOn(Element& element, const char* axis, double distance) {
    if (distance != 0) element.Set(axis, element.Get(axis, "0") + "+" + FormatNumber(distance));
}

// How an element repeats; it loses the attributes that say so.
struct Repetition {
    Repetition(Element& element, const Values& values) {
        constexpr double kMost = 1000;
        const auto take = [&](const char* name) {
            return FillInValue(element.Take(name).value_or(""), values, element.place);
        };
        const auto number = [&](const std::string& sum) {
            return static_cast<int>(std::clamp(Calculate(sum, element.place), 0.0, kMost));
        };
        repeats = element.Find("Count") || element.Find("Each");
        if (element.Find("Each")) {
            const std::string list = take("Each");
            items = SplitList(list, list.find('|') == list.npos ? ' ' : '|');
            count = static_cast<int>(items.size());
        } else if (repeats) {
            count = number(take("Count"));
        }
        // Without Count or Each there is one copy, and As, Columns and Step stay ordinary
        // attributes.
        if (!repeats) return;
        prefix = take("As");
        if (element.Find("Columns")) columns = number(take("Columns"));
        if (!element.Find("Step")) return;
        const std::vector<std::string> both = SplitList(take("Step"), ',');
        if (both.size() != 2) element.Fail("write Step=\"x,y\"");
        stepX = Calculate(both[0], element.place);
        stepY = Calculate(both[1], element.place);
    }

    // With 5 columns, the copy with i 7 stands in column 2 and row 1. With 0 columns both go on
    // with i, so a Step moves along both axes at once.
    int GetColumn(int i) const { return columns ? i % columns : i; }
    int GetRow(int i) const { return columns ? i / columns : i; }
    void SetValues(int i, Values& values) const {
        if (!repeats) return;
        values[prefix + "i"] = std::to_string(i);
        values[prefix + "n"] = std::to_string(i + 1);
        values[prefix + "column"] = std::to_string(GetColumn(i));
        values[prefix + "row"] = std::to_string(GetRow(i));
        if (!items.empty()) values[prefix.empty() ? "item" : prefix] = items[i];
    }

    bool repeats;
    int count = 1, columns = 0;
    double stepX = 0, stepY = 0;
    std::string prefix;
    std::vector<std::string> items;
};

}  // namespace

PartLibrary::PartLibrary(Sources& sources, const std::string& folder) {
    for (const std::string& file : sources.List(folder, ".xaml")) {
        sources.Try([&] {
            for (Element& part : ParseElement(sources.Read(file), file).children) {
                // Taken off, so that the attributes left are just the part's values and their
                // defaults.
                const std::string id = part.Take("Id").value_or("");
                if (part.name != "Part" || id.empty()) part.Fail("here stand only parts: <Part Id=\"Name\">");
                if (!m_parts.emplace(id, part).second) part.Fail("there is a part \"" + id + "\" already");
            }
        });
    }
}

Element PartLibrary::Expand(const Element& window) const {
    if (window.name != "Window") window.Fail("the outermost element is <Window>");
    Element expanded{window.name, window.place, window.attributes};
    for (const Element& child : window.children) Repeat(child, {}, expanded.children);
    return expanded;
}

void PartLibrary::Repeat(const Element& source, const Scope& scope, std::vector<Element>& result) const {
    Element bare{source.name, source.place, source.attributes};
    // What comes from a part is placed at its Use, and the line in the part itself is kept beside
    // it.
    if (scope.use) {
        bare.place = scope.use->place;
        bare.part = source.place.file + ":" + std::to_string(source.place.line);
    }
    const Repetition repetition(bare, scope.values);
    Scope inner = scope;
    for (int i = 0; i < repetition.count; ++i) {
        repetition.SetValues(i, inner.values);
        Element element = bare;
        const auto holds = [&](const char* name, const char* otherwise) {
            return IsYes(FillInValue(element.Take(name).value_or(otherwise), inner.values, element.place));
        };
        // A copy left out keeps its number, so with a Step there is a gap where it would stand.
        // If="$i" leaves out just the first.
        if (!holds("If", "1") || holds("Unless", "0")) continue;
        for (auto& [name, value] : element.attributes) value = FillInValue(value, inner.values, element.place);
        MoveOn(element, "X", repetition.stepX * repetition.GetColumn(i));
        MoveOn(element, "Y", repetition.stepY * repetition.GetRow(i));
        ExpandOnce(std::move(element), source, inner, result);
    }
}

void PartLibrary::ExpandOnce(Element element, const Element& source, const Scope& scope,
                             std::vector<Element>& result) const {
    // The content of a Use is expanded here, with the values of the place where it is written, not
    // those of the part.
    for (const Element& child : source.children) Repeat(child, scope, element.children);
    // This comes before empty attributes go, since an empty value given to a Use still overrides
    // the default.
    if (element.name == "Use") return PutInPart(std::move(element), scope.depth + 1, result);
    std::erase_if(element.attributes, [](const auto& attribute) { return attribute.second.empty(); });
    if (element.name == "Content") {
        if (!scope.use) element.Fail("<Content/> stands only in parts");
        std::ranges::copy(scope.use->children, std::back_inserter(result));
    } else if (element.name == "Group") {
        if (!element.attributes.empty())
            element.Fail("a Group has no " + element.attributes[0].first + ": take a Grid");
        std::ranges::move(element.children, std::back_inserter(result));
    } else {
        result.push_back(std::move(element));
    }
}

void PartLibrary::PutInPart(Element use, int depth, std::vector<Element>& result) const {
    constexpr int kDeepest = 16;
    const std::string id = use.Take("Part").value_or("");
    const auto found = m_parts.find(id);
    if (found == m_parts.end()) use.Fail("there is no part \"" + id + "\"");
    // Without a limit, a part within itself would recurse without end. Seventeen different parts
    // in one another fail here too.
    if (depth > kDeepest) use.Fail("the part \"" + id + "\" uses itself");
    const Element& part = found->second;
    bool takesContent = false;
    part.ForAll([&](const Element& element) { takesContent |= element.name == "Content"; });
    if (!takesContent && !use.children.empty()) use.Fail("the part \"" + id + "\" has no <Content/>");

    // A part sees none of the values around its Use, such as $i; they must be handed in as
    // attributes.
    Scope scope{{}, &use, depth};
    // Defaults are filled in by order and see the values before them: with Width at 96,
    // "{$Width/2}" after it gives 48.
    for (const auto& [name, usual] : part.attributes) {
        const std::optional<std::string> given = use.Take(name);
        if (!given && usual == "?") use.Fail("the part \"" + id + "\" needs " + name + "=\"…\"");
        const std::string value = given ? *given : FillInValue(usual, scope.values, use.place);
        scope.values[name] = value;
    }
    const size_t first = result.size();
    for (const Element& child : part.children) Repeat(child, scope, result);
    // What is left replaces attributes of the part's first element; the X that a Step gave the Use
    // arrives this way. A part that came out empty has nothing to take them.
    for (const auto& [name, value] : use.attributes) {
        if (!value.empty() && first < result.size()) result[first].Set(name, value);
    }
}

}  // namespace discgen
