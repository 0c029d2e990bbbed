/*
 * Plays the change from one hero to another as two effects and a sound. Each object enters itself
 * in a static table by its player's number, and the static Swap finds it there by pad and starts
 * the show. From then on each tick lays a path between the two heroes anew and moves the first
 * effect along it, until that has arrived and the second has finished. The heroes are held by weak
 * pointers, so the show also ends when one of them goes.
 */
#include "game/Objects/Characters/CharacterEffects/CCharacterSwap.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/math/RpSpline.h"

namespace Characters {

static constexpr int kNumSwapPathPoints = 5;

const RWS::ClassId CCharacterSwap::kClassId = RWS::CClassFactory::Registrar<CCharacterSwap>("CCharacterSwap");

// The last two rows are messages, handled through the same table. The object outlives the zones,
// so it has to be told when one is deactivated.
const RWS::AttributeTable<CCharacterSwap> CCharacterSwap::kAttributes = {
    {0, RWS::TextOrNull<&CCharacterSwap::mSwapTransitionEffectName>},
    {1, RWS::TextOrNull<&CCharacterSwap::mSwapTargetEffectName>},
    {2, &CCharacterSwap::mTransitionEffectSpeed},
    {3, &CCharacterSwap::mPlayerNumber},
    {4, RWS::TextOrNull<&CCharacterSwap::mSoundEffectName>},
    {RWS::iMsgRunningTick, &CCharacterSwap::Tick},
    {ZoneMsg::ZoneDeactivate, &CCharacterSwap::End},
};

CCharacterSwap::CCharacterSwap() {
    // Zeros only give the spline its size: Tick sets all five points before it asks for a
    // position.
    const RwV3d points[kNumSwapPathPoints] = {};
    m_spline = RpSplineCreate(kNumSwapPathPoints, rpSPLINETYPEOPENLOOPBSPLINE, points);
}

CCharacterSwap::~CCharacterSwap() {
    // Clears just the slots that hold this object, so one that never registered leaves the others'
    // entries alone.
    std::replace(mInstancePl, mInstancePl + kNumSlots, this, static_cast<CCharacterSwap*>(nullptr));
    RpSplineDestroy(m_spline);
}

void CCharacterSwap::HandleAttributes(const RWS::CAttributePacket& packet) {
    // Has to come first: the resources below are matched against the names that it reads.
    Entity::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        // True means that the name matched, even if no effect could be added. The resource is then
        // not tried as the target effect, so with equal names the transition takes it.
        const auto take = [&](const char* name, Effects::SFX_type*& type) {
            if (!name || !UTILS::StringsEqual(resource.GetName(), name)) return false;
            const Effects::SFX_add_info* added = Effects::SFXManager::Instance()->AddSFX(&resource);
            if (added) type = added->m_resource_animation[0].m_type;
            return true;
        };
        if (!take(mSwapTransitionEffectName, mSFXTypeHandleTransition))
            take(mSwapTargetEffectName, mSFXTypeHandleTarget);
    });
}

void CCharacterSwap::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    // Players count from 1 and pads from 0: player 1 is in slot 0, where Swap looks for pad 0. The
    // default 0 registers nothing.
    if (mPlayerNumber < 1 || mPlayerNumber > kNumSlots) return;
    RWS_ASSERT(!mInstancePl[mPlayerNumber - 1], "Doubled character swap setup for one player!");
    mInstancePl[mPlayerNumber - 1] = this;
}

void CCharacterSwap::Swap(uint32_t pad, CCharacterBehaviour* source, CCharacterBehaviour* target) {
    if (pad < kNumSlots && mInstancePl[pad] && source && target) mInstancePl[pad]->Begin(source, target);
}

