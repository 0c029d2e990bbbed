/*
 * Keeps pressure pads in groups by name, records who stands on each, and sends computer-led
 * partners to the pads that the humans leave empty. Pads and characters report their coming and
 * going, and ProcessPressurePads works out everything else anew from these records on each call.
 * The triggered group is a pointer into the list of groups, so it has to be dropped before that
 * list grows.
 */
#include <algorithm>
#include <cfloat>

#include "game/AI/Manager.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"

namespace AI {

using Interaction::PressurePadGroup;
using Interaction::PressurePadStatus;

// The lock is a count and not a flag, so that pads can overlap: stepping on two gives 1 and then
// 2, and leaving one gives 1, which still holds the character. Adding and removing must therefore
// come in pairs.
static void CountLock(const Interaction::CPressurePad& pad, const Characters::CCharacterBehaviour* character,
                      float change) {
    const Characters::CAIController* controller = character ? character->GetAIController() : nullptr;
    CStateMachine* mind = controller ? controller->GetStateMachine() : nullptr;
    if (!pad.LockAI() || !mind) return;
    mind->SetVariable(sc_varNameLockedToPad, mind->GetVariable(sc_varNameLockedToPad, 0) + change);
}

PressurePadGroup* Manager::FindPressurePadGroup(const char* name) {
    const auto group = std::find(m_pressurePadGroups.begin(), m_pressurePadGroups.end(), name);
    return group == m_pressurePadGroups.end() ? nullptr : &*group;
}

PressurePadGroup* Manager::FindPressurePadGroup(const CPressurePad* pad) {
    const auto group = std::find(m_pressurePadGroups.begin(), m_pressurePadGroups.end(), pad);
    return group == m_pressurePadGroups.end() ? nullptr : &*group;
}

PressurePadStatus* Manager::FindPadStatus(const CPressurePad* pad) {
    PressurePadGroup* group = FindPressurePadGroup(pad);
    return group ? group->FindPadStatus(pad) : nullptr;
}

void Manager::PressurePadCreated(CPressurePad* pad) {
    if (!pad || !pad->GetGroup()) return;
    PressurePadGroup* group = FindPressurePadGroup(pad->GetGroup());
    if (!group) {
        m_pTriggeredPressurePadGroup = nullptr;  // the groups may move
        group = &m_pressurePadGroups.emplace_back();
    }
    group->pads.push_back({pad});
}

void Manager::PressurePadDestroyed(CPressurePad* pad) {
    // The emptied group stays in the list, so pointers to the other groups remain good. Without
    // pads it matches no name, and with no humans counted it can't be triggered.
    if (PressurePadGroup* group = FindPressurePadGroup(pad)) std::erase(group->pads, pad);
}

void Manager::PressurePadAddInteractor(CPressurePad* pad, CCharacterBehaviour* character) {
    if (!pad) return;
    CountLock(*pad, character, +1);
    if (PressurePadStatus* status = FindPadStatus(pad)) status->pChars.emplace_back(character);
}

void Manager::PressurePadDelInteractor(CPressurePad* pad, CCharacterBehaviour* character) {
    if (!pad) return;
    CountLock(*pad, character, -1);
    PressurePadStatus* status = FindPadStatus(pad);
    if (!status) return;
    // Takes out one entry only; a character who was added twice is still on the pad after leaving
    // once.
    const auto entry = std::find(status->pChars.begin(), status->pChars.end(), character);
    if (entry != status->pChars.end()) status->pChars.erase(entry);
}

void Manager::ProcessPressurePads(float) {
    m_pTriggeredPressurePadGroup = nullptr;
    uint32_t humans = 0;
    for (CAIController* controller : mp_aiControllers) {
        if (!controller->IsPlayer()) continue;
        // Last call's orders are withdrawn first, because SendNearestPartner passes over anyone
        // who already has a pad.
        controller->SetPressurePad(nullptr);
        humans += controller->GetOwner()->IsUnderControl();
    }
    // Without this, a group with nobody on it would match a count of zero humans.
    if (humans == 0) return;
    for (PressurePadGroup& group : m_pressurePadGroups) {
        group.CountHumans();
        // Each human has to hold a pad of his own. Two humans on two pads of a group of four
        // trigger it and two partners are sent for; two humans on one pad give 1 against 2 and
        // don't.
        if (group.numPadsWithHumans != humans) continue;
        m_pTriggeredPressurePadGroup = &group;
        for (const PressurePadStatus& status : group.pads) {
            if (status.numHumansOnPad == 0) SendNearestPartner(status.pPad);
        }
        // The first group that matches wins. Those after it aren't counted in this call and keep
        // their earlier numbers.
        return;
    }
}

// Pads are served in the order of the group, each taking the nearest partner still free. When the
// partners run out, the remaining pads get nobody.
void Manager::SendNearestPartner(CPressurePad* pad) {
    CAIController* nearest = nullptr;
    float best = FLT_MAX;
    for (CAIController* partner : mp_aiControllers) {
        if (!partner->IsPlayer() || partner->GetOwner()->IsUnderControl() || partner->GetPressurePad()) continue;
        if (const float distanceSq = partner->GetPos().SquareDistance(pad->GetNVecPos()); distanceSq < best) {
            best = distanceSq;
            nearest = partner;
        }
    }
    if (nearest) nearest->SetPressurePad(pad);
}

}  // namespace AI
