// A named set of tracks that play by one clock. It ends when its last track has ended.
//
// The callback of a run comes once: at its end, or when it is stopped or started anew. It may start this storyboard
// again. Tracks that found no target are reported and left out; without any, a run ends at its first update.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/UI/Plova/Animation/AnimPlayback.h"
#include "game/UI/Plova/Animation/AnimatedProperty.h"
#include "game/UI/Plova/UIObject.h"

namespace Plova {

class IAnimation;

// The property that a track's "Storyboard.TargetProperty" names, or EAnimProp_Null.
EAnimatableProps EncodeAnimTargetPropRef(const XAMLElement& track);
bool IsExactPropertyPath(const XAMLElement& track, EAnimatableProps property);

class Storyboard : public UIObject {
public:
    void LoadProps(const XAMLElement& xml) override;
    bool AddChild(const XAMLElement& xml, UIObject& object) override;
    void LoadAttachedProps(const XAMLElement& xml, UIObject& child) override;
    void LinkupRefProps(const ObjectList& objects) override;

    uint32_t GetNameHash() const { return m_nameHash; }
    const char* GetNameString() const { return m_nameString.c_str(); }
    float GetMaxAnimTime() const { return m_maxAnimTime; }
    uint32_t GetNumberPlaying() const { return m_numPlaying; }
    bool IsRunning() const { return m_running; }

    void StartAnim(const AnimPlayback& playback);  // writes the first values at once
    void SetPlayMode(EAnimPlayMode mode, bool loop, bool rewind);
    void SetPlaySpeed(float speed) { m_playSpeed = speed; }
    void PauseAnim(float position);  // outside 0 to 1: where it is
    void StopAnim() { End(true); }
    void Abandon();  // stops without a word
    void UpdateAnims(float seconds);

private:
    struct AnimData {
        IAnimation* pAnimation;
        ElementRef pTarget;
        EAnimatableProps property = EAnimProp_Null;
        bool isPlaying = false;
    };

    void Seek(float time);
    void Rewind() { Seek(m_animForwards ? 0 : m_maxAnimTime); }
    void StepTracks(float step);
    void End(bool stopped);

    uint32_t m_nameHash = 0;
    std::string m_nameString;
    std::vector<AnimData> m_animations;
    float m_maxAnimTime = 0;
    float m_time = 0;
    uint32_t m_numPlaying = 0;
    EAnimPlayMode m_playMode = EAnimPlay_Forwards;
    float m_playSpeed = 0;
    AnimCallback m_currCallback = nullptr;
    void* m_currUserData = nullptr;
    bool m_running = false, m_isLooping = false, m_animForwards = true, m_pingPonged = false, m_paused = false;
};

}  // namespace Plova
