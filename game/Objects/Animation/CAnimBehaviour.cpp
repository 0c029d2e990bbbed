/*
 * Binds a clump's skeleton to the shared animation list and to its mounts, effects, bounds and own
 * player. The constructor takes the hierarchy and prepares the interpolators; HandleAttributes
 * then brings in animations, effects and mount settings. A running tick goes either to Update or
 * to SkippingUpdate. The bone functions know a model without a skeleton by its null mHierarchy.
 */
#include "game/Objects/Animation/CAnimBehaviour.h"

#include "game/Objects/Animation/CBoundsUpdater.h"
#include "game/Objects/Animation/CallbackRegister.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/StringHash.h"
#include "platform/rw/anim/RpHAnim.h"

namespace Animation {

const RWS::ClassId CAnimBehaviour::kClassId = RegisterClassName("CAnimBehaviour");

const RWS::AttributeTable<CAnimBehaviour> CAnimBehaviour::kAttributes = {
    {0, &CAnimBehaviour::mVEBoneTag},
    {1, 2 * kNumMounts, &CAnimBehaviour::ReadMount},
};

CAnimBehaviour::CAnimBehaviour(const RWS::CAttributePacket& packet) : CClumpWithCollision(packet), mAttr(packet) {
    AlwaysForceUpdate(true);
    mHierarchy = GetClump() ? RWS::Utils::GetClumpHierarchy(GetClump()) : nullptr;
    // Leaving here keeps both pool interpolators and m_BoundsUpdater null; the destructor and
    // Update test for that.
    if (!mHierarchy) return;
    RWS::Utils::SetClumpHierarchy(GetClump(), mHierarchy);
    SetHierarchySpace(E_LocalSpace);
    mTargetInterpolator = mHierarchy->currentAnim;
    RtAnimInterpolatorSetAnimLoopCallBack(mTargetInterpolator, InterpolatorLoopCB, this);
    // Both sides of a blend get as many nodes, and keyframes as large, as the skeleton's own
    // interpolator has. All three carry this object as callback data, so a loop in any of them
    // reaches it.
    for (S_Interpolator& side : mInterpolators) {
        cAnimInterpolatorPool::GetInst()->Acquire(side.interpolator, mHierarchy->numNodes,
                                                  mTargetInterpolator->maxInterpKeyFrameSize);
        RtAnimInterpolatorSetAnimLoopCallBack(side.interpolator, InterpolatorLoopCB, this);
    }
    // GetBoneMatrix hands out pointers into this array, so it must hold valid matrices before the
    // first pose is made.
    for (int i = 0; i < mHierarchy->numNodes; ++i) RwMatrixSetIdentity(&mHierarchy->matrixArray[i]);
    m_BoundsUpdater = OwnedPtr(CBoundsUpdater::CreateFromClump(GetClump()));
}

CAnimBehaviour::~CAnimBehaviour() {
    DestroyCurrentSFX(true);
    DisconnectSFXSystem();
    if (CallbackRegister::Instance()) CallbackRegister::Instance()->Unregister(this);
    // The global list finds cutscene animations by their owner's address, so no pointer to this
    // object may stay in it. The animations themselves remain listed.
    gAnimManager.ForgetOwner(this);
    for (S_Interpolator& side : mInterpolators) {
        if (side.interpolator) cAnimInterpolatorPool::GetInst()->Release(side.interpolator);
    }
}

void CAnimBehaviour::HandleAttributes(const RWS::CAttributePacket& packet) {
    CClumpWithCollision::HandleAttributes(packet);
    // All animations first: effects look for theirs.
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) { AddAnimation(&resource.GetId()); });
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        const char* type = resource.GetType();
        if (UTILS::StringsEqual(type, "rwID_CLUMP") || UTILS::StringsEqual(type, "UVA")) return;
        AddEffectResource(resource.GetId());
    });
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CAnimBehaviour::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpWithCollision::PostCreate(packet);
    InitMounts();
    CreateConstantSFX();
}

