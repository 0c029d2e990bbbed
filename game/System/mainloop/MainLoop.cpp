/*
 * Brings the services up, runs frames and takes the services down again. The count of opened
 * services ties this together: it tells Close where to begin, and it decides whether GetUpdateData
 * gives out the record.
 */
#include "game/System/mainloop/MainLoop.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/mainloop/LoopState.h"
#include "game/System/mainloop/Services.h"
#include "game/System/startup/ResetShutdown.h"
#include "platform/host/host.h"

namespace RWS::MainLoop {

static sUpdateData s_record;
static size_t s_opened = 0;  // how many services are up

void Open() {
    s_record = {};
    Pause::gPauseManager = {};
    Logic::Reset();
    Render::Reset();
    for (const Service& service : GetServices()) {
        DBG_SECTION(DCS_SYSTEM, "Opening %s", service.name);
        // Counted before it opens, so that a service can already reach the record; the main
        // camera, the first of them, stores itself there.
        ++s_opened;
        service.open();
        host::RunCallbacks();  // somebody may have closed the window meanwhile
        CheckResetShutdown();
        if (IsShuttingDown()) break;
    }
}

void Close() {
    if (CZoneManager* zones = CZoneManager::GetInstance()) zones->ForceDump();
    AssetTracker::Purge(true);
    CResourceManager::Purge();
    // The count drops after the close function has run, also for a service without one. So the
    // main camera, at index 0, closes with the count at 1 and still finds the record.
    for (; s_opened > 0; --s_opened) {
        const Service& service = GetServices()[s_opened - 1];
        if (!service.close) continue;
        DBG_SECTION(DCS_SYSTEM, "Closing %s", service.name);
        service.close();
    }
}

void Poll() {
    ++s_record.FrameNumber;
    SendMsg(iMsgFrameStart);
    Logic::Poll();
    Render::Poll();
    AssetTracker::PurgeDeleteList();
    SendMsg(iMsgFrameEnd);
}

sUpdateData* GetUpdateData() { return s_opened ? &s_record : nullptr; }

}  // namespace RWS::MainLoop
