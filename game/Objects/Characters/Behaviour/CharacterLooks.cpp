// CCharacterBehaviour: how much of it is seen, its effects and its bones.
#include <algorithm>
#include <cmath>

#include "game/Objects/Animation/CallbackRegister.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"

namespace Characters {

void CCharacterBehaviour::SetAlpha(float alpha) {
    CClumpBehaviour::SetAlpha(alpha);
    SetConstSFXAlpha(alpha);
}

void CCharacterBehaviour::SetConstSFXAlpha(float alpha) {
    const auto opacity = static_cast<RwUInt8>(std::clamp(TruncToInt(alpha * 255), 0, 255));
    for (const Effects::SFX_instance* effect : m_ConstantEffects) {
        const RpClump* clump = Effects::SFXManager::Instance()->GetClump(effect);
        if (!clump) continue;
        for (RpAtomic* atomic : clump->atomics) RpAtomicSetAlpha(atomic, opacity);
    }
}

// The hero whom the camera follows gets out of its way. The dead have a fade of their own.
void CCharacterBehaviour::OnCameraAlpha(RWS::CMsg& msg) {
    const auto* alpha = static_cast<const float*>(msg.pData);
    if (!alpha || !IsUnderControl() || m_isDying) return;
    const CCharacterBehaviour* first = GetPlayerPointer();
    SetAlpha(!first || first == this ? *alpha : 1);
}

Effects::SFX_instance* CCharacterBehaviour::CreateSFX(Effects::SFX_type* type, uint32_t flags,
                                                      const Effects::SFX_instance_callbacks* callbacks) {
    RWS_ASSERT(type, "Effect handle invalid");
    RWS_ASSERT(Effects::SFXManager::Exists(), "SFXManager is NULL!");
    if (!type || !Effects::SFXManager::Exists()) return nullptr;
    Effects::SFX_instance_callbacks own;
    if (!callbacks) GetEffectsCallbacks(own);
    const Effects::SFX_instance_list* made = Effects::SFXManager::Instance()->CreateSFX(
        type, GetZone(), callbacks ? *callbacks : own, static_cast<uint8_t>(flags), false, GetMatrix());
    return made->m_num_handles > 0 ? made->m_handles[0] : nullptr;
}

void CCharacterBehaviour::GetEffectsCallbacks(Effects::SFX_instance_callbacks& callbacks) {
    CAnimBehaviour::GetEffectsCallbacks(callbacks);
    callbacks.p_visibleCallback = GetIsVisibleStatic;
}

bool CCharacterBehaviour::GetIsVisibleStatic(void* animBehaviour) {
    const auto* character = static_cast<CCharacterBehaviour*>(Animation::FindAnimBehaviour(animBehaviour));
    return character && character->GetIsVisible();
}

bool CCharacterBehaviour::GetBoneMatrixWorld(uint32_t tag, RwMatrix& matrix) const {
    RwMatrixSetIdentity(&matrix);
    const RwMatrix* bone = GetBoneMatrix(GetBoneReference(tag));
    if (bone) RwMatrixMultiply(&matrix, bone, GetMatrix());
    return bone != nullptr;
}

void CCharacterBehaviour::BoneSetLocalTransform(uint32_t tag, const RwMatrix& matrix) {
    const int bone = GetBoneReference(tag);
    RwMatrix rigid;
    RwMatrixOrthoNormalize(&rigid, &matrix);
    RtQuat rotation;
    if (bone < 0 || !RtQuatConvertFromMatrix(&rotation, &rigid)) return;
    auto* key = static_cast<RpHAnimInterpFrame*>(RtAnimInterpolatorGetFrame(GetAnimHierarchy()->currentAnim, bone));
    key->q = rotation;
    key->t = rigid.pos;
    RpHAnimHierarchyUpdateMatrices(GetAnimHierarchy());
}

void CCharacterBehaviour::BoneSetWorldTransform(uint32_t tag, const RwMatrix& matrix) {
    constexpr float kLargestError = 0.01f;
    RwMatrix present, toBone, toParent, local;
    if (!GetBoneMatrixWorld(tag, present) || !RwMatrixInvert(&toBone, &present)) return;
    // The frames don't move with the bones: the way into the parent's space leads through the bone's own.
    RtAnimKeyFrameApply(GetAnimHierarchy()->currentAnim, &toParent, GetBoneReference(tag));
    RwMatrixMultiply(&local, &matrix, &toBone);
    RwMatrixMultiply(&local, &local, &toParent);
    if (_rwMatrixNormalError(&local) <= kLargestError && _rwMatrixOrthogonalError(&local) <= kLargestError) {
        BoneSetLocalTransform(tag, local);
    }
}

void CCharacterBehaviour::OrientLimbTowardPos(uint32_t limbTag, uint32_t endTag, const NVec3& target, float weight) {
    if (!GetAnimHierarchy()) return;
    RpHAnimHierarchyUpdateMatrices(GetAnimHierarchy());
    RwMatrix limb, end;
    if (!GetBoneMatrixWorld(limbTag, limb) || !GetBoneMatrixWorld(endTag, end)) return;
    NVec3 along = NVec3(end.pos) - NVec3(limb.pos), wanted = target - NVec3(limb.pos);
    along.Normalize();
    wanted.Normalize();
    NVec3 normal = along.CrossProduct(wanted);
    if (!(normal.SquaredLength() > 0)) return;  // one of the two has no direction, or there is no plane to turn in
    normal.Normalize();

    // A share of the angle, not a blend of two matrices: that would lose the character's size.
    const float degrees = std::acos(std::clamp(along.DotProduct(wanted), -1.0f, 1.0f)) / RWS::Utils::DegToRad(1);
    const RwV3d axis = normal, joint = limb.pos;
    RwMatrixRotate(&limb, &axis, degrees * std::clamp(weight, 0.0f, 1.0f), rwCOMBINEPOSTCONCAT);
    limb.pos = joint;
    BoneSetWorldTransform(limbTag, limb);
}

}  // namespace Characters
