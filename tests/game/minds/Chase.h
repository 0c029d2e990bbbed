// In "TestMinds": foes that are made on the spot, and a player who runs from place to place.
#pragma once

#include <vector>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "libs/VuxAI/AICommon/AIMath.h"
#include "platform/host/host.h"

namespace chase {

using Characters::CCharacterBehaviour;

// Through the meadow, over the bridge, round the wall in the yard, and back.
inline constexpr NVec3 kLap[] = {{8, 0, -8},  {8, 0, 4},   {0, 0, 8},  {0, 0, 20}, {7, 0, 26},  {7, 0, 33},
                                 {-7, 0, 33}, {-7, 0, 26}, {0, 0, 20}, {0, 0, 8},  {-10, 0, 3}, {-10, 0, -8}};

inline CCharacterBehaviour& Make(const char* className, const NVec3& place) {
    struct Order {
        RwMatrix place;
        CCharacterBehaviour* made;
    } order{{.pos = place}, nullptr};
    const auto put = [](RWS::CAttributeHandler* entity, void* data) {
        auto& order = *static_cast<Order*>(data);
        order.made = static_cast<CCharacterBehaviour*>(entity);
        order.made->SetMatrix(&order.place);
    };
    CZoneManager::GetInstance()->GetActiveZone()->Spawn(className, nullptr, put, &order);
    return *order.made;
}

// Forty Bells in the meadow, who see the first place of the lap.
inline std::vector<CCharacterBehaviour*> MakeCrowd() {
    constexpr int kCount = 40, kInARow = 5;
    std::vector<CCharacterBehaviour*> crowd;
    for (int i = 0; i < kCount; ++i) {
        crowd.push_back(
            &Make("CCharacterBehaviour.Bell", {-2.0f + 1.5f * (i % kInARow), 0, -7.0f + 1.5f * (i / kInARow)}));
    }
    return crowd;
}

// For the next frame. True, and he lets go of the stick, when he is there.
inline bool SteerTo(CCharacterBehaviour& hero, const NVec3& place, int remote = 0) {
    constexpr float kFullStick = 96;
    const bool isThere = AI::InRange2d(hero.GetNVecPos(), place, 0.5f);
    const NVec3 stick = isThere ? NVec3() : AI::Vec2dToPoint(hero.GetNVecPos(), place) * kFullStick;
    hero.SetUseCameraRelativeMovement(false);
    host::remote(remote).stickX = static_cast<int>(-stick.x);
    host::remote(remote).stickY = static_cast<int>(stick.z);
    return isThere;
}

}  // namespace chase
