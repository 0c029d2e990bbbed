// Which effect a step raises from which ground. The effects are attached to this entity, and known by their names.
//
// A level has one at most. No more than eight such effects play at a time.
#pragma once

#include "game/Objects/Effects/SurfaceTags.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Effects {
struct SFX_instance;
struct SFX_type;
}  // namespace Effects

namespace SFX {

class SFXMaterialMap : public CBaseBehaviour {
public:
    static SFXMaterialMap* Instance();  // null, with a report, without one

    SFXMaterialMap();
    ~SFXMaterialMap() override;  // what plays, plays on
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    static bool GetSFXIndex(const char* resourceName, int& family, int& variant);  // case is ignored
    int GetSFXCountOfType(SurfaceTags::E_SurfaceType surface, int variant) const;  // that play
    void PlayFootStepSFX(const RwV3d& position, SurfaceTags::E_SurfaceType surface, int variant, int maxCount);

private:
    static constexpr int kNumVariants = 2, kNumSlots = 8;

    struct SFXData {
        Effects::SFX_instance* mInstance = nullptr;
        RwV3d mPos;
    };

    static void GetBaseSFXMatrix(RwMatrixTag* matrix, void* slot);
    static void InstanceDestroyCB(Effects::SFX_instance* instance, void* slot);
    Effects::SFX_type* FindType(SurfaceTags::E_SurfaceType surface, int variant) const;

    static const RWS::ClassId pSFXMaterialMapClassID;
    static SFXMaterialMap* ms_pInstance;
    static inline int smNextSFXIndex = 0;

    Effects::SFX_type* mSFXType[SurfaceTags::kNumFamilies][kNumVariants] = {};
    SFXData mSFXData[kNumSlots];  // taken in turn
};

}  // namespace SFX
