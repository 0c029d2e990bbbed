/*
 * Turns the short Tween elements of a window into storyboards with full key frame tracks. Collect
 * takes tweens and storyboards out of the tree, AddTween makes the keys, and Join merges tweens
 * that move the same property of the same target in the same storyboard. WriteTrack runs only
 * after that, because a later tween may still add keys to an earlier track. Last, Run puts the
 * storyboards back as the first child of the window. The lists of tracks and storyboards carry the
 * state between these steps, so a writer serves one window.
 */
#include "tools/discgen/ui/Motion.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "tools/discgen/source/Sum.h"
#include "tools/discgen/ui/Shorthand.h"

namespace discgen {

namespace {

// MakeKeys tells the kinds apart by address, so each must stay a single object that the table
// below refers to. With a copy, colours, visibility and eases would go untreated.
constexpr TrackKind kNumberTrack{"DoubleAnimationUsingKeyFrames", "SplineDoubleKeyFrame", "number"};
constexpr TrackKind kColourTrack{"ColorAnimationUsingKeyFrames", "SplineColorKeyFrame", "colour"};
constexpr TrackKind kPointTrack{"PointAnimationUsingKeyFrames", "SplinePointKeyFrame", "point"};
constexpr TrackKind kMarginTrack{"ThicknessAnimationUsingKeyFrames", "SplineThicknessKeyFrame", "margin"};
constexpr TrackKind kWholeTrack{"Int32AnimationUsingKeyFrames", "SplineInt32KeyFrame", "whole"};
constexpr TrackKind kVisibilityTrack{"ObjectAnimationUsingKeyFrames", "DiscreteObjectKeyFrame", "visibility"};
constexpr TrackKind kLinkTrack{"StringAnimationUsingKeyFrames", "DiscreteStringKeyFrame", "button"};

// The paths name the children of a TransformGroup by number: 0 scales, 2 turns and 3 shifts. The
// group of an element must have this order, or a tween would move the wrong thing.
constexpr MovedProperty kMovedProperties[] = {
    {"Opacity", "(UIElement.Opacity)", kNumberTrack},
    {"ScaleX", "(UIElement.RenderTransform).(TransformGroup.Children)[0].(ScaleTransform.ScaleX)", kNumberTrack},
    {"ScaleY", "(UIElement.RenderTransform).(TransformGroup.Children)[0].(ScaleTransform.ScaleY)", kNumberTrack},
    {"Angle", "(UIElement.RenderTransform).(TransformGroup.Children)[2].(RotateTransform.Angle)", kNumberTrack},
    {"X", "(UIElement.RenderTransform).(TransformGroup.Children)[3].(TranslateTransform.X)", kNumberTrack},
    {"Y", "(UIElement.RenderTransform).(TransformGroup.Children)[3].(TranslateTransform.Y)", kNumberTrack},
    {"Width", "(FrameworkElement.Width)", kNumberTrack},
    {"Height", "(FrameworkElement.Height)", kNumberTrack},
    {"Margin", "(FrameworkElement.Margin)", kMarginTrack},
    {"Origin", "(UIElement.RenderTransformOrigin)", kPointTrack},
    {"Colour", "(SolidColorBrush.Color)", kColourTrack, "Rectangle Image TextBlock PlovaImageSequence"},
    {"Tint", "(PlovaCustomControls:PlovaImage.Tint).(SolidColorBrush.Color)", kColourTrack, "Image"},
    {"MinUV", "(PlovaCustomControls:PlovaImage.MinUV)", kPointTrack, "Image"},
    {"MaxUV", "(PlovaCustomControls:PlovaImage.MaxUV)", kPointTrack, "Image"},
    {"Frame", "(PlovaCustomControls:PlovaImageSequence.DisplayFrame)", kWholeTrack, "PlovaImageSequence"},
    {"ZIndex", "(Panel.ZIndex)", kWholeTrack},
    {"Visibility", "(UIElement.Visibility)", kVisibilityTrack},
    {"NavLeft", "(PlovaCustomControls:PlovaButton.NavLeft)", kLinkTrack, "Button"},
    {"NavRight", "(PlovaCustomControls:PlovaButton.NavRight)", kLinkTrack, "Button"},
    {"NavUp", "(PlovaCustomControls:PlovaButton.NavUp)", kLinkTrack, "Button"},
    {"NavDown", "(PlovaCustomControls:PlovaButton.NavDown)", kLinkTrack, "Button"},
};

// The game moves straight from key to key, so a soft way has keys in between.
struct Waymark {
    // Shares of the step from one value to the next. What lies beyond is in the unit of the
    // property and follows the direction of the move: from 0 to 100 in one second, swing gives 75
    // at 0.33, 106 at 0.66 and 100 at 1.
    double time, way;  // shares
    double beyond = 0;
};
// The way of "in" is the square of the time, rounded: 0.75 gives 0.56. "out" is its mirror image:
// 0.25 gives 1 - 0.56 = 0.44.
const std::map<std::string, std::vector<Waymark>> kEases = {
    {"straight", {}},
    {"soft", {{0.2, 0.1}, {0.8, 0.9}}},
    {"in", {{0.25, 0.06}, {0.5, 0.25}, {0.75, 0.56}}},
    {"out", {{0.25, 0.44}, {0.5, 0.75}, {0.75, 0.94}}},
    {"swing", {{0.33, 0.75}, {0.66, 1, 6}}},
};

using TweenKeys = std::multimap<double, std::string>;  // by seconds

TweenKeys MakeKeys(const Element& tween, const TrackKind& kind, const Palette& palette) {
    const auto number = [&](const std::string& sum) { return Calculate(sum, tween.place); };
    const std::vector<std::string> values = SplitList(tween.Get("Values")), times = SplitList(tween.Get("Times"));
    if (values.empty() || (!times.empty() && times.size() != values.size())) {
        tween.Fail("a Tween needs Values, and as many Times if it has any");
    }
    const auto ease = kEases.find(tween.Get("Ease", "soft"));
    if (ease == kEases.end()) tween.Fail("Ease is soft, in, out, straight or swing");
    const double begin = number(tween.Get("At", "0"));
    // Three values in 0.2 seconds are 0.1 apart. max keeps a single value from dividing by zero.
    // If there are Times, this step isn't used.
    const double step = number(tween.Get("For", "0.2")) / std::max<double>(static_cast<double>(values.size()) - 1, 1);
    // Times count from At: with At 1, the Times "0 0.5" mean 1 and 1.5.
    const auto timeOf = [&](size_t i) {
        return begin + (times.empty() ? step * static_cast<double>(i) : number(times[i]));
    };

    TweenKeys keys;
    for (size_t i = 0; i < values.size(); ++i) {
        std::string value = values[i];
        if (&kind == &kColourTrack) value = WriteOutColour(value, palette, tween.place);
        if (&kind == &kVisibilityTrack) value = "{x:Static Visibility." + value + "}";
        keys.emplace(timeOf(i), value);
        // Only numbers get keys in between, and the first has nothing to come from. Equal values
        // are passed over, as swing would go 6 beyond even for a way of 0.
        if (&kind != &kNumberTrack || i == 0 || value == values[i - 1]) continue;
        const double from = number(values[i - 1]), way = number(value) - from;
        for (const Waymark& mark : ease->second) {
            // From 0 to 10 in 0.2 seconds, soft adds 1 at 0.04 and 9 at 0.16.
            keys.emplace(std::lerp(timeOf(i - 1), timeOf(i), mark.time),
                         FormatNumber(from + way * mark.way + std::copysign(mark.beyond, way)));
        }
    }
    return keys;
}

class MotionWriter {
public:
    MotionWriter(Element& window, const Palette& palette) : m_window(window), m_palette(palette) {}

