#include "game/KeskTransition/Events/CEvent_PlaySound.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"

namespace StateTransition {

static Audio::CAudioRelay* GetActiveRelay() { return CZoneManager::GetInstance()->GetActiveZone(); }

bool CEvent_PlaySound::ReadSettings(const KeskPropertyGroup& group) {
    if (*group.GetSafePropertyAsText("Variable Name", "")) m_pExpression.emplace(group);
    return ReadProperties(group, {
                                     {"Sound Event", m_soundName},
                                     {"Stop On Exit", m_bStopOnExit},
                                     {"One at a time", m_bOneAtATime},
                                 });
}

void CEvent_PlaySound::Fire() {
    CSMEvent::Fire();
    Audio::CAudioRelay* relay = GetActiveRelay();
    if (!relay || !m_soundName || (m_pExpression && !m_pStateMachine->EvaluateSTEExpression(*m_pExpression))) return;
    if (!m_bOneAtATime || !mSoundHandle || !relay->IsSoundPlayingOrInPlayingState(mSoundHandle.GetNativePointer())) {
        const RwV3d* place = GetOwner() ? GetOwner()->GetPosition() : nullptr;
        mSoundHandle = relay->PlaySound(m_soundName, place, Audio::Channel::Free, false, true);
    }
    if (m_bStopOnExit) m_pStateMachine->AddStopSound(this);
}

void CEvent_PlaySound::StopSound() {
    Audio::CAudioRelay* relay = GetActiveRelay();
    Audio::EventSource* sound = mSoundHandle.GetNativePointer();
    if (!relay || !sound) return;
    if (relay->IsSoundPlayingOrInPlayingState(sound)) relay->StopSound(sound);
    mSoundHandle = nullptr;
}

}  // namespace StateTransition
