// Owns the change from one zone to the next, and puts what is seen into a zone's world.
//
// A zone is one streamed section of a level, and one is active at a time. Activate turns the wish for another into a
// queue of commands, which run at the end of every frame, also while the game is paused: as many as complete in a row.
// One that waits (for the loading screen, a save, a movie) holds back all later ones. Between the dump of the old zone
// and the creation of the new one there is no active zone. A zone that can't be loaded leads back to the menu.
//
// Doors and Quit stop the game, and the new zone lets it go on. No later command may stop it again: a cutscene with
// which the zone begins would wait for ever.
#pragma once

#include <list>
#include <vector>

#include "game/Objects/Zone/CZoneCmd.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

class CZone;
struct RpAtomic;
struct RpClump;
struct RpLight;
struct RpWorld;
struct RwCamera;
namespace RWS {
class CAttributePacket;
namespace AssetTracker {
class CAssetList;
}
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS
namespace BootMenu {
class CBootEntity;
}

class CZoneManager : public RWS::Entity<CZoneManager, RWS::CEventHandler> {
public:
    enum TransistionMode { TransistionMode_Out, TransistionMode_In };
    enum TransistionType {  // level data contains these numbers
        TransistionType_SyncFade,
        TransistionType_NormalFade,
        TransistionType_None,
        TransistionType_Mirror,
        TransistionType_LoadingScreen,
    };
    struct sTransitionData {
        TransistionMode mMode;
        TransistionType mType = TransistionType_SyncFade;
        float mTime = 1;        // whole seconds count
        bool bWaitIGC = false;  // of the level's data
    };
    struct sLoadingScreenData {
        const char* mScreenName = nullptr;  // null: no screen
        const char* mScreenText = nullptr;
    };
    // What one of the active zone's triggers offers. The records are the trigger's and go with its zone.
    struct sZoneTransitionData {
        const char* mName = nullptr;  // null: a free slot
        const char* mFilter = nullptr;
        const sTransitionData *mTransitionIn = nullptr, *mTransitionOut = nullptr;
        const sLoadingScreenData* mLoadingScreen = nullptr;
    };
    static constexpr int kNumTransitions = 2;
    static const sTransitionData sDefaultTransitionIn, sDefaultTransitionOut;

    static void Init();
    static void Release();
    static CZoneManager* GetInstance() { return sZoneManager; }  // null before Init

    CZone* GetActiveZone() const { return mActiveZone; }  // null between zones
    bool IsBusy() const { return !mCmdQueue.empty(); }
    const std::list<CZoneCmd>& GetCommands() const { return mCmdQueue; }  // the oldest first

    // Queues the change. Transitions and loading screen may be null; without a name the level is only emptied. Returns
    // the command that will activate the zone, null when one was waiting already.
    const CZoneCmd* Activate(const char* name, const char* filter, const sTransitionData* transitionIn,
                             const sTransitionData* transitionOut, const sLoadingScreenData* loadingScreen = nullptr);
    const CZoneCmd* Activate(int transitionId);
    void Quit();  // to the front end
    void Dump(bool purge, bool destroyPlayers);
    void ForceDump();  // now
    void SetFMV(const char* movie);
    void LoadZone(const char* name, const char* filter);
    void Fade(const sTransitionData* fade);

    void Respawn();                 // to the zone that the player names; no character names one, so nobody moves
    void RestartCurrentZone();      // tells it to put the players back
    static bool DidFirstRestart();  // of this profile, whatever was written
    static void SetDidFirstRestart(bool value);
    void SetCharactersForArcade(int player1, int player2);
    void UseDefaultCharacters() { mPlayer1 = kSpawnersOwn; }
    void SetWaitIGC(bool wait) { mWaitIGC = wait; }  // the next fade-in waits for a cutscene

    // For the zones themselves.
    void SetActiveZone(CZone* zone);
    void SetZoneHint(CZone* zone) { mZoneHint = zone; }  // that new entities belong to
    CZone* GetZoneHint() const { return mZoneHint; }
    // Hides the zone at once, and shows it again from the third picture on.
    void SetRenderZone(bool render);
    bool GetRenderZone() const { return mRenderZone; }

    // The zone triggers' offers. Returns the slot; there are two.
    int AddTransition(const char* name, const char* filter, const sTransitionData* transitionIn,
                      const sTransitionData* transitionOut, const sLoadingScreenData* loadingScreen);
    int GetNextZoneTransition() const { return mNextZoneTransition; }  // the one to read ahead, or -1
    // Reads the slot's zone into memory while the game runs; its load then takes it from there.
    void LoadZoneAsync(int transitionId);
    void ClearPreLoadData();
    bool WaitingForNextZoneLoad(const char* name = nullptr) const;  // null: any
    bool WaitingForNextZoneLoad(int transitionId) const;            // -1: any
    bool ZoneLoaded(const char* name) const;                        // its stream is in memory
    bool ZoneLoaded(int transitionId) const;

