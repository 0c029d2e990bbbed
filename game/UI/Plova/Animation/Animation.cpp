/*
 * Plays one property's key frames and writes the result straight into the element's own storage.
 * Loading keeps the keys sorted by time, linking resolves the elements that values refer to, and
 * SetTarget stores the address to write to; Play then moves the play head and writes the value
 * found there. What differs between kinds of value lies in KeyKind, so that the search, the clock
 * and the loading are written once for them all.
 */
#include "game/UI/Plova/Animation/Animation.h"

#include <algorithm>
#include <cstring>
#include <limits>
#include <string_view>
#include <type_traits>

#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

namespace {

float Blend(float from, float to, float share) { return from + share * (to - from); }

// For each kind of value: what its key frames are called, how they are read, and what lies between two of them.
template <class T>
struct KeyKind;

template <>
struct KeyKind<float> {
    static bool HasData(std::string_view name) { return name == "SplineDoubleKeyFrame"; }
    static constexpr auto Read = SerialiseFloat;
    static constexpr auto Interpolate = Blend;
};

template <>
struct KeyKind<int> {
    static bool HasData(std::string_view name) { return name == "SplineInt32KeyFrame"; }
    static constexpr auto Read = SerialiseInt;
    static int Interpolate(int from, int to, float share) {
        // The blend is made in floats and then loses its fraction: halfway from 2 to 5 is 3.5,
        // which gives 3. The later key's own value is thus reached at its time, not shortly
        // before.
        return TruncToInt(Blend(static_cast<float>(from), static_cast<float>(to), share));
    }
};

template <>
struct KeyKind<RwRGBA> {
    static bool HasData(std::string_view name) { return name == "SplineColorKeyFrame"; }
    static constexpr auto Read = SerialiseRGBA;
    static RwRGBA Interpolate(RwRGBA from, RwRGBA to, float share) {
        const auto channel = [&](RwUInt8 RwRGBA::*c) {
            // The difference is taken as an int, so a channel can also fall: from 200 to 100 at a
            // share of 0.25 it is 200 - 25 = 175. With a share from 0 to 1 the result stays
            // between the two ends and fits the byte.
            return static_cast<RwUInt8>(from.*c + TruncToInt(share * static_cast<float>(to.*c - from.*c)));
        };
        return {channel(&RwRGBA::red), channel(&RwRGBA::green), channel(&RwRGBA::blue), channel(&RwRGBA::alpha)};
    }
};

template <>
struct KeyKind<RwV2d> {
    static bool HasData(std::string_view name) {
        return name == "SplineVectorKeyFrame" || name == "SplinePointKeyFrame";
    }
    static constexpr auto Read = SerialiseVector2d;
    static RwV2d Interpolate(RwV2d from, RwV2d to, float share) {
        return {Blend(from.x, to.x, share), Blend(from.y, to.y, share)};
    }
};

template <>
struct KeyKind<MarginData> {
    static bool HasData(std::string_view name) { return name == "SplineThicknessKeyFrame"; }
    static constexpr auto Read = SerialiseMarginData;
    static MarginData Interpolate(const MarginData& from, const MarginData& to, float share) {
        return {Blend(from.Left, to.Left, share), Blend(from.Right, to.Right, share), Blend(from.Top, to.Top, share),
                Blend(from.Bottom, to.Bottom, share)};
    }
};

template <>
struct KeyKind<EVisibility> {
    static bool HasData(std::string_view name) { return name == "DiscreteObjectKeyFrame"; }
    // "{x:Static Visibility.Hidden}"
    static bool Read(const XAMLElement& xml, AttributeName name, EVisibility& value) {
        const char* text = xml.GetAttribute(name);
        // A text without the word "Visibility" is refused before it is parsed, and so is a missing
        // attribute.
        return text && std::strstr(text, "Visibility") && SerialiseVisibility(xml, name, value);
    }
    // There is nothing between two such values, so the earlier one holds until the next key's time
    // has come.
    static EVisibility Interpolate(EVisibility from, EVisibility, float) { return from; }
};

template <>
struct KeyKind<ElementRef> {
    static bool HasData(std::string_view name) { return name == "DiscreteStringKeyFrame"; }
    static bool Read(const XAMLElement& xml, AttributeName name, ElementRef& value) {
        return SerialiseNameHash(xml, name, value.hash);
    }
    static ElementRef Interpolate(ElementRef from, ElementRef, float) { return from; }
};

}  // namespace

void IAnimation::LoadProps(const XAMLElement& xml) { SerialiseTime(xml, "BeginTime", m_begTime); }

void IAnimation::SetUseTargetTime(bool use, float time) {
    m_useTargetTime = use;
    m_targetTime = time;
}

