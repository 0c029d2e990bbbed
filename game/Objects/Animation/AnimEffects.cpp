// CAnimBehaviour: the effects that belong to it and to its animations. None is shown yet.
#include "game/Objects/Animation/CAnimBehaviour.h"

namespace Animation {

void CAnimBehaviour::GetEffectsCallbacks(Effects::SFX_instance_callbacks&) {}
void CAnimBehaviour::AddEffectType(const Effects::SFX_add_info*) {}
void CAnimBehaviour::UpdateSFX() {}
void CAnimBehaviour::AddAnimSFX(S_AnimInfo*) {}
void CAnimBehaviour::DestroyAnimSFX(S_AnimInfo*) {}
void CAnimBehaviour::DestroyConstantSFX() {}
void CAnimBehaviour::DestroyCurrentSFX(bool) {}
void CAnimBehaviour::KillCurrentSFX() {}
void CAnimBehaviour::DisconnectSFXInstances() {}
void CAnimBehaviour::DisconnectSFXSystem() {}
void CAnimBehaviour::ShowConstantSfx(bool) {}
void CAnimBehaviour::TurnRootEffects() {}
void CAnimBehaviour::CreateHitEffect(const RwV3d*, const RwV3d*, bool, const char*) {}

}  // namespace Animation
