/*
 * Matches pad groups by name or by pad, and counts the humans on them. A group stores no name of
 * its own: it is compared through its pads, so a group without pads matches nothing.
 */
#include "game/AI/PressurePadGroup.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "game/misc/TextUtils.h"

namespace Interaction {

bool PressurePadStatus::operator==(const char* groupName) const {
    return RWS::Utils::SafeStrCmp(pPad->GetGroup(), groupName);
}

bool PressurePadGroup::operator==(const CPressurePad* pad) const {
    return std::find(pads.begin(), pads.end(), pad) != pads.end();
}

bool PressurePadGroup::operator==(const char* name) const {
    return std::find(pads.begin(), pads.end(), name) != pads.end();
}

PressurePadStatus* PressurePadGroup::FindPadStatus(const CPressurePad* pad) {
    const auto status = std::find(pads.begin(), pads.end(), pad);
    return status == pads.end() ? nullptr : &*status;
}

void PressurePadGroup::CountHumans() {
    numPadsWithHumans = 0;
    for (PressurePadStatus& status : pads) {
        status.numHumansOnPad = 0;
        // The entries are weak pointers, so a character who is gone is passed over.
        for (const auto& character : status.pChars) status.numHumansOnPad += character && character->IsUnderControl();
        // A pad adds one at most, however many humans share it.
        numPadsWithHumans += status.numHumansOnPad > 0;
    }
}

}  // namespace Interaction
