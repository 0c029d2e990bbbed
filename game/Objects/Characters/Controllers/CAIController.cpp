#include "game/Objects/Characters/Controllers/CAIController.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CAIController::SetTarget(CCharacterBehaviour* target) { m_pTarget = target; }
bool CAIController::IsDead() const { return !m_pOwner || !m_pOwner->IsAlive(); }
bool CAIController::IsDying() const { return m_pOwner && m_pOwner->IsSet(m_pOwner->mDyingSDO); }

const char* CAIController::GetCharacterTypeString() const {
    static constexpr struct {
        E_CharacterFilter type;
        const char* text;
    } kTexts[] = {
        {E_CharacterFilter_ThrennOfEarth, "Threnn of Earth"},
        {E_CharacterFilter_ThrennOfAir, "Threnn of Air"},
        {E_CharacterFilter_ThrennOfForrest, "Threnn of Forest"},
        {E_CharacterFilter_ThrennOfSea, "Threnn of Sea"},
        {E_CharacterFilter_Enemy, "Enemy"},
        {E_CharacterFilter_FriendlyTarvoni, "Friendly Tarvoni"},
        {E_CharacterFilter_FeatureEnemy, "Feature Enemy"},
        {E_CharacterFilter_Boss, "Boss"},
        {E_CharacterFilter_PyrovarPlayable, "Pyrovar Playable"},
    };
    for (const auto& [type, text] : kTexts) {
        if (m_pOwner && m_pOwner->GetCharacterType() == type) return text;
    }
    return "<Unknown>";
}

}  // namespace Characters
