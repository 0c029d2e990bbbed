#include "game/KeskTransition/Events/CEvent_SpawnEntity.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"

namespace StateTransition {

static Characters::CCharacterBehaviour* AsCharacter(CBaseBehaviour* entity) {
    return dynamic_cast<Characters::CCharacterBehaviour*>(entity);
}

// The entity stays where it is in the world. Without a parent it is taken off.
static void HangOn(CBaseBehaviour& entity, RwFrame* parent) {
    RwFrame* frame = entity.GetFrame();
    if (!frame) return;
    RwMatrix place = *RwFrameGetLTM(frame), intoParent;
    RwFrameRemoveChild(frame);
    if (parent) {
        RwFrameAddChild(parent, frame);
        if (RwMatrixInvert(&intoParent, RwFrameGetLTM(parent)))
            RwMatrixTransform(&place, &intoParent, rwCOMBINEPOSTCONCAT);
    }
    RwFrameTransform(frame, &place, rwCOMBINEREPLACE);
}

// The character's frames are about to go, and would take their children along.
CEvent_SpawnEntity::~CEvent_SpawnEntity() {
    Spawning::CBaseSpawner::QueueFlushData(this);
    for (const auto& entity : m_attached) {
        if (Characters::CCharacterBehaviour* rider = AsCharacter(entity.GetNativePointer())) {
            rider->SetMounted(false);
        } else if (entity) {
            HangOn(*entity, nullptr);
        }
    }
}

bool CEvent_SpawnEntity::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {
                                     {"Class Name", mpClassName, kRequired},
                                     {"Attach To Me", mbAttachToMe},
                                     {"Attach To Bone", mAttachBoneTag},
                                 });
}

void CEvent_SpawnEntity::Fire() {
    Spawning::CBaseSpawner::QueueSpawn(mpClassName, nullptr, EventCreateCallback, this, 0,
                                       mbAttachToMe ? Attach : nullptr);
}

void CEvent_SpawnEntity::EventCreateCallback(RWS::CAttributeHandler* entity, void* event) {
    auto* behaviour = dynamic_cast<CBaseBehaviour*>(entity);
    const auto& self = *static_cast<CEvent_SpawnEntity*>(event);
    if (behaviour && self.GetOwner()) self.Place(*behaviour);
}

void CEvent_SpawnEntity::Place(CBaseBehaviour& entity) const {
    RwMatrix place;
    GetOwner()->GetBoneMatrixWorld(mAttachBoneTag, place);
    if (Characters::CCharacterBehaviour* character = AsCharacter(&entity)) {
        character->Respot(&place, true);
    } else {
        entity.Respot(&place);
    }
}

// A character writes its own place in the world into its frame, and has its body only now: it rides.
void CEvent_SpawnEntity::Attach(RWS::CAttributeHandler* entity, void* event) {
    auto* behaviour = dynamic_cast<CBaseBehaviour*>(entity);
    auto& self = *static_cast<CEvent_SpawnEntity*>(event);
    if (!behaviour || !self.GetOwner()) return;
    if (Characters::CCharacterBehaviour* rider = AsCharacter(behaviour)) {
        rider->SetMounted(true);
        self.SetLinked(RWS::iMsgRunningTick, true);
    } else {
        HangOn(*behaviour, self.GetOwner()->GetFrame());
    }
    std::erase(self.m_attached, nullptr);
    self.m_attached.emplace_back(behaviour);
}

void CEvent_SpawnEntity::HandleEvents(RWS::CMsg&) {
    for (const auto& entity : m_attached) {
        if (AsCharacter(entity.GetNativePointer())) Place(*entity);
    }
}

}  // namespace StateTransition
