/*
 * Checks a finished window against the vocabulary, what surrounds it and what the program needs of
 * it. The order of Run counts: first the textures of the needed streams and all names are
 * gathered, then the tree is checked, which also collects the events of its buttons, and last the
 * needs are compared with all that. Small steps have a Try of their own, so that one fault needn't
 * hide the next. Code after a Fail counts on it not to return.
 */
#include "tools/discgen/ui/WindowCheck.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numeric>
#include <ranges>

#include "game/misc/StringHash.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/ui/Motion.h"

namespace discgen {

namespace {

// Stands before the name of an event: FindFormFault asks for it, and NoteEvent takes it off again.
constexpr std::string_view kGameTag = "[Game]";

std::string InQuotes(const std::string& text) { return '"' + text + '"'; }

// How many letters must be changed, added or taken away; capitals don't count.
size_t CountEdits(const std::string& from, const std::string& to) {
    // One row of the table of edit distances is enough: row[i] is the cost of turning the letters
    // read so far into the first i letters of the other text. Before the first letter that is i
    // additions.
    std::vector<size_t> row(to.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (const char letter : from) {
        size_t diagonal = row[0]++;
        for (size_t i = 0; i < to.size(); ++i) {
            // Here diagonal is the cost before both letters, row[i] belongs to this letter already
            // and row[i + 1] still to the one before, so that is saved before it is overwritten.
            // "Grid" and "gird" come to 2, for two changed letters.
            const size_t changed = diagonal + (UTILS::ToLower(letter) != UTILS::ToLower(to[i]));
            diagonal = row[i + 1];
            row[i + 1] = std::min({changed, row[i] + 1, diagonal + 1});
        }
    }
    return row.back();
}

// Gives the end of a message, or nothing when no name is near enough. The limit grows with the
// length: four letters allow 2 edits, nine allow 4. Of equally near names the first is kept.
std::string Suggest(const std::string& wrong, const auto& known) {
    size_t fewest = wrong.size() / 3 + 2;
    std::string best;
    for (const std::string& name : known) {
        const size_t edits = CountEdits(wrong, name);
        if (edits >= fewest) continue;
        fewest = edits;
        best = name;
    }
    return best.empty() ? "" : ": write " + InQuotes(best);
}

// The set is sorted with regard to capitals, so when the exact look-up misses, only a walk through
// all names can tell.
bool HasIgnoringCase(const std::set<std::string>& names, const std::string& name) {
    return names.contains(name) || std::ranges::any_of(names, [&](const std::string& known) {
               return UTILS::StringsEqualCI(known.c_str(), name.c_str());
           });
}

// Empty when one of them is none.
std::vector<double> ReadNumberList(const std::string& text, char separator) {
    std::vector<double> numbers;
    for (const std::string& item : SplitList(text, separator)) {
        double& number = numbers.emplace_back();
        // from_chars stops at the first letter that doesn't fit, so "12px" is found out by its
        // end. It does read "inf" and "nan", which isfinite keeps out.
        const auto [end, error] = std::from_chars(item.data(), item.data() + item.size(), number);
        if (error != std::errc() || end != item.data() + item.size() || !std::isfinite(number)) return {};
    }
    return numbers;
}

// What the value should look like; empty when it does.
std::string FindFormFault(const ValueKind& kind, const std::string& value) {
    // A list that can't be read comes out empty and so fails every count asked for below.
    const std::vector<double> numbers = ReadNumberList(value, kind.name == "time" ? ':' : ',');
    const bool one = numbers.size() == 1;
    const bool colour = value.size() == 9 && value.find_first_not_of("0123456789abcdefABCDEF", 1) == value.npos;
    if (kind.name == "number" && !one) return "a number, or a sum in braces";
    // The count is asked first, since numbers[0] is there only then.
    if (kind.name == "size" && (!one || numbers[0] < 0)) return "a number from 0 on, or a sum in braces";
    if (kind.name == "whole" && (!one || numbers[0] != std::floor(numbers[0]))) return "a whole number";
    if (kind.name == "point" && numbers.size() != 2) return "\"x,y\"";
    if (kind.name == "margin" && numbers.size() != 4) return "all four: \"left,top,right,bottom\"";
    if (kind.name == "time" && numbers.size() != 3) return "\"0:0:seconds\"; a number alone is hours";
    if (kind.name == "colour" && !colour) return "a colour of the palette, or \"#AARRGGBB\"; six digits are invisible";
    if (kind.name == "event" && !value.starts_with(kGameTag)) return InQuotes(std::string(kGameTag) + value);
    if (kind.name == "visibility" && !value.ends_with("Visibility.Visible}") &&
        !value.ends_with("Visibility.Hidden}")) {
        return "Visible or Hidden";
    }
    // Kinds without a form of their own, such as texture or sound, pass here, and CheckReference
    // looks at what they name.
    if (kind.name != "word" || std::ranges::count(kind.words, value)) return "";
    std::string choices = "one of";
    for (const std::string& word : kind.words) choices += " " + word;
    return choices;
}

// Keeps what is gathered about one window. m_textures begins as a copy of the resident textures
// and grows with the needed streams. The maps of names point into the window's elements, so the
// tree must neither change nor go away while the checker lives.
class WindowChecker {
public:
    WindowChecker(const Vocabulary& vocabulary, const WindowSurroundings& surroundings, Sources& sources)
        : m_vocabulary(vocabulary),
          m_around(surroundings),
          m_sources(sources),
          m_textures(surroundings.residentTextures) {}

    void Run(const MadeWindow& window) {
        for (const Element& need : window.needs) m_sources.Try([&] { AddStreams(need); });
        // All names come before any check, as a storyboard may move an element that stands after
        // it.
        window.root.ForAll([&](const Element& element) { m_sources.Try([&] { NoteName(element); }); });
        CheckElement(window.root);
        for (const Element& need : window.needs) CheckNeed(need);
    }

private:
    // The textures of these streams count as loaded from here on. The first unknown stream ends
    // the list, so those after it add nothing.
    void AddStreams(const Element& need) {
        for (const std::string& stream : SplitList(need.Get("Streams"))) {
            const auto found = m_around.texturesOfStreams.find(stream);
            if (found == m_around.texturesOfStreams.end()) {
                need.Fail("the disc has no stream " + InQuotes(stream) +
                          Suggest(stream, std::views::keys(m_around.texturesOfStreams)));
            }
            m_textures.insert(found->second.begin(), found->second.end());
        }
    }

    void NoteName(const Element& element) {
        const bool isStoryboard = element.name == "Storyboard";
        const std::string* name = element.Find(isStoryboard ? "x:Key" : "x:Name");
        if (!name) return;
        // The family is part of the key, so an element and a storyboard can share a name, but two
        // elements can't share a hash even if their names differ. The name is stored before the
        // fault is raised, and of two equal names the first element stays.
        const auto [first, isNew] = m_hashes.try_emplace({isStoryboard, UTILS::GetStringHash(name->c_str())}, *name);
        (isStoryboard ? m_storyboards : m_named).emplace(*name, &element);
        if (isNew) return;
        element.Fail(first->second == *name
                         ? InQuotes(*name) + " is there twice, and only the first would count"
                         : InQuotes(*name) + " has the hash of " + InQuotes(first->second) + ": call it otherwise");
    }

    void CheckElement(const Element& element) {
        m_sources.Try([&] {
            const auto kind = m_vocabulary.elements.find(element.name);
            // An abstract element is there only for others to begin from, so in a window it counts
            // as unknown. Nothing inside an unknown element is checked.
            if (kind == m_vocabulary.elements.end() || kind->second.isAbstract) {
                element.Fail("there is no element " + element.name +
                             Suggest(element.name, std::views::keys(m_vocabulary.elements)));
            }
            CheckAttributes(element, kind->second.attributes);
            CheckChildren(element, kind->second.mostChildren);
            CheckMeaning(element);
        });
    }

    void CheckChildren(const Element& element, size_t most) {
        // Only shown elements count: a transform, resources and the like are dealt with before. A
        // Fail here also leaves the children after it unchecked, as they share the Try of their
        // parent.
        size_t count = 0;
        for (const Element& child : element.children) {
            if (child.name == element.name + ".RenderTransform") {
                CheckTransform(child);
            } else if (child.name == "Window.Resources") {
                for (const Element& storyboard : child.children) CheckStoryboard(storyboard);
            } else if (child.name == "Window.Triggers") {
                child.Fail("nothing sets triggers off: let the screen start its storyboards");
            } else if (child.name == "Window") {
                child.Fail("a window can't stand in another: take a Grid");
            } else if (++count > most) {
                child.Fail(element.name + (most ? " shows only one element" : " holds no elements") +
                           ": put them into a Grid");
            } else {
                CheckElement(child);
            }
        }
    }

    void CheckMeaning(const Element& element) const {
        if (element.name == "TextBlock" && !element.Find("Text")) {
            element.Fail("without a text it says NONE: write Text=\"ui_empty\"");
        }
        // Find asks first, or an element with neither text would seem to have the same one twice.
        if (element.Find("OnClick") && element.Get("OnClick") == element.Get("OnRelease")) {
            element.Fail("screens take a release for a click: give OnRelease another text");
        }
        if (element.name == "PlovaImageSequence") CheckFrames(element);
    }

    // "Anim03.png" to "Anim12.png"
    void CheckFrames(const Element& sequence) const {
        const std::string first = StemOf(sequence.Get("FirstFrame")), last = StemOf(sequence.Get("LastFrame"));
        // The number begins at the first digit of the first name. In both names all that follows
        // must be a number and all that stands before must be equal, so "Anim3b" fails, and so
        // does a name without digits. The min keeps substr within a shorter last name.
        const size_t digit = first.find_first_of("0123456789");
        const auto number = [&](const std::string& name) {
            return ReadNumberList(name.substr(std::min(digit, name.size())), ',');
        };
        if (number(first).empty() || number(last).empty() || first.compare(0, digit, last, 0, digit) != 0 ||
            number(first) > number(last) || !sequence.Get("FirstFrame").ends_with(".png") ||
            !sequence.Get("LastFrame").ends_with(".png")) {
            sequence.Fail("write FirstFrame=\"Name01.png\" LastFrame=\"Name09.png\", with no other digits in the name");
        }
        for (auto frame = static_cast<long>(number(first)[0]); frame <= static_cast<long>(number(last)[0]); ++frame) {
            const std::string digits = std::to_string(frame);
            // Numbers are filled up to the width of the first: after "Anim03", frame 7 is "Anim07"
            // and frame 12 "Anim12". The max keeps the subtraction from wrapping when "Anim8" goes
            // on to "Anim10".
            const size_t zeros = std::max(first.size() - digit, digits.size()) - digits.size();
            CheckTexture(sequence, first.substr(0, digit) + std::string(zeros, '0') + digits);
        }
    }

    void CheckAttributes(const Element& element, const std::map<std::string, ValueKind>& known) {
        for (const auto& [name, value] : element.attributes) {
            m_sources.Try([&] {
                const auto kind = known.find(name);
                if (kind == known.end())
                    element.Fail(element.name + " has no " + name + Suggest(name, std::views::keys(known)));
                // The form must be checked before the reference: NoteEvent cuts off the tag by its
                // length and counts on it being there.
                const std::string form = FindFormFault(kind->second, value);
                if (!form.empty()) element.Fail(name + "=" + InQuotes(value) + ": write " + form);
                CheckReference(element, kind->second.name, value);
            });
        }
    }

    void CheckReference(const Element& user, const std::string& kind, const std::string& value) {
        if (kind == "texture") CheckTexture(user, StemOf(value));
        if (kind == "sound") m_around.checkSound(value, user.place);
        if (kind == "event") NoteEvent(user, value.substr(kGameTag.size()));
        if (kind == "button" && FindNamed(user, value).name != "Button") user.Fail(InQuotes(value) + " is no button");
        if (kind == "font" && !HasIgnoringCase(m_around.fonts, value)) {
            user.Fail("the disc has no font " + InQuotes(value) + Suggest(value, m_around.fonts));
        }
        if (kind == "key" && !HasIgnoringCase(m_around.keys, value)) {
            user.Fail("the disc has no text " + InQuotes(value) + Suggest(value, m_around.keys));
        }
    }

    void NoteEvent(const Element& button, const std::string& event) {
        // Noted before the check, so CheckNeed finds the event even if this window must not send
        // it. An event without an entry is free to all. The window is known by the file of the
        // button's place, which for a button from a part is that of the Use.
        m_events.insert(event);
        const auto senders = m_vocabulary.onlySenders.find(event);
        if (senders == m_vocabulary.onlySenders.end() || std::ranges::count(senders->second, StemOf(button.place.file)))
            return;
        button.Fail("this window must not send " + InQuotes(event) + ": ui/vocabulary.txt says why");
    }

    void CheckTexture(const Element& user, const std::string& name) const {
        if (HasIgnoringCase(m_textures, name)) return;
        // The texture is a fault either way; this search only finds a stream to name in the
        // message.
        for (const auto& [stream, textures] : m_around.texturesOfStreams) {
            if (!HasIgnoringCase(textures, name)) continue;
            user.Fail("the texture " + InQuotes(name) + " isn't loaded: write <Needs Streams=" + InQuotes(stream) +
                      "/>");
        }
        user.Fail("no stream embeds a texture " + InQuotes(name) + Suggest(name, m_textures));
    }

    // Counts on NoteName having gone through the whole window before.
    const Element& FindNamed(const Element& user, const std::string& name) const {
        const auto found = m_named.find(name);
        if (found == m_named.end())
            user.Fail("no element is called " + InQuotes(name) + Suggest(name, std::views::keys(m_named)));
        return *found->second;
    }

    void CheckTransform(const Element& transform) {
        // The steps of a transform have their own small vocabulary here. A SkewTransform may stand
        // in the group, but every attribute on it is a fault.
        static const std::map<std::string, std::map<std::string, ValueKind>> kSteps = {
            {"ScaleTransform", {{"ScaleX", {"number"}}, {"ScaleY", {"number"}}}},
            {"SkewTransform", {}},
            {"RotateTransform", {{"Angle", {"number"}}}},
            {"TranslateTransform", {{"X", {"number"}}, {"Y", {"number"}}}}};
        if (transform.children.size() != 1 || transform.children[0].name != "TransformGroup") {
            transform.Fail("it needs one TransformGroup; or give the element Scale, Angle, MoveX and MoveY");
        }
        for (const Element& step : transform.children[0].children) {
            const auto known = kSteps.find(step.name);
            if (known == kSteps.end())
                step.Fail("there is no " + step.name + Suggest(step.name, std::views::keys(kSteps)));
            CheckAttributes(step, known->second);
        }
    }

    void CheckStoryboard(const Element& storyboard) {
        if (storyboard.name != "Storyboard") storyboard.Fail("resources are storyboards");
        for (const Element& track : storyboard.children) m_sources.Try([&] { CheckTrack(track); });
    }

    void CheckTrack(const Element& track) {
        // The path leads to the property, and its kind says which element moves it, which keys
        // stand inside and what form their values have.
        const MovedProperty* property = FindMovedProperty(track.Get("Storyboard.TargetProperty"));
        if (!property) track.Fail("the game doesn't know this Storyboard.TargetProperty: write a Tween");
        const TrackKind& kind = property->kind;
        const std::string what(property->what);
        if (track.name != kind.track) track.Fail(what + " is moved by a " + kind.track);
        const Element& target = FindNamed(track, track.Get("Storyboard.TargetName"));
        if (!property->owners.empty() && !std::ranges::count(SplitList(property->owners), target.name)) {
            track.Fail("a " + target.name + " has no " + what + " to move, only: " + std::string(property->owners));
        }
        const auto isTransform = [](const Element& child) { return child.name.ends_with(".RenderTransform"); };
        // Such a path leads through the target's transform, so there must be one. Angle="0" is
        // enough, as WriteOutTransform makes a group for it.
        if (property->NeedsTransform() && std::ranges::none_of(target.children, isTransform)) {
            track.Fail("its target has no RenderTransform: give it Angle=\"0\", or write a Tween");
        }
        // The two targets are listed so that they don't count as unknown; what they name was
        // looked up above.
        CheckAttributes(
            track,
            {{"Storyboard.TargetName", {"name"}}, {"Storyboard.TargetProperty", {"name"}}, {"BeginTime", {"time"}}});
        for (const Element& key : track.children) {
            // Missing attributes must be found here, as CheckAttributes sees only those that are
            // written.
            if (key.name != kind.key || !key.Find("KeyTime") || !key.Find("Value")) {
                key.Fail(std::string("write <") + kind.key + " KeyTime=\"0:0:0\" Value=\"…\"/>");
            }
            CheckAttributes(key, {{"KeyTime", {"time"}}, {"Value", {kind.value}}});
        }
    }

    void CheckNeed(const Element& need) {
        // Kinds without a name pass every form, so this finds only attributes that a need doesn't
        // have.
        CheckAttributes(need, {{"Streams", {}}, {"Elements", {}}, {"Sized", {}}, {"Events", {}}, {"Storyboards", {}}});
        const auto forEach = [&](const char* list, char separator, const auto& check) {
            for (const std::string& name : SplitList(need.Get(list), separator)) m_sources.Try([&] { check(name); });
        };
        forEach("Elements", ' ', [&](const std::string& name) { FindNamed(need, name); });
        forEach("Sized", ' ', [&](const std::string& name) {
            const Element& element = FindNamed(need, name);
            if (!element.Find("Width") || !element.Find("Height"))
                element.Fail("the program scales it: give it Width and Height");
        });
        forEach("Events", ' ', [&](const std::string& name) {
            if (!m_events.contains(name)) need.Fail("no button sends " + InQuotes(name) + Suggest(name, m_events));
        });
        // Names of storyboards can have blanks in them, as "Popup In" does, so a bar divides
        // these.
        forEach("Storyboards", '|', [&](const std::string& name) {
            if (m_storyboards.contains(name)) return;
            need.Fail("there is no storyboard " + InQuotes(name) + Suggest(name, std::views::keys(m_storyboards)));
        });
    }

    const Vocabulary& m_vocabulary;
    const WindowSurroundings& m_around;
    Sources& m_sources;
    std::set<std::string> m_textures, m_events;
    std::map<std::string, const Element*> m_named, m_storyboards;
    std::map<std::pair<bool, uint32_t>, std::string> m_hashes;  // storyboards have a family of their own
};

}  // namespace

void CheckWindow(const MadeWindow& window, const Vocabulary& vocabulary, const WindowSurroundings& surroundings,
                 Sources& sources) {
    // A new checker for each window, so that no names, textures or events carry over from another.
    WindowChecker(vocabulary, surroundings, sources).Run(window);
}

}  // namespace discgen
