/*
 * Writes a run of the game to a text file: the messages sent, failed asserts and, now and then,
 * the places of the physics bodies and the camera. The constructor installs two static observers,
 * which find their object through s_running, so one trace can run at a time. The message at a
 * frame's end serves as the clock for the numbers and for flushing the file.
 */
#include "game/System/startup/CTrace.h"

#include <BulletDynamics/Dynamics/btDiscreteDynamicsWorld.h>

#include <cmath>
#include <iomanip>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugDraw/Manager.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/host/host.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

namespace RWS {

namespace {

constexpr int kFramesBetweenPlaces = 30;

}  // namespace

CTrace* CTrace::s_running = nullptr;

CTrace::CTrace(const std::string& file) : m_name(file), m_file(file) {
    m_file << std::fixed << std::setprecision(2);
    // Set before the observers are installed, since they use it without a check; the destructor
    // goes the other way round.
    s_running = this;
    SetMsgObserver(OnMsg);
    SetAssertObserver(OnAssert);
}

CTrace::~CTrace() {
    SetMsgObserver(nullptr);
    SetAssertObserver(nullptr);
    s_running = nullptr;
    m_file.close();
    // Closing writes out what is still buffered, so a full disk may show only now.
    if (!m_file) host::outputFailed(m_name);
}

void CTrace::OnMsg(const CMsg& msg, const char* name) {
    // What only the developers' programs send is no part of a run.
    if (kDeveloper && DebugLib::Manager::Instance() && DebugLib::Manager::Instance()->IsAsking()) return;
    const int frame = host::frame();
    if (msg == iMsgFrameEnd && frame % kFramesBetweenPlaces == 0) {
        s_running->WriteBodies();
        s_running->WriteCamera();
    }
    Sent& sent = s_running->m_sent[name];
    // A message that was also sent in the frame before is quiet. Sent in frames 5, 6, 7 and 9, it
    // is written in 5 and again in 9. Repeats within frame 5 are written too, because the entry
    // stays as it is during a frame.
    if (sent.frame != frame) sent = {frame, sent.frame == frame - 1};
    if (!sent.quiet) s_running->m_file << frame << ' ' << name << '\n';
    if (msg == iMsgFrameEnd) s_running->m_file.flush();  // somebody may be following
    if (!s_running->m_file) host::outputFailed(s_running->m_name);
}

void CTrace::WriteBodies() {
    const Physics::CBulletPhysics* physics = Physics::CBulletPhysics::GetInstance();
    // A trace may run while the physics service is not up; the same goes for the record and the
    // camera below.
    if (!physics) return;
    const btCollisionObjectArray& bodies = physics->GetDynamicsWorld()->getCollisionObjectArray();
    for (int i = 0; i < bodies.size(); ++i) {
        const btVector3& place = bodies[i]->getWorldTransform().getOrigin();
        // The lines carry no name for the body; the order in the world's array is what tells them
        // apart.
        WriteNumbers("BODY", {place.x(), place.y(), place.z()});
    }
}

void CTrace::WriteCamera() {
    const MainLoop::sUpdateData* frame = MainLoop::GetUpdateData();
    if (!frame || !frame->Camera) return;
    const RwMatrix& view = *RwFrameGetMatrix(RwCameraGetFrame(frame->Camera));
    WriteNumbers("CAMERA", {view.pos.x, view.pos.y, view.pos.z, view.at.x, view.at.y, view.at.z});
}

// Rounds to hundredths before printing: -0.001 becomes -0 and would otherwise appear as -0.00, a
// difference from 0.00 that means nothing.
void CTrace::WriteNumbers(const char* what, std::initializer_list<float> numbers) {
    m_file << host::frame() << ' ' << what;
    // The sum turns -0 into 0.
    for (const float number : numbers) m_file << ' ' << std::round(number * 100) / 100 + 0;
    m_file << '\n';
}

void CTrace::OnAssert(const char* text) { s_running->m_file << host::frame() << " ASSERT " << text << '\n'; }

}  // namespace RWS
