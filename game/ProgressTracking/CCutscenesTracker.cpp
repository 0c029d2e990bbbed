/*
 * Keeps three independent flags that messages switch through the attribute table; IsInCutscene is
 * true while at least one is set.
 */
#include "game/ProgressTracking/CCutscenesTracker.h"

#include <memory>

namespace ProgressTracking {

namespace {

std::unique_ptr<CCutscenesTracker> s_instance;

}  // namespace

// Starts aren't counted: one end message clears its flag however many starts came before.
// StartFMAEvent does both, by its value.
const RWS::AttributeTable<CCutscenesTracker> CCutscenesTracker::kAttributes = {
    {"IGCStart", &CCutscenesTracker::StartIGC, "IGCInfo*"},
    {"IGCEnd", &CCutscenesTracker::EndIGC, "IGCInfo*"},
    {"MovieStart", &CCutscenesTracker::StartMovie},
    {"MovieEnd", &CCutscenesTracker::EndMovie},
    {"StartFMAEvent", &CCutscenesTracker::SwitchFMA, "RwBool"},
};

void CCutscenesTracker::CreateInstance() {
    if (!s_instance) s_instance = std::make_unique<CCutscenesTracker>();
}
void CCutscenesTracker::DeleteInstance() { s_instance.reset(); }
CCutscenesTracker* CCutscenesTracker::GetInstance() { return s_instance.get(); }

}  // namespace ProgressTracking
