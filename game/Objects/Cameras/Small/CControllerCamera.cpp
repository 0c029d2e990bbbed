/*
 * In each update this asks for the sticks and the button by message, scales the stick values by
 * dt, and turns them into rotations of the frame and a shift of the position. The attribute table
 * ties the speeds and the five inquiries to the level's data.
 */
#include "game/Objects/Cameras/Small/CControllerCamera.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "platform/rw/core/RwFrame.h"

namespace Camera {

const RWS::ClassId CControllerCamera::kClassId = RWS::CClassFactory::Registrar<CControllerCamera>("CControllerCamera");

const RWS::AttributeTable<CControllerCamera> CControllerCamera::kAttributes = {
    {0, &CControllerCamera::aspeed},
    {1, &CControllerCamera::mspeed},
    {2, &CControllerCamera::pspeed},
    {3, &CControllerCamera::mMsg_LAxisX, "return RwReal"},
    {4, &CControllerCamera::mMsg_LAxisY, "return RwReal"},
    {5, &CControllerCamera::mMsg_RAxisX, "return RwReal"},
    {6, &CControllerCamera::mMsg_RAxisY, "return RwReal"},
    {7, &CControllerCamera::mMsg_XButton, "return RwReal"},
};

// The message is question and answer in one: the value is read back from the same object after
// sending.
static float Inquire(const RWS::CEventId& inquiry) {
    RWS::CMsg answer(inquiry);
    RWS::SendMsg(answer);
    return RWS::MsgGetReal(answer);
}

// Values beyond the dead zone are not rescaled: 0.49 gives 0 but 0.5 gives 0.5, so motion starts
// at half speed.
static float InquireStick(const RWS::CEventId& inquiry) {
    constexpr float kDeadZone = 0.5f;
    const float value = Inquire(inquiry);
    return std::fabs(value) >= kDeadZone ? value : 0;
}

void CControllerCamera::UpdatePosAndOri(float dt, const TrackingList&) {
    constexpr RwV3d kXAxis{1, 0, 0}, kZAxis{0, 0, 1};
    // An answer of 0 already counts as held; the button is released only below -0.9.
    constexpr float kReleased = -0.9f;
    const float leftX = dt * InquireStick(mMsg_LAxisX), leftY = dt * InquireStick(mMsg_LAxisY);
    const float rightX = dt * InquireStick(mMsg_RAxisX), rightY = dt * InquireStick(mMsg_RAxisY);
    const bool held = Inquire(mMsg_XButton) >= kReleased;
    RwFrame* frame = GetFrame();
    if (!frame) return;

    // This is a copy because the rotations below change the frame, while the shift is to follow
    // the axes from before the turn.
    const RwMatrix before = *RwFrameGetLTM(frame);
    NVec3 way = (NVec3(before.up) * rightY + NVec3(before.right) * rightX) * pspeed;
    if (held) {
        // Combining in front turns the camera about its own axes. With aspeed 60, a full stick for
        // a sixtieth of a second gives one degree.
        RwFrameRotate(frame, &kXAxis, leftY * aspeed, rwCOMBINEPRECONCAT);
        RwFrameRotate(frame, &kZAxis, leftX * aspeed, rwCOMBINEPRECONCAT);
    } else {
        way += NVec3(before.at) * (leftY * mspeed);
        RwFrameRotate(frame, &sc_YAxis, leftX * aspeed, rwCOMBINEPRECONCAT);
    }
    SetPosition(GetNVecPos() + way);
}

}  // namespace Camera
