/*
 * Holds the table of services that the main loop opens and closes, and the small functions for
 * those that take more than a single call. The order of the rows is the order of their needs: a
 * row may use the instances that rows above it have created, and on closing it goes before them.
 * Rows for developers or debug builds turn into empty services elsewhere, so the table keeps its
 * length and the main loop needs no special case for them.
 */
#include "game/System/mainloop/Services.h"

#include "game/AI/Manager.h"
#include "game/FMV/FMV.h"
#include "game/LoadSave/LoadSave.h"
#include "game/Objects/Animation/CallbackRegister.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cheats/CCheatManager.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Effects/Screen/CFade.h"
#include "game/Objects/InteractiveObjects/CPickUp.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/Objects/Lights/CGroundShadow.h"
#include "game/Objects/POI/CPointOfInterestManager.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/Objects/Triggers/Areas/CharacterCounterBox.h"
#include "game/Objects/Weapons/CProjectileWeaponManager.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/PersistantData/cObjRefData.h"
#include "game/ProgressTracking/ProgressTracking.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"
#include "game/ResourceLoader/Loaders.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugDraw/Manager.h"
#include "game/System/DebugMenu/CDebugMenuDisplay.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "game/System/Locale/Locale.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainCamera.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/Shaders.h"
#include "game/System/startup/Splash.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DisplayDebugTools.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cManager.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UICore/MenuCommands.h"
#include "game/UI/UICore/MessageBox.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "libs/VuxAI/AIEngine/cAIEngine.h"
#include "platform/console/sc.h"
#include "platform/rw/materials/RwTexDictionary.h"

