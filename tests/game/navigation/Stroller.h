// Somebody without a body, who steers as his path says and is kept from nothing.
#pragma once

#include "libs/VuxAI/AIAgents/JumpFilters.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

struct Stroller final : AI::cAIAgent, AI::cAIBlocker {
    static constexpr float kTick = 1 / 30.0f;

    explicit Stroller(const NVec3& start) {
        path.SetPortalFlags(AIPortal::kForOthers);
        Put(start);
    }

    void Put(const NVec3& place) {
        unit.SetPos(place);
        current = {};
        if (AI::GetPositionOnNavMesh(&current, place, AI::kDefaultTolerance)) lastValid = current;
    }
    void Think() {
        unit.Update(kTick);
        path.Update(&filter, kTick);
    }
    // A new path, searched to its end.
    AI::UltraPath::Status Plan(const NVec3& destination) {
        constexpr int kMostUpdates = 40;
        path.Clear();
        unit.SetDest(destination);
        for (int i = 0; i < kMostUpdates && !path.IsPathComplete(); ++i) Think();
        return path.GetStatus();
    }
    // One tick, in the order of the AI's manager. False when he doesn't know where to go.
    bool Chase(const NVec3& quarry) {
        constexpr float kSpeed = 5;
        Think();
        unit.SetDest(quarry);
        NVec3 ahead;
        if (!path.ProcessPathFollow(ahead, 0)) return false;
        Put(GetPos() + AI::Vec2dToPoint(GetPos(), ahead) * (kSpeed * kTick));
        return true;
    }

    NVec3 GetPos() const override { return unit.GetPos(); }
    AILocation& GetCurrentAILocation() override { return current; }
    AILocation& GetLastValidAILocation() override { return lastValid; }
    bool IsJumping() const override { return jumps; }
    bool IsJumpPending() const override { return false; }
    bool IgnoreHazards() const override { return false; }
    bool IsPlayer() const override { return false; }
    AI::cAIUnit* GetAIUnit() override { return &unit; }

    AI::cJumpSourceNavFilter filter{this, &unit};  // hazards and things are in his way
    AI::cAIUnit unit{this, &filter};
    AI::UltraPath& path = *unit.GetUltraPath();
    AILocation current, lastValid;
    bool jumps = false;
};
