// A walker whom a remote's stick leads over the ground as the player sees it, and whom the cameras follow.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/Controllers/PadMsgs.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Clumps/StTrackingDetails.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/host/host.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "tests/game/Walker.h"

inline const RwMatrix& View() { return *RwFrameGetMatrix(RwCameraGetFrame(RWS::MainLoop::GetUpdateData()->Camera)); }

// SteerTowards just sets the remote's stick. The walker moves when a running tick comes, reads the
// stick back through the pad message and then tells the cameras where he is, so a caller steers,
// runs a tick, and steers again.
class StickWalker : public Walker {
public:
    static constexpr float kSpeed = 5, kTurnRate = 12;  // metres and radians a second

    explicit StickWalker(const NVec3& place, uint32_t port = 0) : m_port(port) {
        SetPosition(place);
        LinkMsg(RWS::iMsgRunningTick);
    }
    // The message carries the address of a member, so it goes out while that member still lives.
    ~StickWalker() override { RWS::SendMsg(Camera::CamMsgRemoveFromTrackingDetails, &m_tracking); }

    // What a player does to get him there. False, and the stick is let go, once he has arrived.
    bool SteerTowards(float x, float z) {
        NVec3 way(x - GetNVecPos().x, 0, z - GetNVecPos().z);
        const bool onTheWay = way.Length() > 0.3f;
        way.Normalize();
        way *= onTheWay ? 96 : 0;
        host::Remote& remote = host::remote(static_cast<int>(m_port));
        // Both axes have the opposite sign in HandleEvents, so he gets nearer only if the pad
        // message turns them round. A length of 96 fits into int8_t.
        remote.stickX = static_cast<int8_t>(-way.DotProduct(View().right));
        remote.stickY = static_cast<int8_t>(way.DotProduct(Ahead()));
        return onTheWay;
    }
    NVec3 GetChest() const { return GetNVecPos() + NVec3(0, 1.3f, 0); }

    void HandleEvents(RWS::CMsg& msg) override {
        if (!(msg == RWS::iMsgRunningTick)) return;
        const float dt = static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick;
        InputDevices::GetPadStick stick{m_port};
        RWS::SendMsg(InputDevices::GetPadStickEvent, &stick);
        const NVec3 wish = NVec3(View().right) * stick.StickMag.x - Ahead() * stick.StickMag.y;
        if (wish.Length() > 0) {
            // The remainder takes the shorter way round: from heading 3 to -3 the difference of -6
            // becomes about 0.28. The clamp then allows 12 * dt, or 0.4 in a tick of 1/30 s.
            const float turn = std::remainder(std::atan2(wish.x, wish.z) - m_heading, 2 * std::numbers::pi_v<float>);
            m_heading += std::clamp(turn, -kTurnRate * dt, kTurnRate * dt);
        }
        // He moves along the wish at once, while the heading still turns after it.
        SetPosition(SnapToGround(GetNVecPos() + wish * (kSpeed * dt), 0.6f, 1));
        m_tracking.pos = GetNVecPos();
        m_tracking.dir = {std::sin(m_heading), 0, std::cos(m_heading)};
        m_tracking.vel = wish * kSpeed;
        m_tracking.flags = eTracking_Character;
        RWS::SendMsg(Camera::CamMsgAddToTrackingDetails, &m_tracking);
    }

    float m_heading = 0;  // from +z towards +x

private:
    // Crossing with the up vector keeps this level, however far the camera looks down.
    static NVec3 Ahead() { return NVec3(View().right).CrossProduct(GLOBAL_UP_VECTOR); }

    uint32_t m_port;
    StTrackingDetails m_tracking{this};
};
