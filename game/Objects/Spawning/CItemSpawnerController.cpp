/*
 * Keeps one flag for each known kind of pick-up and answers from it whether that kind may be
 * spawned. The constructor derives three message names for each kind, and HandleEvents compares
 * what arrives with them to set or clear the flag. The answer is written into the sender's own
 * struct, which he reads once his SendMsg has returned.
 */
#include "game/Objects/Spawning/CItemSpawnerController.h"

#include <cstring>
#include <string>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Spawning {

const RWS::ClassId CItemSpawnerController::kClassId =
    RWS::CClassFactory::Registrar<CItemSpawnerController>("CItemSpawnerController");

CItemSpawnerController::CItemSpawnerController() {
    ReplaceLinkedMsg(m_canSpawnMsg, CanSpawnItemStr);
    for (CItemTypeState& kind : mItemTypeStates) {
        // Takes what follows the dot: "CPickUp.Life" gives "ItemSpawnerPickUpLife". A class name
        // in the table must therefore contain a dot.
        const std::string ending = std::string("ItemSpawnerPickUp") + (std::strchr(kind.mpClassName, '.') + 1);
        ReplaceLinkedMsg(kind.enableMsg, ("Spawning::ForceEnable" + ending).c_str());
        ReplaceLinkedMsg(kind.disableMsg, ("Spawning::ForceDisable" + ending).c_str());
        ReplaceLinkedMsg(kind.releaseMsg, ("Spawning::DisableOverride" + ending).c_str());
    }
}

void CItemSpawnerController::HandleEvents(RWS::CMsg& msg) {
    // A question without data gives null here and is passed over.
    if (auto* question = static_cast<CItemSpawnerState*>(msg == m_canSpawnMsg ? msg.pData : nullptr)) {
        const CItemTypeState* kind = FindKind(question->mpClassName);
        question->mCanSpawn = !kind || !kind->mForceDisableSpawn;
    }
    for (const CItemTypeState& kind : mItemTypeStates) {
        if (msg == kind.enableMsg) ForceEnableSpawn(kind.mpClassName);
        if (msg == kind.disableMsg) ForceDisableSpawn(kind.mpClassName);
        if (msg == kind.releaseMsg) DisableSpawnOverride(kind.mpClassName);
    }
}

CItemSpawnerController::CItemTypeState* CItemSpawnerController::FindKind(const char* className) {
    for (CItemTypeState& kind : mItemTypeStates) {
        // A null name matches no kind: the question is then answered with yes, and Forbid changes
        // nothing.
        if (className && std::strcmp(kind.mpClassName, className) == 0) return &kind;
    }
    return nullptr;
}

void CItemSpawnerController::Forbid(const char* className, bool forbidden) {
    if (CItemTypeState* kind = FindKind(className)) kind->mForceDisableSpawn = forbidden;
}

}  // namespace Spawning
