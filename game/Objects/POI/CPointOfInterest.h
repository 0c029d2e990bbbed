// A place that the player may look at, touch, aim at or use an item on. Entities mix it in, and lend it their matrix.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/System/toolkits/math/NVec3.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace POI {

inline constexpr int kWeaponPoint = 1;

class CPointOfInterest {
public:
    explicit CPointOfInterest(bool registers = true);  // with the manager, until it ends
    virtual ~CPointOfInterest();

    virtual int GetPoiType() const { return 0; }
    virtual void HandleAttributes(const RWS::CAttributePacket& packet);
    virtual void Interact(Characters::CCharacterBehaviour* player) = 0;
    virtual bool CanUseItem(const char*) { return false; }
    virtual bool UseItem(const char*) { return false; }
    virtual bool IsUsePoint() const { return false; }
    virtual bool IsActive() const { return true; }

    void SetPOIBaseMatrixPtr(const RwMatrixTag* matrix) { m_BaseMatrix = matrix; }
    NVec3 GetPOIPosition() const;  // it slides towards the player, as far as it may
    float GetPOIRadius() const { return m_Radius; }
    float GetExtraInteractRadius() const { return m_ExtraInteractRadius; }
    bool IsLookAtPoint() const { return m_LookAt; }
    bool IsVeryImportantPoint() const { return m_VeryImportant; }  // looked at from any side

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPointOfInterest> kAttributes;

    const RwMatrixTag* m_BaseMatrix = nullptr;
    const char* m_PointOfInterestId = nullptr;
    float m_Radius = 2;
    RwV3d m_Offset;  // along the world's axes
    bool m_LookAt = true, m_VeryImportant = false;
    float m_ExtraInteractRadius = 0;
    float m_SlideLimit = 0;  // along its right axis
};

}  // namespace POI
