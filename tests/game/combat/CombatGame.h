// Characters that can strike: a capsule on the forearm reaches whoever stands 1.1 in front of them.
#pragma once

#include <optional>

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/Types/CombatCollision.h"
#include "tests/game/CharacterGame.h"
#include "tests/game/Near.h"

// Gives fight tests their common ground: the constructor sets the counter's maximum, the time
// before a return and one fist capsule, before a test adds its characters. A test then holds a
// character, makes it strike and reads the outcome from it or from player 0's session data. There
// is one controller, so holding a second character first lets go of the first. The destructor lets
// go while the base fixture still stands.
class CombatGame : public CharacterGame {
protected:
    static constexpr uint32_t kRightFist = 0x20;
    static constexpr RwV3d kInReach{0, 0, 1.1f};
    static constexpr float kFullCounter = 10, kSecondsAway = 0.5f;

    CombatGame() {
        m_settings.SetValue(Settings::realHitCounterMaximum, kFullCounter);
        m_settings.SetValue(Settings::realResetAfterDeathDuration, kSecondsAway);
        AddResource("fist", "rwID_COMBATCOLLISION", Capsules({{kTags[kArm], kTags[kHand], kRightFist, 0.25f}}));
    }
    ~CombatGame() override { LetGo(); }

    // The count stands ahead of the records, so claimedMore makes it lie: one capsule with 1
    // claims two, with -2 it claims minus one.
    static Data Capsules(std::initializer_list<RwCombatCapsule> capsules, int claimedMore = 0) {
        assets::Bytes bytes;
        bytes.I32(static_cast<int>(capsules.size()) + claimedMore);
        for (const auto& [first, second, weapon, radius, beyond, offset] : capsules) {
            bytes.I32(first).I32(second).U32(weapon).Real(radius).Real(beyond);
            bytes.Real(offset.x).Real(offset.y).Real(offset.z);
        }
        return assets::WrapResource(bytes);
    }

    // A new first player holds it. He hears nothing, so the test does the steering.
    Character& Hold(Character& character) {
        LetGo();
        m_player.emplace().SetPadNumber(0);
        m_player->CEventHandler::SetEnabled(false);
        m_player->SetOwner(&character);
        return character;
    }
    void LetGo() {
        m_player.reset();
        // Cleared after the controller is gone, so no counter or score reaches the next holder.
        PlayerData() = {};
    }
    static Session::PlayerData& PlayerData() { return *Session::CSessionData::GetInstance()->GetPlayerData(0u); }

    static void Strike(Character& attacker) {
        attacker.DoAttack();
        Frames(20);
    }
    void ClearStage() {
        LetGo();
        Zones().GetActiveZone()->DumpSpawns();
        Destroy();
        // Emptied last, so messages sent by the clearing do not count for the next case.
        TakeLog();
    }
    static Physics::CBulletPhysics& World() { return *Physics::CBulletPhysics::GetInstance(); }

    std::optional<Characters::CPlayerController> m_player;
};
