// One character at a time on an arc through the air, out of the physics' hands; and who has landed a moment ago.
//
//     if (!m_flight.IsUnderWay() && m_flight.CanInteract(character)) m_flight.TakeOff(character, from, to, "DoJump");
//     m_flight.MoveTo(t);   // in every tick
//     m_flight.Land();
//
// Its owner hears "MsgCharacterIsDead", and hands on every message: who dies is dropped where he is.
#pragma once

#include <vector>

#include "game/Objects/InteractiveObjects/eSmartObjectType.h"
#include "game/QuorveFrameWork/Messages/CMsg.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RpSpline.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace Interaction {

inline bool g_debugShowUpThrustPath = false;

enum eTeleportState {
    eTeleportStateDeactivated,
    eTeleportStateActivating,
    eTeleportStateActive,
    eTeleportStateDeactivating,
};

class ArcFlight {
public:
    using Character = Characters::CCharacterBehaviour;

    ArcFlight(RWS::CEventHandler& owner, eSmartObjectType kind);  // the bit that he carries meanwhile
    ArcFlight(const ArcFlight&) = delete;
    ~ArcFlight() { Abort(); }
    void HandleEvents(const RWS::CMsg& msg);

    // `request` is the variable of his graph that becomes true.
    void TakeOff(Character& character, const NVec3& from, const NVec3& to, const char* request);
    bool IsUnderWay() const { return GetCharacter() != nullptr; }
    Character* GetCharacter() const { return m_controlledCharacter.GetNativePointer(); }
    NVec3 GetPathPos(float t) const;  // from 0 to 1
    void MoveTo(float t);
    void Redirect(float t, const NVec3& to);  // what lies behind t stays
    void Land();                              // and his cool-off begins

    bool CanInteract(const Character& character) const;  // he isn't cooling off
    void AddCoolOffTimer(Character& character);
    void UpdateCoolOffTimers(float seconds);

    float m_pathRadius = 8;             // the arc's height over the middle of the straight way
    float m_interactionCoolofTime = 1;  // seconds

private:
    struct STeleportInteractingCharacter {
        RWS::WeakPtr<Character> m_character;
        float m_coolOfDuration;
    };
    void Lay(float fromT, NVec3 from, const NVec3& to);
    void Release();
    void Abort();

    const eSmartObjectType m_kind;
    RpSpline m_spline;
    RWS::WeakPtr<Character> m_controlledCharacter;
    const char* m_request = nullptr;
    std::vector<STeleportInteractingCharacter> m_interactingCharacters;
};

}  // namespace Interaction
