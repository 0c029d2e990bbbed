/*
 * Brings a section of a level to life and takes it down again. Construction fetches the stream's
 * resources and makes this the active zone; PostCreate claims the asset list and sets up the
 * camera; Activate applies the filter, announces the zone by messages and restores a saved camera.
 * Dump goes the other way: it stops the drawing, runs Deactivate and deletes the asset list, which
 * destroys the zone too. The flag m_activated pairs Activate with Deactivate, so that neither
 * repeats its main work.
 */
#include "game/Objects/Zone/CZone.h"

#include <algorithm>

#include "game/AI/Manager.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpPVS.h"
#include "platform/rw/world/RpWorld.h"

using RWS::AssetTracker::CAssetList;

const RWS::ClassId CZone::kClassId = RWS::CClassFactory::Registrar<CZone>("CZone");

// Commands 2 to 4, 9, 16 and 17 mean nothing to the program.
const RWS::AttributeTable<CZone> CZone::kAttributes = {
    {0, &CZone::mDefaultFilter},
    {1, &CZone::mName},
    {5, &CZone::mFogColor},
    {6, &CZone::mFogNearPlane},
    {7, &CZone::mNearPlane},
    {8, &CZone::mFarPlane},
    {10, &CZone::mClearColor},
    {11, &CZone::mUseFogAsClearColor},
    {12, [](CZone&, const auto& command) { CDirectionalLight::s_Config_ShadowEnable = command.GetAs_bool(); }},
    {13, [](CZone&, const auto& command) { CDirectionalLight::s_Config_WorldShadowing = command.GetAs_bool(); }},
    {14, [](CZone&, const auto& command) { CDirectionalLight::s_Config_NegativeLighting = command.GetAs_bool(); }},
    {15, &CZone::mSEffects_Bright},
    {18,
     [](CZone&, const auto& command) {
         RWS::SendMsg("SetPointerRayLengthEvent", RWS::MsgWordFromReal(command.GetAs_float()));
     }},
    {ZoneMsg::ZoneSaveSpawn, &CZone::SaveSpawn},
    {RWS::iMsgRunningTick, &CZone::Tick, RWS::kAtTimes},
};

// The stream may hold two worlds under the same resource name; the one at index 1 is the light
// world. Either world and the clump may be null, and the steps that need them are then skipped.
CZone::CZone(const RWS::CAttributePacket& packet)
    : mWorld(FindResource<RpWorld>(packet, "rwID_WORLD")),
      mLightWorld(FindResource<RpWorld>(packet, "rwID_WORLD", 1)),
      mClump(FindResource<RpClump>(packet, "rwID_CLUMP")) {
    if (mLightWorld) {
        RpWorldSetSectorPipeline(mLightWorld, nullptr);
        for (RpMaterial* material : mLightWorld->materials) RpMaterialSetPipeline(material, nullptr);
        RpPVSHook(mLightWorld);
    }
    MeasureWorld();
    if (mWorld) {
        if (mClump) RpWorldAddClump(mWorld, mClump);
        m_MaterialList = BravelT1EffectBuildUVAnimMaterialsList4W(mWorld);
        RpPVSHook(mWorld);
    }
    LoadNavMesh(packet);
    // Tick only moves animated textures, so it is linked just when the world has such materials.
    if (!m_MaterialList.empty()) SetLinked(RWS::iMsgRunningTick, true);
    RegisterMsg(m_getSkyDome, "GetSkyDome", "CSkyDome*");
    RWS::MainLoop::System::SetSystemState(RWS::MainLoop::System::ZoneActive, true);
    // Done last, so that whoever asks for the active zone finds its resources in place. Its
    // attributes and its claim on the asset list follow later.
    if (CZoneManager* zones = CZoneManager::GetInstance()) zones->SetActiveZone(this);
}

CZone::~CZone() {
    CZoneManager* zones = CZoneManager::GetInstance();
    // Dump has already given up the active place, and another zone may hold it by now; only this
    // zone's own claim is withdrawn.
    if (zones && zones->GetActiveZone() == this) zones->SetActiveZone(nullptr);
    RWS::AssetTracker::ZoneDied(this);
    if (mClump && mWorld && RpClumpGetWorld(mClump) == mWorld) RpWorldRemoveClump(mWorld, mClump);
    for (RpWorld* world : {mWorld, mLightWorld}) {
        if (world) RpPVSUnhook(world);
    }
    if (AI::Manager::Exists()) AI::Manager::Instance()->ClearAIData();
    // Between two zones it is dark.
    if (auto* director = Camera::CCameraDirector::Instance()) director->SetClearColour({0, 0, 0, 0});
    RWS::MainLoop::System::SetSystemState(RWS::MainLoop::System::ZoneActive, false);
}

