// Knows all points of interest, and chooses those that a player would look at, touch, aim at and use an item on.
//
// The choice is as old as the last Update, which is for whoever steers the player to call.
#pragma once

#include <vector>

#include "game/Objects/POI/CPointOfInterest.h"

namespace POI {

class CPointOfInterestManager {
public:
    static void Init();
    static void Release();
    static CPointOfInterestManager* GetInstance() { return sPOIManager; }

    void Register(CPointOfInterest* point);                // at most 64
    void UnRegister(CPointOfInterest* point);              // the last one takes its place
    int GetPOIIndex(const CPointOfInterest* point) const;  // -1: not registered

    void Update(const NVec3& position, const NVec3& facing);
    CPointOfInterest* GetCurrentLookAtPoint() const { return m_CurrentLookAtPoint; }
    bool Interact(Characters::CCharacterBehaviour* player, bool weapon);  // false without a point
    bool CanUseItem(const char* item, CPointOfInterest** point) const;

    static inline bool s_displayPoints = false;  // for developers

private:
    void RenderDebugDisplay() const;

    static inline CPointOfInterestManager* sPOIManager = nullptr;

    // Metres from the player, and cosines of the angle from where he faces.
    static constexpr float m_CakeSliceUpperLimit = 3, m_CakeSliceLowerLimit = -0.5f, m_InteractRadius = 1;
    static constexpr float m_InteractHalfAngleCos = 0.5f, m_LookAtHalfAngleCos = 0.258f;

    std::vector<CPointOfInterest*> m_RegisteredPoints, m_CurrentUsePointList;
    CPointOfInterest *m_CurrentLookAtPoint = nullptr, *m_CurrentInteractPoint = nullptr;
    CPointOfInterest* m_CurrentWeaponPoint = nullptr;
};

}  // namespace POI