    // Without a zone: into the one that new entities belong to, or else the active one.
    void Add(RpAtomic* atomic, CZone* zone = nullptr);
    void Add(RpClump* clump, CZone* zone = nullptr);
    void Add(RpLight* light, CZone* zone = nullptr);
    void Add(RwCamera* camera, CZone* zone = nullptr);
    // Out of whatever world it is in.
    void Remove(RpAtomic* atomic);
    void Remove(RpClump* clump);
    void Remove(RpLight* light);
    void Remove(RwCamera* camera);
    // Null when the packet attaches none.
    RpAtomic* CreateAtomicInWorldFromResource(const RWS::CAttributePacket& packet, RWS::CEventHandler* handler);
    RpClump* CreateClumpInWorldFromResource(const RWS::CAttributePacket& packet, RWS::CEventHandler* handler);

    // The level of a zone of the registry, null when it isn't known or no zone is active.
    const char* GetActiveLevelName() const;
    const char* GetEntityParentName(const char* entityName) const;

    void Render(const RWS::MainLoop::sUpdateData& frame);
    static void RenderSkyDomeReflection(CZone* zone, const RWS::MainLoop::sUpdateData& frame);

private:
    static constexpr int kSpawnersOwn = 6;  // no character chosen
    static constexpr int kNone = -1;

    CZoneManager();
    ~CZoneManager() override;

    void RenderScene(const RWS::MainLoop::sUpdateData& frame);
    void HandleCommands();
    void EntityLeaves(RWS::CMsg& msg);

    // Or finds the equal one that waits.
    CZoneCmd& AddCmd(CZoneCmd::ZoneCmd cmd, const char* name = nullptr, const char* filter = nullptr, int param0 = 0,
                     int param1 = 0);
    void AddCmdDupe(CZoneCmd::ZoneCmd cmd, const char* name = nullptr, const char* filter = nullptr, int param0 = 0,
                    int param1 = 0);
    void AddCmdBehindActivation(CZoneCmd::ZoneCmd cmd);
    void ForgetTransitions();
    const char* GetTransitionName(int transitionId) const;  // null when there is none
    RpWorld* FindWorld(CZone* zone, const char* what) const;

    // The steps. True: completed.
    using Step = bool (CZoneManager::*)(CZoneCmd& cmd);
    static const Step kSteps[CZoneCmd::ZoneCmd_Count];
    bool CmdLoadAssets(CZoneCmd& cmd);
    bool CmdLoadTxd(CZoneCmd& cmd);
    bool CmdLoadZone(CZoneCmd& cmd);
    bool CmdLoadStream(CZoneCmd& cmd);
    bool CmdDumpSpawns(CZoneCmd& cmd);
    bool CmdDump(CZoneCmd& cmd);
    bool CmdActivate(CZoneCmd& cmd);
    bool CmdStopSyncFX(CZoneCmd& cmd);
    bool CmdPurge(CZoneCmd& cmd);
    bool CmdFadeOut(CZoneCmd& cmd);
    bool CmdFadeIn(CZoneCmd& cmd);
    bool CmdQuit(CZoneCmd& cmd);
    bool CmdFMV(CZoneCmd& cmd);
    bool CmdLoadTransitions(CZoneCmd& cmd);
    bool CmdWaitForAudioEnd(CZoneCmd& cmd);
    bool CmdDestroyPlayers(CZoneCmd& cmd);

    bool IsFading() const;
    void ChangeLevel(const char* zoneName);
    void LoadSharedTextures(const char* zoneName);
    void StreamZone(const char* zoneName);
    CZone* CreateZone(const CZoneCmd& cmd);
    void ShowFrontEnd(int screen);
    static const BootMenu::CBootEntity* GetRegistry();
    static const char* FindLevel(const char* zoneName);  // null when the registry doesn't know the zone
    static void AsyncReadCB(RWS::FileSystem::Async::eStatus status, RWS::FileSystem::Async::sAsyncFileHandle* file,
                            void* buffer, uint32_t size, void* user);

    static CZoneManager* sZoneManager;
    friend Entity;
    static const RWS::AttributeTable<CZoneManager> kAttributes;

    CZone *mZoneHint = nullptr, *mActiveZone = nullptr;
    OptionalText mPrevLevel{""}, mPrevZoneName;

    std::list<CZoneCmd> mCmdQueue;
    bool mSkipFadeCheck = false;  // during a forced dump
    bool mWaitIGC = false;
    int mScreenWanted = kNone;  // of the front end, once the queue is empty

    // Streams that the level keeps.
    RWS::AssetTracker::CAssetList* mSharedTexturesCache = nullptr;
    OptionalText mSharedTexturesFileName;
    RWS::AssetTracker::CAssetList* mLocalStream = nullptr;  // what the zone has besides its own stream
    RWS::AssetTracker::CAssetList* mAssets[2] = {};

    sZoneTransitionData mZoneTransitions[kNumTransitions];
    int mNextZoneTransition = kNone;

    // What is read ahead.
    OptionalText mNextZoneName;
    RWS::FileSystem::Async::sAsyncFileHandle* mNextZoneFile = nullptr;  // null: it is complete
    std::vector<uint8_t> mNextZoneData;

    bool mRenderZone = true, mPendingRenderZone = true;
    int mPendingRenderZoneDelay = 0;  // pictures until the pending value counts

    int mPlayer1 = kSpawnersOwn, mPlayer2 = kSpawnersOwn;
};
