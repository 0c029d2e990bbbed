/*
 * Creates both trackers together and deletes them in the order of their creation, cutscenes first,
 * rather than in reverse.
 */
#include "game/ProgressTracking/ProgressTracking.h"

#include "game/ProgressTracking/CCutscenesTracker.h"
#include "game/ProgressTracking/CGameStatTracker.h"

namespace ProgressTracking {

void Activate() {
    CCutscenesTracker::CreateInstance();
    CGameStatTracker::CreateInstance();
}

void Deactivate() {
    CCutscenesTracker::DeleteInstance();
    CGameStatTracker::DeleteInstance();
}

}  // namespace ProgressTracking
