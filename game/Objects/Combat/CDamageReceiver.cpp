#include "game/Objects/Combat/CDamageReceiver.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Combat {

static constexpr uint32_t kFirstFlinchMsg = 4;

const RWS::ClassId CDamageReceiver::kClassId = RWS::CAttributeHandler::RegisterClassName("CDamageReceiver");

const RWS::AttributeTable<CDamageReceiver> CDamageReceiver::kAttributes = {
    {0,
     [](CDamageReceiver& self, const auto& command) {
         self.m_currentHitPoints = self.m_startHitPoints = static_cast<float>(command.GetAs_int());
     }},
    {1, [](CDamageReceiver& self, const auto& command) { self.m_hitEffectName = command.GetAs_String(); }},
    {kFirstFlinchMsg, kFirstFlinchMsg + Characters::eFlinch_SetFire,
     +[](CDamageReceiver& self, const RWS::CAttributeCommand& command) {
         RWS::CEventHandler::ReplaceRegisteredMsg(self.mOnRecieveDamage[command.GetCommandId() - kFirstFlinchMsg],
                                                  command.GetAs_char_ptr());
     }},
};

void CDamageReceiver::HandleAttributes(const RWS::CAttributePacket& packet) {
    CCharacterFilter::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

bool CDamageReceiver::CanTakeDamage(const DamageStruct&) { return !m_invincible && GetCurrentHitPoints() > 0; }

float CDamageReceiver::ReceiveDamage(const DamageStruct& damage) {
    if (!CanTakeDamage(damage)) return 0;
    const float taken = std::min(damage.damage * m_damageModifier, m_currentHitPoints);
    if (!(taken > 0)) return taken;
    m_currentHitPoints -= taken;
    // The kind of flinch comes unchecked from graphs and levels.
    const bool known = damage.flinchType < std::size(mOnRecieveDamage);
    Characters::SendMsgAbout(mOnRecieveDamage[known ? damage.flinchType : Characters::eFlinch_None], damage.p_attacker);
    OnDamage(damage);
    return taken;
}

void CDamageReceiver::SetHitPoints(float points) { m_currentHitPoints = std::min(points, m_startHitPoints); }

int CDamageReceiver::GetCurrentHitPoints() const { return TruncToInt(std::ceil(m_currentHitPoints)); }
int CDamageReceiver::GetStartHitPoints() const { return TruncToInt(std::ceil(m_startHitPoints)); }

}  // namespace Combat
