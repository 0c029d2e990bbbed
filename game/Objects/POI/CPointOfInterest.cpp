/*
 * Ties a point's lifetime to the manager's list and works out where the point is at the moment.
 * The manager asks for that position in each Update, so a moving matrix or player is followed
 * without further calls.
 */
#include "game/Objects/POI/CPointOfInterest.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/POI/CPointOfInterestManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"

namespace POI {

const RWS::ClassId CPointOfInterest::kClassId = RWS::CAttributeHandler::RegisterClassName("CPointOfInterest");

const RWS::AttributeTable<CPointOfInterest> CPointOfInterest::kAttributes = {
    {0, &CPointOfInterest::m_PointOfInterestId},
    {1, &CPointOfInterest::m_Radius},
    {2, &CPointOfInterest::m_Offset},
    {3, &CPointOfInterest::m_LookAt},
    {4, &CPointOfInterest::m_VeryImportant},
    {5, &CPointOfInterest::m_ExtraInteractRadius},
    {6, &CPointOfInterest::m_SlideLimit},
};

CPointOfInterest::CPointOfInterest(bool registers) {
    // Only the address may be handed over here, as the derived part isn't built yet. A point made
    // before the manager exists isn't registered later.
    if (auto* manager = CPointOfInterestManager::GetInstance(); manager && registers) manager->Register(this);
}

CPointOfInterest::~CPointOfInterest() {
    // Also right for a point that didn't register, as UnRegister ignores strangers.
    if (auto* manager = CPointOfInterestManager::GetInstance()) manager->UnRegister(this);
}

void CPointOfInterest::HandleAttributes(const RWS::CAttributePacket& packet) {
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

NVec3 CPointOfInterest::GetPOIPosition() const {
    RWS_ASSERT(m_BaseMatrix, "Point Of Interest has no base matrix set.");
    if (!m_BaseMatrix) return m_Offset;
    const NVec3 position = NVec3(m_BaseMatrix->pos) + NVec3(m_Offset), right = m_BaseMatrix->right;
    const Characters::CCharacterBehaviour* player = RWS::MainLoop::GetUpdateData()->Player;
    // A limit that isn't positive must not reach the clamp, whose bounds would be the wrong way
    // round.
    if (!(m_SlideLimit > 0) || !player) return position;
    // With a limit of 0.5, a player 2 to the right moves the point by 0.5, and one 0.3 to the left
    // by -0.3.
    const float aside = (player->GetNVecPos() - position).DotProduct(right);
    return position + right * std::clamp(aside, -m_SlideLimit, m_SlideLimit);
}

}  // namespace POI
