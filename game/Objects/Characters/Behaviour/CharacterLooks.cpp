// CCharacterBehaviour: how much of it is seen, its effects and its bones. Only animations move those yet.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CCharacterBehaviour::SetAlpha(float alpha) {
    CClumpBehaviour::SetAlpha(alpha);
    SetConstSFXAlpha(alpha);
}

void CCharacterBehaviour::SetConstSFXAlpha(float) {}

Effects::SFX_instance* CCharacterBehaviour::CreateSFX(Effects::SFX_type*, uint32_t,
                                                      const Effects::SFX_instance_callbacks*) {
    return nullptr;
}

void CCharacterBehaviour::GetEffectsCallbacks(Effects::SFX_instance_callbacks& callbacks) {
    CAnimBehaviour::GetEffectsCallbacks(callbacks);
}

bool CCharacterBehaviour::GetBoneMatrixWorld(uint32_t tag, RwMatrix& matrix) const {
    RwMatrixSetIdentity(&matrix);
    const RwMatrix* bone = GetBoneMatrix(GetBoneReference(tag));
    if (bone) RwMatrixMultiply(&matrix, bone, GetMatrix());
    return bone != nullptr;
}

void CCharacterBehaviour::BoneSetLocalTransform(uint32_t, const RwMatrix&) {}
void CCharacterBehaviour::BoneSetWorldTransform(uint32_t, const RwMatrix&) {}
void CCharacterBehaviour::OrientLimbTowardPos(uint32_t, uint32_t, const NVec3&, float) {}

}  // namespace Characters
