/*
 * Runs a group of tracks together and reports the end of each run to one callback. While loading,
 * AddChild appends a track and LoadAttachedProps completes that same entry; LinkupRefProps then
 * finds the targets. StartAnim prepares a run, and each UpdateAnims steps the tracks until none is
 * playing, then turns round, rewinds or ends. Seek and StepTracks keep m_numPlaying equal to the
 * number of entries marked as playing.
 */
#include "game/UI/Plova/Animation/Storyboard.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "game/UI/Plova/Animation/Animation.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

namespace {

// In the order of EAnimatableProps. The numbers are places in a group of scale, skew, rotation and translation.
constexpr std::string_view kPropertyPaths[EAnimProp_MAX] = {
    "(UIElement.Opacity)",
    "(SolidColorBrush.Color)",
    "(PlovaCustomControls:PlovaImage.Tint).(SolidColorBrush.Color)",
    "(UIElement.RenderTransform).(TransformGroup.Children)[0].(ScaleTransform.ScaleX)",
    "(UIElement.RenderTransform).(TransformGroup.Children)[0].(ScaleTransform.ScaleY)",
    "(UIElement.RenderTransform).(TransformGroup.Children)[2].(RotateTransform.Angle)",
    "(UIElement.RenderTransform).(TransformGroup.Children)[3].(TranslateTransform.X)",
    "(UIElement.RenderTransform).(TransformGroup.Children)[3].(TranslateTransform.Y)",
    "(PlovaCustomControls:PlovaImage.MinUV)",
    "(PlovaCustomControls:PlovaImage.MaxUV)",
    "(FrameworkElement.Margin)",
    "(UIElement.Visibility)",
    "(FrameworkElement.Width)",
    "(FrameworkElement.Height)",
    "(UIElement.RenderTransformOrigin)",
    "(PlovaCustomControls:PlovaImageSequence.DisplayFrame)",
    "(PlovaCustomControls:PlovaButton.NavUp)",
    "(PlovaCustomControls:PlovaButton.NavDown)",
    "(PlovaCustomControls:PlovaButton.NavLeft)",
    "(PlovaCustomControls:PlovaButton.NavRight)",
    "(Panel.ZIndex)",
};

std::string_view GetPropertyPath(const XAMLElement& track) {
    const char* path = track.GetAttribute("Storyboard.TargetProperty");
    return path ? path : "";
}

}  // namespace

// Each known path is looked for anywhere within the track's text, so the text may hold more than
// the path. A missing attribute counts as an empty text, in which none is found.
EAnimatableProps EncodeAnimTargetPropRef(const XAMLElement& track) {
    const std::string_view path = GetPropertyPath(track);
    const auto names = [path](int property) { return path.find(kPropertyPaths[property]) != path.npos; };
    for (int property = 0; property < EAnimProp_MAX; ++property) {
        if (!names(property)) continue;
        // The tint's path contains the colour's.
        return property == EAnimProp_Color && names(EAnimProp_Tint) ? EAnimProp_Tint : EAnimatableProps(property);
    }
    return EAnimProp_Null;
}

// The property must lie below EAnimProp_MAX: the table has no path for EAnimProp_Null.
bool IsExactPropertyPath(const XAMLElement& track, EAnimatableProps property) {
    return GetPropertyPath(track) == kPropertyPaths[property];
}

void Storyboard::LoadProps(const XAMLElement& xml) {
    SerialiseNameHash(xml, "x:Key", m_nameHash);
    if (!SerialiseString(xml, "x:Key", m_nameString)) GetPlace().Warn("a storyboard needs an x:Key");
}

bool Storyboard::AddChild(const XAMLElement& xml, UIObject& object) {
    auto* track = dynamic_cast<IAnimation*>(&object);
    if (!track || IsAttachedProperty(xml)) return false;
    m_animations.push_back({track, {}});
    return true;
}

void Storyboard::LoadAttachedProps(const XAMLElement& xml, UIObject&) {
    // This relies on AddChild having just accepted the track. Otherwise the last entry would be
    // another track's, or there would be none.
    m_animations.back().pTarget = EncodeIntraGraphRef(xml, "Storyboard.TargetName");
    m_animations.back().property = EncodeAnimTargetPropRef(xml);
}

