#include "game/AI/Manager.h"

#include <utility>

#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"

namespace AI {

void Manager::CreateAIController(Characters::CAIController*& controller, Characters::CCharacterBehaviour* owner) {
    RWS_ASSERT(!controller, "New controller should be non");
    controller = mp_aiControllers.emplace_back(new Characters::CAIController);
    controller->SetOwner(owner);
}

void Manager::ReleaseAIController(Characters::CAIController*& controller) {
    const bool known = std::erase(mp_aiControllers, controller) != 0;
    RWS_ASSERT(known, "Tried to release AI Characters::CAIController, but not found in ai controller list!");
    if (known) delete std::exchange(controller, nullptr);
}

}  // namespace AI