namespace RWS::MainLoop {

namespace {

// The configuration is loaded before the console's language is put to use. The file system gets
// the suffix function itself, not a suffix worked out here.
void OpenLocale() {
    Locale::LoadConfig();
    UI::LoadMenuButtons();
    Locale::UseConsoleLanguage();
    FileSystem::SetLanguageHook(Locale::GetFileSuffix);
}

void OpenArchives() {
    for (const char* name : {"sh.arc", "igc.arc"}) FileSystem::AddArchive(name);
}

// What stays in memory from the start to the end. Fonts come first, the first of all being the one for everything.
void StreamGlobalFiles() {
    for (const char* name : {"FontDebug", "FontHUD", "GlobalStream", "GameStream", "Rumbles", "Projectiles", "UICommon",
                             "Startup", "HUD", "Language"}) {
        AssetTracker::CAssetList* list = FileSystem::StreamFile(name);
        if (list) {
            list->SetLock(true);
        } else {
            // A missing file costs a warning and no more, and the remaining streams still load.
            // Later lookups therefore have to cope with what is absent, as FindLoadingIcon does.
            RWS_WARNING("The global stream \"" << name << "\" is missing");
        }
    }
}

// Needs the fade manager, which it uses without a check, and comes after the global streams, since
// the texture is looked up by name. If none is found, the fade manager is left as it was.
void FindLoadingIcon() {
    RwTexture* icon = RwFindTexture("LoadingIcon");
    if (icon) CFadeManager::GetInstance()->SetIcon(icon->raster);
}

void LoadLevelDisplay() {
    // The display is optional: without an instance there is nothing to load, and that is no error.
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->Load();
}

void OpenLoaders() {
    ::ResourceLoader::RegisterLoaders();
    // Chunks in a stream can start and freeze the game. Both calls are requests, so the mode
    // changes at the next logic poll and not in the midst of the stream; a start is ignored while
    // a game message is active.
    CStreamHandler::SetSystemHook([](StreamChunk chunk) {
        if (chunk == kChunkStart) Logic::Running();
        if (chunk == kChunkStop) Logic::Frozen();
    });
}

void OpenSaves() {
    CEventHandler::RegisterMsg(LoadSave::MsgLoadGameData, "MsgLoadGameData");
    CEventHandler::RegisterMsg(LoadSave::MsgSaveGameData, "MsgSaveGameData");
}

void CloseSaves() {
    CEventHandler::UnRegisterMsg(LoadSave::MsgSaveGameData);
    CEventHandler::UnRegisterMsg(LoadSave::MsgLoadGameData);
}

// The open function is an empty one and not null, because MainLoop::Open calls it without asking.
// Close does ask, so null will do there.
constexpr Service kNoService{"", [] {}, nullptr};

// The choice is made when the table is built. The row's functions are named in either case, so
// they must be declared in every build.
constexpr Service ForDevelopers(Service service) { return kDeveloper ? service : kNoService; }

constexpr Service DebugToolsService() {
    // Outside debug builds this branch is discarded. As this is no template, its code must still
    // compile there, but the functions that it uses need no definition.
    if constexpr (kDebug) {
        const auto open = [] {
            // The pointer is not kept here; the close function gets the object back through
            // GetInstance.
            new DebugTools::DisplayDebugTools;
            DebugSwitches::SetSwitch(DebugSwitches::m_enable_printf, true);
        };
        return {"debug tools", open, [] { delete DebugTools::DisplayDebugTools::GetInstance(); }};
    }
    return kNoService;
}

// Those that all objects of a class share.
void AddObjectSwitches() {
    Interaction::CPickUp::AddDebugEntries();
    Triggers::CharacterCounterBox::AddDebugEntries();
}

// The sound system has to be up before the manager is created, and the manager is switched on for
// music and effects before its Setup runs.
void OpenSound() {
    Audio::InitSystem();
    Audio::Manager::Create();
    Audio::Manager::Instance()->EnableMusic();
    Audio::Manager::Instance()->EnableSfx();
    Audio::Manager::Instance()->Setup();
}

void CloseSound() {
    // The manager goes before the purge and the system after it, so the banks are let go while the
    // sound system still stands.
    Audio::Manager::Destroy();
    CResourceManager::Purge();  // the banks that the interface's sounds have held until now
    Audio::FreeSystem();
}

// A row takes plain functions without parameters or results. Whatever needs arguments, such as the
// picture's size for the full-screen effects, is wrapped in a lambda, which must not capture
// anything. Pairs of rows show why the order counts: "windows" creates the UIManager that "front
// end" loads assets through, and on closing the assets are released before that manager is
// destroyed. Moving a row changes both directions at once.
constexpr Service kServices[] = {
    {"main camera", CreateMainCamera, DestroyMainCamera},
    {"frame messages", RegisterFrameMsgs, UnRegisterFrameMsgs},
    DebugToolsService(),
    {"language", OpenLocale, Locale::Close},
    {"splash", ShowSplash, DestroySplash},
    {"shaders", BuildShaders, nullptr},
    {"archives", OpenArchives, [] { FileSystem::Close(); }},
    // It outlives all entities: a pose that is still out at its end has been lost.
    {"interpolator pool", cAnimInterpolatorPool::Create<>,
     [] {
         // Clear comes first because it is called on the instance that Destroy takes away.
         cAnimInterpolatorPool::GetInst()->Clear();
         cAnimInterpolatorPool::Destroy();
     }},
    {"resource loaders", OpenLoaders, ::ResourceLoader::DestroySharedTD},
    {"saves", OpenSaves, CloseSaves},
    {"reference data", PersistantData::cObjRefData::Create, PersistantData::cObjRefData::Destroy},
    {"zones", CZoneManager::Init, CZoneManager::Release},
    {"camera director", Camera::CCameraDirector::Create, Camera::CCameraDirector::Release},
    {"physics", Physics::CBulletPhysics::Create, Physics::CBulletPhysics::Release},
    {"old movie player", FMV::Init, FMV::Uninit},
    {"sound", OpenSound, CloseSound},
    {"AI engine", AI::cAIEngine::Create<>, AI::cAIEngine::Destroy},
    {"AI", [] { AI::Manager::Create(); }, AI::Manager::Destroy},
    {"persistent data", PersistantData::Init, nullptr},
    {"points of interest", POI::CPointOfInterestManager::Init, POI::CPointOfInterestManager::Release},
    {"cheats", Cheats::CCheatManager::Init, Cheats::CCheatManager::Release},
    {"colour fade", CFade::Create, CFade::Release},
    {"shadow maps", CDirectionalLight::Init, CDirectionalLight::FreeShadowMap},
    {"ground shadows", CGroundShadow::Init, nullptr},
    {"particles", ParticleX_Initialise, ParticleX_Purge},
    {"fades", CFadeManager::Init, CFadeManager::Release},
    {"effects", Effects::SFXManager::Create, Effects::SFXManager::Release},
    {"effect owners", Animation::CAnimBehaviour::CallbackRegister::Create,
     Animation::CAnimBehaviour::CallbackRegister::Release},
    {"weapons", Weapons::CProjectileWeaponManager::Create, Weapons::CProjectileWeaponManager::Release},
    {"activator messages", ActivatorMessages::Register, ActivatorMessages::UnRegister},
    ForDevelopers({"debug menu", CDebugMenuDisplay::Create, CDebugMenuDisplay::Release}),
    ForDevelopers({"debug menu's switches", AddObjectSwitches, nullptr}),
    ForDevelopers({"debug drawing", DebugLib::Manager::Create, DebugLib::Manager::Release}),
    {"full-screen effects", [] { FullScreenEffects::Init(gREVCurrentEFBWidth, gREVCurrentEFBHeight); },
     FullScreenEffects::Release},
    {"windows", [] { Plova::UIManager::CreateInstance()->FitToPicture(SCGetAspectRatio() == 1); },
     Plova::UIManager::DestroyInstance},
    {"global streams", StreamGlobalFiles, nullptr},
    {"loading icon", FindLoadingIcon, nullptr},
    {"HUD", HUD::Manager::Create, HUD::Manager::Destroy},
    {"level display", LoadLevelDisplay, nullptr},
    {"message boxes", [] {}, MessageBox::DeleteAll},
    {"front end", [] { Plova::UIManager::GetInstance()->LoadAssets(); },
     [] { Plova::UIManager::GetInstance()->ReleaseAssets(); }},
    {"progress tracking", ProgressTracking::Activate, ProgressTracking::Deactivate},
    {"first screens", WZQFrontEnd::cManager::Create, WZQFrontEnd::cManager::Destroy},
};

}  // namespace

// The span points at a table that lasts as long as the program, so callers may keep references to
// its rows. MainLoop::Close relies on the indices being those of the opening.
std::span<const Service> GetServices() { return kServices; }

}  // namespace RWS::MainLoop