void CZone::LoadNavMesh(const RWS::CAttributePacket& packet) {
    if (AI::Manager::Exists()) AI::Manager::Instance()->SetAIData(FindResource<AIHeader>(packet, "rwID_AIWORLD"));
}

void CZone::RegisterCheckpoint(const CBaseBehaviour*) {
    constexpr int kTooMany = 255;
    // Counted before the test: the 254th checkpoint still passes, the 255th trips the assertion.
    ++mCheckPointCount;
    RWS_ASSERT(mCheckPointCount < kTooMany, "Zone has too many registered checkpoints.");
}

void CZone::UpdateBright() const { FullScreenEffects::SetBrightEnable(mSEffects_Bright == 1); }

void CZone::MeasureWorld() {
    // The starting values lie far below the reach of an ordinary sector, so the first one replaces
    // them. Without a world they stay, and the volume is 0.
    std::fill_n(m_BoundSet, 6, -9999999.0f);
    m_BoundSet[6] = 0;
    if (!mWorld) return;
    for (const auto& sector : mWorld->sectors) {
        const RwBBox& box = *RpWorldSectorGetTightBBox(sector.get());
        // Negating the lower bounds turns each minimum into a maximum, so one loop serves all six
        // values. Two sectors from x = -10 to 30 and from -25 to 5 give 10, 30 and 25, 5, hence 25
        // and 30.
        const float reach[] = {-box.inf.x, box.sup.x, -box.inf.y, box.sup.y, -box.inf.z, box.sup.z};
        for (int i = 0; i < 6; ++i) m_BoundSet[i] = std::max(m_BoundSet[i], reach[i]);
        // The boxes are simply added up, so space that two of them share counts twice.
        m_BoundSet[6] += (box.sup.x - box.inf.x) * (box.sup.y - box.inf.y) * (box.sup.z - box.inf.z);
    }
}

void CZone::HandleAttributes(const RWS::CAttributePacket& packet) {
    // The fields must be filled first: a packet may change either colour or the choice between
    // them, and the director is then told at once.
    Entity::HandleAttributes(packet);
    SetClearColour();
}

void CZone::SetClearColour() const {
    if (auto* director = Camera::CCameraDirector::Instance()) {
        director->SetClearColour(mUseFogAsClearColor ? mFogColor : mClearColor);
    }
}

void CZone::PostCreate(const RWS::CAttributePacket*) {
    CAssetList* list = GetAssetList();
    RWS_ASSERT(list, "Zone has no asset list");
    if (list) {
        RWS_ASSERT(!list->GetOwner(),
                   "List Already has an owner.. This is caused by multiple zones existing in the same stream, OR your "
                   "studio project is corrupt... Please ensure that both are correct by removing extra zones, and by "
                   "importing the level data into a fresh project...Ask an adult to help with the tricky bits");
        list->SetOwner(this);
        if (!list->GetName()) {
            host::fatal(
                "Zone must be loaded via the zone manager. e.g. CZoneManager::GetInstance()->Activate(\"Zone\",0)");
        }
    }
    // Has to come before the camera gets the distances, which until now are as the data gave them.
    CorrectDistances();
    if (RwCamera* camera = RWS::MainLoop::GetUpdateData() ? RWS::MainLoop::GetUpdateData()->Camera : nullptr) {
        RwCameraSetFarClipPlane(camera, mFarPlane);
        RwCameraSetNearClipPlane(camera, mNearPlane);
        RwCameraSetFogDistance(camera, mFogNearPlane);
    }
    SetClearColour();
    if (auto* director = Camera::CCameraDirector::Instance()) director->SetClearMode(true);
}

// Each correction builds on those before.
void CZone::CorrectDistances() {
    // Each call works out its condition and its new value from what the calls before it left
    // behind. With near 0, far 500 and fog 0, near becomes 0.1, far 0.1 * 1000 = 100, and fog 0.1
    // + 0.1 = 0.2.
    const auto limit = [](float& distance, bool wrong, float right, const char* warning) {
        if (!wrong) return;
        distance = right;
        RWS::DebugMenu::AddWarning("%s", warning);
    };
    float &fog = mFogNearPlane, &near = mNearPlane, &far = mFarPlane;
    // Put as a negation so that it catches NaN as well as 0 and negative values.
    limit(near, !(near > 0), 0.1f, "Zone Near Clip plane must lie in front of the camera.");
    limit(far, far < near + 1, near + 1, "Zone Far Clip plane set too close to Near Clip. (Min = Near + 1)");
    limit(far, far > near * 1000, near * 1000, "Zone Far Clip plane set too far from Near Clip. (Max = Near * 1000)");
    limit(fog, fog > far - 1, far - 1, "Zone Fog Near plane set too close to Far Clip. (Max = Far - 1)");
    limit(fog, fog < near + 0.1f, near + 0.1f, "Zone Fog Near plane set too close to Near Clip. (Min = Near + 0.1)");
}

