#include "game/AI/Manager.h"

#include <utility>

#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace AI {

void Manager::SetAIData(AIHeader* data) {
    g_currentWorld = data;
    if (data) ProcessNavMesh(data);
}

AIHeader* Manager::GetAIData() const { return g_currentWorld; }

void Manager::ProcessNavMesh(AIHeader* data) {
    RWS_ASSERT(data->version == AIHeader::kVersion,
               "AI file version " << data->version << " expected " << AIHeader::kVersion);
}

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
