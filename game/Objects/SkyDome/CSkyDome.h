// The zone's sky: the model of a bundle, with its animations. The zone draws it around the camera, before all else.
//
// It answers the query "GetSkyDome" by writing itself into the CSkyDome* that the payload points to. Its layers are
// drawn from the largest to the smallest; a blended one shows only when its material writes depth.
#pragma once

#include "game/Objects/Animation/CSimpleAnimation.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CSkyDome : public CBaseBehaviour, public CSimpleAnimation {
public:
    explicit CSkyDome(const RWS::CAttributePacket& packet);
    ~CSkyDome() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    RpClump* GetSkyDomeClump() const { return mSkyDome; }  // null when the data gave none
    float GetRadius() const { return m_radius; }           // of its largest layer

private:
    static const RWS::ClassId kClassId;

    RpClump* mSkyDome;  // owned
    float m_radius = 0;
    RWS::CEventId GetSkyDome;
};