void CZone::SaveSpawn(RWS::CMsg& msg) {
    // The data is copied, so the sender's need not last. A message without data keeps the earlier
    // spawn point.
    if (msg.pData) m_plRespawnData = *static_cast<const SPlayerRestartData*>(msg.pData);
}

void CZone::Tick(const RWS::MainLoop::sUpdateData& frame) {
    BravelT1EffectAddUVAnimTime(m_MaterialList, frame.FrameTick);
    BravelT1EffectUVAnimUpdate(m_MaterialList);
}

void CZone::Activate(const char* filter) {
    // A second call while the zone is active only turns the drawing on again; its filter is
    // ignored.
    if (!m_activated) {
        mActiveFilter = filter ? filter : mDefaultFilter;
        // The filter is in force before the first message goes out, so the entities hear of
        // caching, spawners and activation, in this order, with it already applied.
        GetAssetList()->ApplyFilter(mActiveFilter.Get());
        RWS::SendMsg(ZoneMsg::ZonePreCache, this);
        RWS::SendMsg("FindPlayerSpawners", this);
        if (auto* audio = Audio::Manager::Instance()) {
            audio->SetMixerSettings(audio->GetMixerSettings("Default"), false, true);
        }
        RWS::SendMsg(ZoneMsg::ZoneActivate, this);
        // Waits for ZoneActivate, so that the zone's entities have dealt with their activation
        // before the saved camera message is sent.
        RestoreCamera();
        RWS::DebugMenu::Add("Render Debug Tools", sRenderDebugTools,
                            RWS::DebugMenu::Add(mName, RWS::DebugMenu::Add("Zone")));
        m_activated = true;
    }
    CZoneManager::GetInstance()->SetRenderZone(true);
}

// A save may hold which camera was selected, by its message, and its state.
void CZone::RestoreCamera() {
    using PersistantData::ESDG_Full;
    using Settings::sc_containerCamera;
    const char* msg = "";
    if (!Settings::GetSaveDataValue(sc_containerCamera, "Msg", msg, ESDG_Full) || !msg || !*msg) return;
    // This message selects the camera, so it must go out before the selected camera is asked for:
    // the saved state belongs to that camera, and its size decides how much is read.
    RWS::SendMsg(msg);
    auto* director = Camera::CCameraDirector::Instance();
    Camera::CBaseCamera* camera = director ? director->GetSelectedCamera() : nullptr;
    int size = camera ? camera->GetCameraDataSize() : 0;
    if (size > 0) {
        std::vector<uint8_t> data(static_cast<size_t>(size));
        if (Settings::GetSaveDataValueCustom(sc_containerCamera, "Dat", data.data(), size, ESDG_Full)) {
            camera->SetCameraData(data.data(), size);
        }
    }
    // Used up, even when the state could not be read, so that a later activation does not return
    // to the same camera.
    Settings::DeleteSaveDataContainer(sc_containerCamera, ESDG_Full);
}

void CZone::Deactivate() {
    if (!m_activated) return;
    RWS::DebugMenu::Remove("Zone");
    // The statistics are copied before the entities hear ZoneDeactivate and may change what is
    // counted.
    ProgressTracking::CopyZoneStatsToTrackerParams statistics{this, false};
    RWS::SendMsg("CopyZoneStatsToTracker", &statistics);
    RWS::SendMsg(ZoneMsg::ZoneDeactivate, this);
    // Clears away what asked to be deleted on ZoneDeactivate, before the spawned lists are dumped
    // and ZoneUnCache goes out.
    RWS::AssetTracker::PurgeDeleteList();
    DumpSpawns();
    RWS::SendMsg(ZoneMsg::ZoneUnCache, this);
    SetCollision(nullptr);
    m_activated = false;
    RWS::SendMsg("MSG_GKillFMABorder");
    // A changed speed of time must not outlast the zone that set it.
    RWS::MainLoop::Logic::ResetTimeModifier();
}

void CZone::Dump() {
    CZoneManager& zones = *CZoneManager::GetInstance();
    zones.SetRenderZone(false);
    // Given up before Deactivate, so that whoever handles its messages finds no active zone; they
    // get this one only as the message's data.
    zones.SetActiveZone(nullptr);
    Deactivate();
    RWS::AssetTracker::PurgeDeleteList();  // whoever asked to go meanwhile still knows the zone
    CAssetList* list = GetAssetList();
    list->DecRefCount();
    // Nothing may touch a member after this, since the zone itself is gone. That is why the list
    // is fetched into a local first.
    delete list;  // and the zone with it
}

const char* CZone::GetName() const {
    const CAssetList* list = GetAssetList();
    // The result is never null: without a list, or with a list that has no name, a fixed text
    // stands in.
    return list && list->GetName() ? list->GetName() : "Unitialized Zone";
}
