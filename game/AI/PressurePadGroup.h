// The pressure pads that share a group's name, and who stands on them. The AI's manager keeps these.
#pragma once

#include <cstdint>
#include <vector>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace Interaction {

class CPressurePad;

struct PressurePadStatus {
    bool operator==(const CPressurePad* pad) const { return pPad == pad; }
    bool operator==(const char* groupName) const;

    CPressurePad* pPad = nullptr;
    std::vector<RWS::WeakPtr<Characters::CCharacterBehaviour>> pChars{};  // in the order of their coming
    uint32_t numHumansOnPad = 0;
};

struct PressurePadGroup {
    bool operator==(const CPressurePad* pad) const;
    bool operator==(const char* name) const;
    PressurePadStatus* FindPadStatus(const CPressurePad* pad);
    void CountHumans();

    std::vector<PressurePadStatus> pads;
    uint32_t numPadsWithHumans = 0;
};

}  // namespace Interaction
