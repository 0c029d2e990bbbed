// How far from the camera simple animations are updated less often, and not at all. A level has at most one.
//
// All distances are squared.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Animation {

class CAnimationLODSettings : public RWS::Entity<CAnimationLODSettings, CBaseBehaviour> {
public:
    explicit CAnimationLODSettings(const RWS::CAttributePacket& packet);
    ~CAnimationLODSettings() override { m_settingsInstance = nullptr; }

    static CAnimationLODSettings* GetInstance() { return m_settingsInstance; }  // or null
    bool InForceSkipUpdateDistance(float distanceSquared) const { return distanceSquared > m_noUpdatesDistance; }
    unsigned GetLODSkips(float distanceSquared) const;  // frames between two updates

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAnimationLODSettings> kAttributes;
    void ReadDistance(const RWS::CAttributeCommand& command);

    static inline CAnimationLODSettings* m_settingsInstance = nullptr;
    float m_LODDistance[3] = {40 * 40, 70 * 70, 90 * 90};
    float m_noUpdatesDistance = 100 * 100;
};

}  // namespace Animation