// Only the end ahead holds the play head: a track whose keys lie elsewhere in its storyboard waits for its time.
inline bool IAnimation::AddAnimTime(float step) {
    constexpr float kRounding = 1e-4f;  // fifteen steps of 1/30 s are half a second
    // A step of 0 never ends a track. A paused storyboard can so go on writing its values, and a
    // start can write the first ones.
    if (step == 0) return false;
    m_curTime += step;
    float end = step > 0 ? m_maxTime : m_minTime;
    // The target can only shorten the way. With keys from 0.5 to 2 s, a target of 1.5 ends a
    // forward run at 1.5 and a target of 3 ends it at 2; backwards, a target of 0.2 ends it at
    // 0.5.
    if (m_useTargetTime) end = step > 0 ? std::min(end, m_targetTime) : std::max(end, m_targetTime);
    if (step > 0 ? m_curTime < end - kRounding : m_curTime > end + kRounding) return false;
    // The last step usually overshoots. Setting the head back to the end makes the value written
    // last exactly the one that belongs there.
    m_curTime = end;
    return true;
}

template <class T>
bool Animation<T>::CanAddData(const XAMLElement& xml) const {
    return KeyKind<T>::HasData(xml.GetName());
}

template <class T>
void Animation<T>::AddData(const XAMLElement& xml) {
    AnimKeyFrame<T> key;
    const bool hasValue = KeyKind<T>::Read(xml, "Value", key.m_value);
    if (!SerialiseTime(xml, "KeyTime", key.m_time) || !hasValue) {
        xml.GetPlace().Warn("a key frame needs a KeyTime and a Value of its kind");
        return;
    }
    if (!m_frames.empty() && key.m_time < m_maxTime) xml.GetPlace().Warn("this key frame lies before the one above it");
    constexpr size_t kUsualKeys = 5;
    if (m_frames.empty()) m_frames.reserve(kUsualKeys);
    // A key goes behind those with the same time. With values 0 at 0 s, 5 at 1 s and 9 at 1 s, the
    // property nears 5 and jumps to 9 at 1 s.
    m_frames.insert(std::ranges::upper_bound(m_frames, key.m_time, {}, &AnimKeyFrame<T>::m_time), key);
    m_minTime = m_frames.front().m_time;
    m_maxTime = m_frames.back().m_time;
}

template <class T>
void Animation<T>::LinkupRefProps([[maybe_unused]] const ObjectList& objects) {
    if constexpr (std::is_same_v<T, ElementRef>) {
        for (AnimKeyFrame<T>& key : m_frames) objects.Link(key.m_value, *this);
    }
}

template <class T>
bool Animation<T>::SetTarget(AnimatedProperty property) {
    // Two cases give false: the property holds another kind of value, or the pointer is of the
    // right kind but null.
    T** storage = std::get_if<T*>(&property);
    m_target = storage ? *storage : nullptr;
    return m_target != nullptr;
}

template <class T>
bool Animation<T>::FindKeyFrame() {
    // This is the first key later than the play head, so the one before it is at or before the
    // head. Without keys, begin and end are the same and the search fails too.
    const auto next = std::ranges::upper_bound(m_frames, GetTime(), {}, &AnimKeyFrame<T>::m_time);
    if (next == m_frames.begin()) return false;
    m_key = next[-1];
    // Behind the last key stands a made-up one at infinity with the same value: the share becomes
    // 0 and the value stays.
    m_next = next != m_frames.end() ? *next : AnimKeyFrame<T>{std::numeric_limits<float>::infinity(), m_key.m_value};
    return true;
}

template <class T>
inline void Animation<T>::GetCurrentValue() {
    // The pair found last time is used while the head stays within it. Both times start at 0,
    // which no head can lie between, so the first call searches. A found pair has two different
    // times, so the division below is never by 0.
    const bool sameKeys = GetTime() >= m_key.m_time && GetTime() < m_next.m_time;
    if (!m_target || !(sameKeys || FindKeyFrame())) return;
    const float share = (GetTime() - m_key.m_time) / (m_next.m_time - m_key.m_time);
    *m_target = m_discrete ? m_key.m_value : KeyKind<T>::Interpolate(m_key.m_value, m_next.m_value, share);
}

template <class T>
bool Animation<T>::Play(float step) {
    // The head moves before the value is written, so the step that ends the track also writes its
    // end value.
    const bool over = AddAnimTime(step);
    GetCurrentValue();
    return over;
}

// The templates' bodies are only in this source file, so each kind in AnimatedProperty needs its
// line here as well as its KeyKind.
template class Animation<float>;
template class Animation<int>;
template class Animation<RwRGBA>;
template class Animation<RwV2d>;
template class Animation<MarginData>;
template class Animation<EVisibility>;
template class Animation<ElementRef>;

}  // namespace Plova
