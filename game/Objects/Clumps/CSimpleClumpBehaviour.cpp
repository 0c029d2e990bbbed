/*
 * Builds a piece of scenery from its clump resources and passes its attributes, zone changes and
 * ticks on to m_model. The constructor makes the model and takes its frame as the entity's;
 * attributes then place and configure it, and PostCreate puts it into its zone. Each tick picks
 * the level of detail from the distance to the camera. Without a model the entity still runs, as
 * its methods either test for one or leave that to m_model.
 */
#include "game/Objects/Clumps/CSimpleClumpBehaviour.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace ClumpBehaviour {

const RWS::ClassId CSimpleClumpBehaviour::kClassId =
    RWS::CClassFactory::Registrar<CSimpleClumpBehaviour>("CSimpleClumpBehaviour");

const RWS::AttributeTable<CSimpleClumpBehaviour> CSimpleClumpBehaviour::kAttributes = {
    {0,
     [](CSimpleClumpBehaviour& self, const auto& command) {
         if (self.GetClump()) SetClumpRenderPass(self.GetClump(), command.GetAs_RwUInt32());
     }},
    {1, &CSimpleClumpBehaviour::m_SetVisibleMsg, &CSimpleClumpBehaviour::Show},
    {2, &CSimpleClumpBehaviour::m_SetInvisibleMsg, &CSimpleClumpBehaviour::Hide},
    {3, 8, &CSimpleClumpBehaviour::ReadLODRange},
    {9,
     [](CSimpleClumpBehaviour& self, const auto& command) { self.m_settings.SetShadowCast(command.GetAs_RwUInt32()); }},
    {10,
     [](CSimpleClumpBehaviour& self, const auto& command) {
         // Command 9 only stores its value, while this one also rebuilds the shadow. In one packet
         // 9 therefore has to come before 10 to count at once.
         self.m_settings.SetShadowMesh(command.GetAs_RwUInt32());
         self.SetShadowFlags();
     }},
    {RWS::iMsgRunningTick, &CSimpleClumpBehaviour::Tick},
};

CSimpleClumpBehaviour::CSimpleClumpBehaviour(const RWS::CAttributePacket& packet, bool cloneClump) {
    // The first resource in the list becomes the model, whatever its level; the others lend it
    // their geometries.
    for (const auto& [clump, name] : GetClumpResources(packet)) m_model.AddLOD(clump, GetLODNumber(name), cloneClump);
    RWS_ASSERT(GetClump(), "Failed to create clump " << RWS::AssetTracker::GetLastLoadedAssetGUID());
    if (!GetClump()) return;
    SetFrame(RpClumpGetFrame(GetClump()));
    // Drops any placement stored in the resource; the entity's own comes with LoadMatrix.
    RwFrameSetIdentity(GetFrame());
    SetShadowFlags();
}

CSimpleClumpBehaviour::~CSimpleClumpBehaviour() {
    if (GetClump()) ReleaseFrame();
    // Has to happen here, while m_model still holds its clumps: members are destroyed after this
    // body. ZoneExit runs in this class's form, since derived parts are gone by now.
    if (mZone) CSimpleClumpBehaviour::RemoveFromZone(mZone);
}

void CSimpleClumpBehaviour::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    AddToZone(mZone);
}

void CSimpleClumpBehaviour::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    HandleSystemCommands(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CSimpleClumpBehaviour::HandleSystemCommands(const RWS::CAttributePacket& packet) {
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        if (command->GetCommandId() == LoadMatrix && GetFrame()) UpdateFrame(GetFrame(), *command);
        // The value 0 shows the entity, any other hides it.
        if (command->GetCommandId() == Visibility) SetIsVisible(command->GetAs_RwUInt32() == 0);
    }
}

void CSimpleClumpBehaviour::ReadLODRange(const RWS::CAttributeCommand& command) {
    // Commands 3 to 8 set levels 0 to 5: command 4 with a distance of 20 stores 400 for level 1.
    m_settings.SetLODRange(static_cast<int>(command.GetCommandId()) - 3, command.GetAs_float());
}

void CSimpleClumpBehaviour::Tick(const RWS::MainLoop::sUpdateData& frame) {
    float squaredDistance;
    // Without a camera distance the level stays as it was.
    if (GetSquaredCameraDistance(frame, GetNVecPos(), squaredDistance)) m_model.ChooseLOD(squaredDistance, m_settings);
}

void CSimpleClumpBehaviour::SetIsVisible(bool visible) {
    m_model.SetIsVisible(visible);
    mIsClumpVisible = visible;
}

// A new shadow is seen from the next time on that the entity joins a zone.
void CSimpleClumpBehaviour::SetShadowFlags() {
    // A negative value leaves flags and shadow as they are. The data can give one, although it is
    // read as unsigned: 65535 becomes -1 in 16 bits.
    if (m_settings.m_shadowMeshProps >= 0) m_model.SetShadowFlags(m_settings);
}

// A radius of 0 makes it a mere point at the entity's position.
void CSimpleClumpBehaviour::GetColliderSphere(RwSphere& sphere) const { sphere = {GetNVecPos(), 0}; }

void CSimpleClumpBehaviour::AddToZone(CZone* zone) {
    if (!zone) return;
    // The zone is set before ZoneEnter, so an override already finds it in mZone. An old zone
    // isn't left here; ChangeZones does that first.
    SetZone(zone);
    m_model.AddToZone(zone);
    ZoneEnter(zone);
}

void CSimpleClumpBehaviour::RemoveFromZone(CZone* zone) {
    if (!mZone) return;
    // ChangeZones and the destructor pass mZone by value, so ZoneExit still gets the old zone
    // after it is cleared here. The argument serves only that call.
    SetZone(nullptr);
    m_model.RemoveFromZone();
    ZoneExit(zone);
}

void CSimpleClumpBehaviour::ChangeZones() {
    // Leaving first takes out model and shadow, and a shadow made since the last joining enters
    // with the new zone. Without an active zone the entity ends up in none.
    if (mZone) RemoveFromZone(mZone);
    AddToZone(CZoneManager::GetInstance()->GetActiveZone());
}

void CSimpleClumpBehaviour::UpdateTrackingDetails() {
    m_TrackingDetails.pos = GetNVecPos();
    m_TrackingDetails.flags = eTracking_Position;
}

}  // namespace ClumpBehaviour
