// The changes that the active zone's triggers offer, and reading one of these zones ahead.
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"

using namespace RWS::FileSystem;
using RWS::Utils::SafeStrCmp;

int CZoneManager::AddTransition(const char* name, const char* filter, const sTransitionData* transitionIn,
                                const sTransitionData* transitionOut, const sLoadingScreenData* loadingScreen) {
    int slot = 0;
    while (slot < kNumTransitions && mZoneTransitions[slot].mName) ++slot;
    RWS_ASSERT(slot < kNumTransitions, "Exceeded maximum count of transitions!");
    if (slot == kNumTransitions) return 0;
    mZoneTransitions[slot] = {name, filter, transitionIn, transitionOut, loadingScreen};
    // Players seldom go back to where they came from.
    if (mNextZoneTransition == kNone && !SafeStrCmp(name, mPrevZoneName.Get())) mNextZoneTransition = slot;
    return slot;
}

void CZoneManager::ForgetTransitions() {
    for (sZoneTransitionData& slot : mZoneTransitions) slot = {};
    mNextZoneTransition = kNone;
}

const char* CZoneManager::GetTransitionName(int transitionId) const {
    return transitionId >= 0 && transitionId < kNumTransitions ? mZoneTransitions[transitionId].mName : nullptr;
}

void CZoneManager::LoadZoneAsync(int transitionId) {
    RWS_ASSERT(transitionId >= 0 && transitionId < kNumTransitions, "Invalid transition!");
    const char* name = GetTransitionName(transitionId);
    if (!name || ZoneLoaded(name)) return;
    uint32_t size = 0;
    Async::sAsyncFileHandle* file = Async::Open(name, &size);
    if (!file || !size) {
        RWS_WARNING("Can't open next zone file, invalid transition?");
        Async::Close(file);
        mNextZoneTransition = kNone;
        return;
    }
    RWS_ASSERT(mNextZoneData.empty(), "Unconsumed data from previous pre-load!");
    ClearPreLoadData();
    mNextZoneName = name;
    mNextZoneFile = file;
    mNextZoneData.resize(size);
    Async::Read(file, mNextZoneData.data(), size, AsyncReadCB, this, false);
}

void CZoneManager::AsyncReadCB(Async::eStatus status, Async::sAsyncFileHandle* file, void*, uint32_t, void* user) {
    auto& zones = *static_cast<CZoneManager*>(user);
    Async::Close(file);
    zones.mNextZoneFile = nullptr;
    if (status != Async::eStatus_Complete) zones.ClearPreLoadData();  // the load reads the zone from the disc
}

void CZoneManager::ClearPreLoadData() {
    if (mNextZoneFile) {
        RWS_WARNING("Potential Mem Trash: Trying to delete zone precache buffer whilst ASync is loading data to it");
    }
    Async::Close(mNextZoneFile);  // nobody writes into the buffer any more
    mNextZoneFile = nullptr;
    decltype(mNextZoneData)().swap(mNextZoneData);  // emptying alone would keep the megabytes
    mNextZoneName = nullptr;
}

bool CZoneManager::WaitingForNextZoneLoad(const char* name) const {
    return mNextZoneFile && (!name || SafeStrCmp(name, mNextZoneName.Get()));
}

bool CZoneManager::WaitingForNextZoneLoad(int transitionId) const {
    const char* name = GetTransitionName(transitionId);
    return (name || transitionId == kNone) && WaitingForNextZoneLoad(name);
}

bool CZoneManager::ZoneLoaded(const char* name) const { return RWS::AssetTracker::FindList(name) != nullptr; }

bool CZoneManager::ZoneLoaded(int transitionId) const {
    const char* name = GetTransitionName(transitionId);
    return name && ZoneLoaded(name);
}