    void Run() {
        Collect(m_window);
        for (const Track& track : m_tracks) WriteTrack(track);
        if (m_storyboards.empty()) return;
        m_window.children.insert(m_window.children.begin(), {"Window.Resources", m_window.place, {}, m_storyboards});
    }

private:
    // When tweens are joined, the first one stays here and gives the written track its place and
    // part.
    struct Track {
        std::string storyboard, target;
        const MovedProperty* property;
        TweenKeys keys;
        Element tween;
    };

    // Takes tweens and storyboards out of the tree.
    void Collect(Element& parent) {
        for (Element& child : parent.children) {
            if (child.name == "Storyboard") {
                // Tracks that are written out in full move to the collected storyboard of that
                // key. Those made from tweens follow behind them.
                std::ranges::move(child.children,
                                  std::back_inserter(ProvideStoryboard(child.Get("x:Key"), child).children));
            } else if (child.name == "Tween") {
                // A tween without Of moves the element it stands in, which needs a name for that.
                // The counter runs through the whole window, so the made-up names differ from each
                // other.
                if (!child.Find("Of") && !parent.Find("x:Name"))
                    parent.Set("x:Name", "moved" + std::to_string(++m_named));
                child.SetDefault("Of", parent.Get("x:Name"));
                AddTween(child);
            } else {
                Collect(child);
            }
        }
        // Waits until the loop is over, since erasing would upset its walk through children.
        // Window.Resources comes back empty from the recursion if it held only storyboards.
        std::erase_if(parent.children, [](const Element& child) {
            return child.name == "Storyboard" || child.name == "Tween" ||
                   (child.name == "Window.Resources" && child.children.empty());
        });
    }