void CCharacterSwap::Begin(CCharacterBehaviour* source, CCharacterBehaviour* target) {
    const auto restart = [](Sfx::EffectWrapper& effect, Effects::SFX_type* type, bool loop, const NVec3& position) {
        // A new swap may begin while the last is still showing, so the old effect is stopped
        // before its wrapper is set up again.
        effect.Stop(true);
        if (effect.Setup(type, nullptr)) effect.Start(CZoneManager::GetInstance()->GetActiveZone(), loop, false);
        effect.SetPosition(position);
    };
    const NVec3 from = source->GetNVecPos(), to = target->GetNVecPos();
    NVec3 direction = to - from;
    direction.Normalize();
    mIsActive = true;
    restart(mTransitionEffectWrapper, mSFXTypeHandleTransition, true, from);
    mTransitionEffectWrapper.SetDirection(direction);
    mTransitionEffectPos = 0;
    restart(mTargetEffectWrapper, mSFXTypeHandleTarget, false, to);
    // Both are set before the sound is played, because PlaySwapSound asks mTarget for its type.
    mSource = source;
    mTarget = target;
    PlaySwapSound(to);
}

// Who comes may have his own: "Hero/swap" is then "Hero/swap_earth".
void CCharacterSwap::PlaySwapSound(const NVec3&) {
    static constexpr std::pair<E_CharacterFilter, const char*> kEndings[] = {
        {E_CharacterFilter_ThrennOfEarth, "_earth"},
        {E_CharacterFilter_ThrennOfAir, "_air"},
        {E_CharacterFilter_ThrennOfForrest, "_forest"},
        {E_CharacterFilter_ThrennOfSea, "_sea"},
        {E_CharacterFilter_PyrovarPlayable, "_fire"}};
    const auto play = [this](const std::string& name) {
        return PlaySound(name.c_str(), nullptr, Audio::Channel::Free, false, true) != nullptr;
    };
    if (!mSoundEffectName) return;
    for (const auto& [type, ending] : kEndings) {
        // The type must equal the entry, not just share a bit with it. If the special sound
        // doesn't start, the loop goes on and the plain name is played in the end.
        if (mTarget->GetCharacterType() == type && play(std::string(mSoundEffectName) + ending)) return;
    }
    play(mSoundEffectName);
}

// Both heroes may move meanwhile, or go.
void CCharacterSwap::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (!mIsActive) return;
    if (!mSource || !mTarget) {
        // The transition effect was started as a loop, so it needs an explicit stop.
        mTransitionEffectWrapper.Stop(true);
        return End();
    }
    const NVec3 from = mSource->GetNVecPos(), to = mTarget->GetNVecPos();
    NVec3 way = to - from;
    mTargetEffectWrapper.SetPosition(to);
    for (int i = 0; i < kNumSwapPathPoints; ++i) {
        // The points lie at 0, 1/4, 1/2, 3/4 and 1 of the way: for heroes 8 metres apart, at 0, 2,
        // 4, 6 and 8 metres.
        const RwV3d point = from + way * (static_cast<float>(i) / (kNumSwapPathPoints - 1));
        RpSplineSetControlPoint(m_spline, i, &point);
    }
    // Only now, since the loop above needs the way in its full length.
    way.Normalize();
    mTransitionEffectWrapper.SetDirection(way);
    RwV3d position;
    RpSplineFindPosition(m_spline, rpSPLINEPATHSMOOTH, mTransitionEffectPos, &position, nullptr);
    mTransitionEffectWrapper.SetPosition(position);

    // Tested before the position advances, so the effect is still placed at the very end once.
    // With a speed of 2 and ticks of 0.25 seconds it is placed at 0, 0.5 and 1, and stops in the
    // third tick.
    if (mTransitionEffectPos >= 1) mTransitionEffectWrapper.Stop(true);
    if (mTargetEffectWrapper.AnimationFinished() && !mTransitionEffectWrapper.IsActive()) End();
    // The limit keeps the position within the spline's range when a long tick would overshoot.
    mTransitionEffectPos = std::min(mTransitionEffectPos + mTransitionEffectSpeed * frame.FrameTick, 1.0f);
}

}  // namespace Characters