void Storyboard::LinkupRefProps(const ObjectList& objects) {
    m_maxAnimTime = 0;
    // The length is taken before tracks are dropped, so a track without a target still counts and
    // the others keep their timing.
    for (const AnimData& data : m_animations) m_maxAnimTime = std::max(m_maxAnimTime, data.pAnimation->GetMaxTime());
    std::erase_if(m_animations, [&](const AnimData& data) {
        IAnimation& track = *data.pAnimation;
        UIElement* target = objects.DecodeIntraGraphPointer(data.pTarget.hash);
        if (target && track.SetTarget(target->GetAnimatedProperty(data.property))) return false;
        track.GetPlace().Fail(target ? "the track's target has no such property with this kind of value"
                                     : "UI::Storyboard::LinkupRefProps - Failed to find element");
        return true;
    });
}

void Storyboard::StartAnim(const AnimPlayback& playback) {
    // End forgets the callback before it calls it, so the second call is silent unless the first
    // one's callback began a new run.
    End(true);
    End(true);  // its callback may have started another run
    // Seek marks tracks as playing only during a run, so this must be set before it. The direction
    // is reset because ping-pong mode keeps whatever it finds.
    m_running = true;
    m_animForwards = true;
    m_pingPonged = m_paused = false;
    SetPlayMode(playback.mode, playback.loop, false);
    SetPlaySpeed(playback.speed);
    m_currCallback = playback.cb;
    m_currUserData = playback.pCbData;

    // Shares count in the direction of play, so the mode must be set by now. With a length of 2 s,
    // 0.25 means 0.5 s forwards and 1.5 s backwards.
    const auto toTime = [this](float share) { return (m_animForwards ? share : 1 - share) * m_maxAnimTime; };
    for (const AnimData& data : m_animations) {
        data.pAnimation->SetUseTargetTime(playback.useTargetTime, toTime(playback.targetTime));
    }
    Seek(toTime(std::clamp(playback.posOffset, 0.0f, 1.0f)));
    // A step of 0 writes values but ends no track, so the new callback can't be called from here.
    StepTracks(0);
}

void Storyboard::SetPlayMode(EAnimPlayMode mode, bool loop, bool rewind) {
    const bool wasForwards = m_animForwards;
    m_playMode = mode;
    m_isLooping = loop;
    if (mode != EAnimPlay_PingPong) {
        m_animForwards = mode == EAnimPlay_Forwards;
        m_paused = false;
    }
    if (rewind) {
        Rewind();
    } else if (m_animForwards != wasForwards) {
        Seek(m_time);  // tracks that had ended have their way back to go
    }
}

void Storyboard::PauseAnim(float position) {
    m_paused = true;
    // This share counts from the storyboard's beginning, also when it plays backwards: 0.5 of 3 s
    // is 1.5 s. The values there are written by the next update, which steps by 0 during a pause.
    if (position >= 0 && position <= 1) Seek(position * m_maxAnimTime);
}

void Storyboard::Abandon() {
    // With the callback gone, End has nobody to tell.
    m_currCallback = nullptr;
    End(true);
}

void Storyboard::UpdateAnims(float seconds) {
    if (!m_running) return;
    StepTracks(m_paused ? 0 : (m_animForwards ? seconds : -seconds) * m_playSpeed);
    if (m_numPlaying > 0) return;
    // The first end sets m_pingPonged and sends the tracks back; the second finds it set and ends
    // the run, unless it loops.
    if (m_playMode == EAnimPlay_PingPong && (!m_pingPonged || m_isLooping) && !m_animations.empty()) {
        m_pingPonged = !m_pingPonged;
        m_animForwards = !m_animForwards;
        Rewind();
    } else if (m_isLooping) {
        Rewind();
    } else {
        End(false);
    }
}

// This moves the heads and wakes tracks that had ended, but writes no values: that is left to the
// next StepTracks.
void Storyboard::Seek(float time) {
    m_time = time;
    for (AnimData& data : m_animations) {
        data.pAnimation->SetAnimTime(time);
        data.isPlaying = m_running;
    }
    m_numPlaying = m_running ? static_cast<uint32_t>(m_animations.size()) : 0;
}

void Storyboard::StepTracks(float step) {
    // Each track has its own head, which stops at that track's end. This common time goes on, so
    // that a change of direction can put them all back in step.
    m_time = std::clamp(m_time + step, 0.0f, m_maxAnimTime);
    for (AnimData& data : m_animations) {
        if (!data.isPlaying || !data.pAnimation->Play(step)) continue;
        data.isPlaying = false;
        --m_numPlaying;
    }
}

void Storyboard::End(bool stopped) {
    m_running = false;
    m_numPlaying = 0;
    // Callback and user data are cleared before the call, and nothing is touched after it, because
    // the callback may start this storyboard again.
    if (const AnimCallback callback = std::exchange(m_currCallback, nullptr)) {
        callback(GetNameString(), stopped, std::exchange(m_currUserData, nullptr));
    }
}

}  // namespace Plova
