#include "game/System/startup/CTrace.h"

#include <btBulletDynamicsCommon.h>

#include <cmath>

#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/host/host.h"

namespace RWS {

CTrace* CTrace::s_running = nullptr;

CTrace::CTrace(const std::string& file) : m_file(file) {
    s_running = this;
    SetMsgObserver(OnMsg);
    SetAssertObserver(OnAssert);
}

CTrace::~CTrace() {
    SetMsgObserver(nullptr);
    SetAssertObserver(nullptr);
    s_running = nullptr;
}

void CTrace::OnMsg(const CMsg& msg, const char* name) {
    constexpr int kBodyPeriod = 30;
    const int frame = host::frame();
    if (msg == iMsgFrameEnd && frame % kBodyPeriod == 0) s_running->WriteBodies();
    Sent& sent = s_running->m_sent[name];
    if (sent.frame != frame) sent = {frame, sent.frame == frame - 1};
    if (!sent.quiet) s_running->m_file << frame << ' ' << name << '\n';
}

void CTrace::WriteBodies() {
    const auto* physics = Physics::CBulletPhysics::GetInstance();
    if (!physics) return;
    const auto rounded = [](btScalar value) { return std::round(value * 100) / 100 + 0.0f; };  // without -0
    const btCollisionObjectArray& bodies = physics->GetDynamicsWorld()->getCollisionObjectArray();
    for (int i = 0; i < bodies.size(); ++i) {
        if (bodies[i]->isStaticOrKinematicObject()) continue;
        const btVector3& place = bodies[i]->getWorldTransform().getOrigin();
        m_file << host::frame() << " BODY " << i << ' ' << rounded(place.x()) << ' ' << rounded(place.y()) << ' '
               << rounded(place.z()) << '\n';
    }
}

void CTrace::OnAssert(const char* text) { s_running->m_file << host::frame() << " ASSERT " << text << '\n'; }

}  // namespace RWS
