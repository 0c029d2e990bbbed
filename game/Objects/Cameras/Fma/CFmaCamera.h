// The camera of a scripted sequence: it flies along a chain of nodes while the players watch.
//
// Only its selection messages start the flight. At the last node it sends its end message, once, and stays there: that
// message must select another camera, for only the deselection lets players and AI go on.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/Fma/CFmaCameraNode.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Camera {

class CFmaCamera : public RWS::Entity<CFmaCamera, CBaseCamera> {
public:
    explicit CFmaCamera(const RWS::CAttributePacket& packet);
    ~CFmaCamera() override;

    void HandleEvents(RWS::CMsg& msg) override;
    void Select() override;
    void DeSelect() override;
    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFmaCamera> kAttributes;

    void BeginSequence();
    void EndSequence();
    void TellSequenceOver();
    void UpdateAiEnabledState(bool enabled) const;

    void BuildNodeList() const;
    void SetCurrentNode(CFmaCameraNode* node);
    float GetTravelSpeed() const;
    void StandBetweenNodes(float share, float dt);
    void LagTowards(const NVec3& position, const NVec3& look, float dt);

    // The level's.
    RWS::CEventId m_msgStartNode, m_msgEndMessage;
    bool m_useBorders = true;  // the game is told that a sequence runs
    bool m_Smooth = false;     // a curve through the nodes, not straight lines
    float m_SmoothFactor = 0.2f;
    bool m_pauseFriendlyAI = true, m_pausePlayerControls = true, m_pauseEnemyAI = false;
    bool m_IsSlowMoCam = false;
    float m_SlowMoTargetSpeed = 1, m_SlowMoInTime = 0, m_SlowMoOutTime = 0;
    const char* m_mixerSettings = nullptr;

    RWS::CEventId m_msgSequence, m_msgNotifyStart{"Notify_FMA_Start"}, m_msgNotifyEnded{"Notify_FMA_Ended"};
    bool m_startIsQueued = false;

    bool m_flies = false;  // also when the node has been deleted under it
    RWS::WeakPtr<CFmaCameraNode> m_pThisNode, m_pNextNode;
    float m_waitTimer = 0, m_travelDistance = 0, m_currentDistance = 0;
    bool mbMessageSetNodeSent = false;
    NVec3 m_LagPos, m_LagAt;
};

}  // namespace Camera