    // The reference holds until the next new key, when the vector may move its elements.
    Element& ProvideStoryboard(const std::string& key, const Element& user) {
        if (key.empty()) user.Fail("a storyboard needs an x:Key");
        for (Element& storyboard : m_storyboards) {
            if (storyboard.Get("x:Key") == key) return storyboard;
        }
        m_storyboards.push_back({"Storyboard", user.place, {{"x:Key", key}}, {}, user.part});
        return m_storyboards.back();
    }

    void AddTween(const Element& tween) {
        static const std::vector<std::string> kKnown = SplitList("In Of What Values Times At For Ease");
        for (const auto& [name, value] : tween.attributes) {
            if (!std::ranges::count(kKnown, name))
                tween.Fail("a Tween has no " + name + ", only In Of What Values Times At For Ease");
        }
        if (!tween.Find("What")) tween.Fail("a Tween needs What");
        const std::string what = tween.Get("What");
        // Each combination of property, storyboard and target goes to Join: Scale in two
        // storyboards for three targets makes 2 * 2 * 3 = 12 calls. In is split at bars, so the
        // key of a storyboard may hold spaces.
        for (const std::string& name : SplitList(what == "Scale" ? "ScaleX ScaleY" : what)) {
            const MovedProperty* property = std::ranges::find(kMovedProperties, name, &MovedProperty::what);
            if (property == std::end(kMovedProperties))
                tween.Fail("\"" + name + "\" can't move: ui/Motion.h lists what can");
            const TweenKeys keys = MakeKeys(tween, property->kind, m_palette);
            for (const std::string& storyboard : SplitList(tween.Get("In"), '|')) {
                for (const std::string& target : SplitList(tween.Get("Of")))
                    Join({storyboard, target, property, keys, tween});
            }
        }
    }

    void Join(const Track& track) {
        const auto same = std::ranges::find_if(m_tracks, [&](const Track& other) {
            return other.property == track.property && other.target == track.target &&
                   other.storyboard == track.storyboard;
        });
        if (same == m_tracks.end()) {
            m_tracks.push_back(track);
        } else {
            // Keys at the same time are both kept, those of the earlier tween first.
            same->keys.insert(track.keys.begin(), track.keys.end());
        }
    }

    void WriteTrack(const Track& track) {
        const MovedProperty& property = *track.property;
        Element written{property.kind.track, track.tween.place, {}, {}, track.tween.part};
        written.Set("Storyboard.TargetName", track.target);
        written.Set("Storyboard.TargetProperty", std::string(property.path));
        const auto addKey = [&](double seconds, const std::string& value) {
            written.Add(property.kind.key, {{"KeyTime", "0:0:" + FormatNumber(seconds)}, {"Value", value}});
        };
        // There is at least one key, as MakeKeys refuses a tween without values. Tracks that begin
        // late get a key at 0 with the first value, so that the property waits there and doesn't
        // drift: 0.5 and 1 become 0, 0.5 and 1. A single late key stays alone.
        if (const auto& [seconds, value] = *track.keys.begin(); seconds > 0 && track.keys.size() > 1) addKey(0, value);
        for (const auto& [seconds, value] : track.keys) addKey(seconds, value);
        ProvideStoryboard(track.storyboard, track.tween).children.push_back(std::move(written));
        if (!property.NeedsTransform()) return;
        // Goes through the whole window, so each element with the target's name is provided for,
        // not just the first.
        m_window.ForAll([&](Element& element) {
            if (const std::string* name = element.Find("x:Name"); name && *name == track.target)
                ProvideTransform(element);
        });
    }

    Element& m_window;
    const Palette& m_palette;
    std::vector<Element> m_storyboards;
    std::vector<Track> m_tracks;
    int m_named = 0;
};

}  // namespace

// The way back from a written path to its entry, while AddTween looks up by the short name. Null
// means that the path isn't in the table; other results point into constant data and stay valid.
const MovedProperty* FindMovedProperty(std::string_view path) {
    const MovedProperty* found = std::ranges::find(kMovedProperties, path, &MovedProperty::path);
    return found == std::end(kMovedProperties) ? nullptr : found;
}

void WriteOutMotion(Element& window, const Palette& palette) { MotionWriter(window, palette).Run(); }

}  // namespace discgen
