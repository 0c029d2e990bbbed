// A track: the key frames of one property, and a play head. Times are seconds.
//
// Between two keys the value moves in a straight line; before the first one the property is left alone.
#pragma once

#include <cstddef>
#include <vector>

#include "game/UI/Plova/Animation/AnimatedProperty.h"
#include "game/UI/Plova/UIObject.h"

namespace Plova {

class IAnimation : public UIObject {
public:
    void LoadProps(const XAMLElement& xml) override;

    float GetTime() const { return m_curTime; }
    float GetStartTime() const { return m_begTime; }  // only kept: it delays nothing
    float GetMinTime() const { return m_minTime; }
    float GetMaxTime() const { return m_maxTime; }
    void SetUseTargetTime(bool use, float time);
    void SetAnimTime(float time) { m_curTime = time; }

    // False when that is no place for this track's kind of value.
    virtual bool SetTarget(AnimatedProperty property) = 0;
    // Moves the play head and writes the value there. True when it has reached its end or its target that way.
    virtual bool Play(float step) = 0;

protected:
    bool AddAnimTime(float step);

    float m_minTime = 0, m_maxTime = 0;

private:
    bool m_useTargetTime = false;
    float m_begTime = 0, m_curTime = 0, m_targetTime = 0;
};

template <class T>
struct AnimKeyFrame {
    float m_time = 0;
    T m_value{};
};

template <class T>
class Animation final : public IAnimation {
public:
    explicit Animation(bool discrete = false) : m_discrete(discrete) {}

    bool CanAddData(const XAMLElement& xml) const override;
    void AddData(const XAMLElement& xml) override;
    void LinkupRefProps(const ObjectList& objects) override;
    bool SetTarget(AnimatedProperty property) override;
    bool Play(float step) override;

private:
    bool FindKeyFrame();  // false before the first
    void GetCurrentValue();

    bool m_discrete;                // it holds each value until the next key
    AnimKeyFrame<T> m_key, m_next;  // around the play head; behind the last key its value goes on for ever
    std::vector<AnimKeyFrame<T>> m_frames;
    T* m_target = nullptr;
};

}  // namespace Plova
