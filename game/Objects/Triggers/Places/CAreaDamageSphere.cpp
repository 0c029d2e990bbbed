#include "game/Objects/Triggers/Places/CAreaDamageSphere.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId CAreaDamageSphere::kClassId = RWS::CClassFactory::Registrar<CAreaDamageSphere>("CAreaDamageSphere");

const RWS::AttributeTable<CAreaDamageSphere> CAreaDamageSphere::kAttributes = {
    {0, &CAreaDamageSphere::m_trigger, &CAreaDamageSphere::Hit},
    {1, &CAreaDamageSphere::m_damage},
    {2, &CAreaDamageSphere::ReadRadius},
    {4, &CAreaDamageSphere::m_player},
};

void CAreaDamageSphere::Hit() {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    Characters::CCharacterBehaviour* player = m_player && frame ? frame->Player : nullptr;
    if (player && IsInside(player->GetNVecPos())) player->HandleAttack(GetNVecPos(), m_damage, nullptr, nullptr);
}

}  // namespace Triggers
