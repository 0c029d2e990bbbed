#include "game/System/startup/CTrace.h"

#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/System/Core/Debug.h"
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

void CTrace::OnMsg(const CMsg&, const char* name) {
    const int frame = host::frame();
    Sent& sent = s_running->m_sent[name];
    if (sent.frame != frame) sent = {frame, sent.frame == frame - 1};
    if (!sent.quiet) s_running->m_file << frame << ' ' << name << '\n';
}

void CTrace::OnAssert(const char* text) { s_running->m_file << host::frame() << " ASSERT " << text << '\n'; }

}  // namespace RWS
