// An object's hold on the character who uses it: it takes his body and his controls, and gives them back.
//
//     m_hold.Take(character, spot, "UseSwitchWall");
//     if (m_hold.Approach(seconds)) m_hold.Ask();   // in every tick, until his graph says that it has begun
//     m_hold.Keep(spot);                            // in every tick after that; or FreeBody, if he is to move
//     m_hold.LetGo();
//
// Every way out leads through LetGo. The object shows each message to LosesHimBy, and waits for the next user when that
// is true: for as long as it isn't, the character lives. Spots are where his feet are.
#pragma once

#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/toolkits/math/MatrixInterpolator.h"

namespace Interaction {

class CharacterHold {
public:
    explicit CharacterHold(Characters::eDisableControlsFlags holder) : m_holder(holder) {}
    CharacterHold(const CharacterHold&) = delete;
    ~CharacterHold() { LetGo(); }

    // `request` is the variable of his graph that makes him act. It is false again when he is let go.
    void Take(Characters::CCharacterBehaviour& character, const RwMatrix& spot, const char* request);
    bool Approach(float seconds);  // along the ground; true once he is on the spot
    void Keep(const RwMatrix& spot);
    void Ask(bool ask = true);
    bool IsSet(const char* variable) const;  // of his graph
    void FreeBody();                         // the physics moves him again; his player doesn't yet
    void LetGo();                            // does nothing without a character
    bool LosesHimBy(const RWS::CMsg& msg);   // it tells of his death: he has been let go

    Characters::CCharacterBehaviour* GetCharacter() const { return m_pCharacter.GetNativePointer(); }

private:
    void SetControlled(bool byHolder);

    const Characters::eDisableControlsFlags m_holder;
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_pCharacter;
    const char* m_request = nullptr;
    RWS::Utils::MatrixInterpolator m_matInterp;
};

// The same place on the ground, if that is within reach above or below it.
inline constexpr float kNearGround = 1.5f, kFarGround = 100;
RwMatrix OnGround(RwMatrix place, float reach = kNearGround);

// His player has pressed the interact button in this tick; without a player, his mind has. Never of the dying:
// their death has been told already, so nothing would let go of them.
bool InteractTriggered(const Characters::CCharacterBehaviour& character);

}  // namespace Interaction
