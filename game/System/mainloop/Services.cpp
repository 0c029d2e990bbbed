#include "game/System/mainloop/Services.h"

#include "game/Controllers/CWiiControlManager.h"
#include "game/LoadSave/LoadSave.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/PersistantData/cObjRefData.h"
#include "game/ProgressTracking/ProgressTracking.h"
#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/QuorveFrameWork/FileSystem.h"
#include "game/ResourceLoader/Loaders.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainCamera.h"

namespace RWS::MainLoop {

namespace {

void OpenArchives() {
    for (const char* name : {"sh.arc", "igc.arc"}) FileSystem::AddArchive(name);
}

void RegisterSaveMsgs() {
    CEventHandler::RegisterMsg(LoadSave::MsgLoadGameData, "MsgLoadGameData");
    CEventHandler::RegisterMsg(LoadSave::MsgSaveGameData, "MsgSaveGameData");
}

void UnRegisterSaveMsgs() {
    CEventHandler::UnRegisterMsg(LoadSave::MsgSaveGameData);
    CEventHandler::UnRegisterMsg(LoadSave::MsgLoadGameData);
}

constexpr Service kServices[] = {
    {"main camera", CreateMainCamera, DestroyMainCamera},
    {"frame messages", RegisterFrameMsgs, UnRegisterFrameMsgs},
    {"archives", OpenArchives, [] { FileSystem::Close(); }},
    {"resource loaders", ResourceLoader::RegisterLoaders, ResourceLoader::DestroySharedTD},
    {"save messages", RegisterSaveMsgs, UnRegisterSaveMsgs},
    {"reference data", PersistantData::cObjRefData::Create, PersistantData::cObjRefData::Destroy},
    {"camera director", Camera::CCameraDirector::Create, Camera::CCameraDirector::Release},
    {"physics", Physics::CBulletPhysics::Create, Physics::CBulletPhysics::Release},
    {"persistent data", PersistantData::Init, nullptr},
    {"progress tracking", ProgressTracking::Activate, ProgressTracking::Deactivate},
    {"remotes", InputDevices::CWiiControlManager::Create, InputDevices::CWiiControlManager::Release},
};

}  // namespace

std::span<const Service> GetServices() { return kServices; }

}  // namespace RWS::MainLoop
