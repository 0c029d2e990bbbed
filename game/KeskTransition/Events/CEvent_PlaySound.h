// Plays a sound where the character stands. The zone plays it, so that it may outlast the character.
#pragma once

#include <optional>

#include "game/KeskTransition/Events/CSMEvent.h"
#include "game/KeskTransition/RwSTAnim_Expression.h"
#include "game/System/Audio/EventSource.h"

namespace StateTransition {

class CEvent_PlaySound : public CSMEvent {
public:
    void StopSound();

private:
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    const char* m_soundName = nullptr;
    std::optional<RwSTAnim_Expression> m_pExpression;  // it plays only while this holds
    bool m_bStopOnExit = false, m_bOneAtATime = false;
    RWS::WeakPtr<Audio::EventSource> mSoundHandle;  // the last that it started
};

}  // namespace StateTransition