void CAnimBehaviour::HandleEvents(RWS::CMsg& msg) {
    CClumpWithCollision::HandleEvents(msg);
    if (msg != RWS::iMsgRunningTick) return;
    const float seconds = static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick;
    if (ShouldSkipUpdate()) {
        SkippingUpdate(seconds);
    } else {
        Update(seconds);
    }
}

// A state graph starts the effects of its animations by itself.
void CAnimBehaviour::Update(float) {
    if (m_ownPlayerLeads) UpdateSFX();
    if (m_BoundsUpdater) m_BoundsUpdater->Update();
}

void CAnimBehaviour::SkippingUpdate(float seconds) {
    // With a tick of 0.04 s, a modifier of 0.5 and a scaler of 1, the player advances by 0.02 s.
    Advance(seconds * GetAnimTimeModifier());
    // Asked after Advance, so an animation that stopped in this very step starts no more effects.
    if (m_ownPlayerLeads && IsAnyAnimPlaying()) UpdateSFX();
}

void CAnimBehaviour::PostUpdate(float) {
    UpdateMounts();
    SendMounts();
}

void CAnimBehaviour::AddAnimation(const RWSGUID* resourceId) {
    // The manager refuses a clump resource, and that refusal leads on to taking the character's
    // name from it. Once mClumpName is filled, later refusals end here, so the first name stays.
    if (gAnimManager.AddAnimation(resourceId, mHierarchy, this) != E_ANIM_ADD_FAILED || mClumpName[0]) return;
    const RWS::CResource* resource = resourceId ? RWS::CResourceManager::FindById(*resourceId) : nullptr;
    if (resource && UTILS::StringsEqual(resource->GetType(), "rwID_CLUMP")) {
        ProcessClumpName(resource->GetName(), mClumpName);
    }
}

void CAnimBehaviour::AddZonalAnimation(const RWSGUID* resourceId) {
    AddAnimation(resourceId);
    if (resourceId) AddEffectResource(*resourceId);
}

// An unknown name gives kNoAnim, which ClearAnim ignores. A known one is gone for everybody, since
// the list is shared.
void CAnimBehaviour::RemoveAnimation(const char* name) { gAnimManager.ClearAnim(GetAnimationID(name)); }

RtAnimAnimation* CAnimBehaviour::GetAnimationData(uint32_t id) const {
    return id == kNoAnim ? nullptr : gAnimManager.GetAnimationData(id);
}

float CAnimBehaviour::GetAnimDuration(uint32_t id) const {
    const RtAnimAnimation* anim = GetAnimationData(id);
    return anim ? anim->duration : 0;
}

int CAnimBehaviour::GetBoneReference(uint32_t tag) const {
    return mHierarchy ? RpHAnimIDGetIndex(mHierarchy, static_cast<RwInt32>(tag)) : -1;
}

RwMatrix* CAnimBehaviour::GetBoneMatrix(uint32_t reference) const {
    // The -1 of GetBoneReference becomes 0xFFFFFFFF here and fails the range test. With 60 nodes,
    // 59 is the last valid reference.
    const bool known = mHierarchy && reference < static_cast<uint32_t>(mHierarchy->numNodes);
    return known ? &mHierarchy->matrixArray[reference] : nullptr;
}

bool CAnimBehaviour::GetBoneMatrix(uint32_t reference, RwMatrix& matrix) const {
    const RwMatrix* bone = GetBoneMatrix(reference);
    if (bone) matrix = *bone;
    return bone != nullptr;
}

void CAnimBehaviour::SetHierarchySpace(E_AnimHierarchySpace space) {
    if (!mHierarchy) return;
    // World space is merely the absence of this flag, so it is masked out first and the other
    // flags come through unchanged.
    const RwInt32 others = RpHAnimHierarchyGetFlags(mHierarchy) & ~rpHANIMHIERARCHYLOCALSPACEMATRICES;
    RpHAnimHierarchySetFlags(mHierarchy, space == E_LocalSpace ? others | rpHANIMHIERARCHYLOCALSPACEMATRICES : others);
}

}  // namespace Animation
