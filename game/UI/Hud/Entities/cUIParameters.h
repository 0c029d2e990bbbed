// Values for icons, a small map and the pointer's shadow that levels may set. Nothing is drawn with them.
//
// They are the class's: the last entity that names one wins, and it stays when the entity goes.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace HUD {

class cUIParameters : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    static inline float s_minDist = 3, s_minDistFade = 5, s_maxDist = 33, s_maxDistFade = 28, s_scale = 0.1f;
    static inline RwV3d s_minimapCentre{83, 440, 0};
    static inline float s_minimapWorldRadius = 22, s_minimapScreenScale = 1.3f;
    static inline int s_minimapRotateMap = 1, s_minimapRotateIcon = 0;
    static inline int s_cursorShadowEnable = 1, s_cursorShadowRingEnable = 0;
    static inline float s_cursorShadowSize = 2;
    static inline RwRGBA s_cursorShadowColor{0, 100, 200, 125};

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<cUIParameters> kAttributes;
};

}  // namespace HUD
