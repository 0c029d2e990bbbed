#include "game/ProgressTracking/CCutscenesTracker.h"

#include <memory>

namespace ProgressTracking {

namespace {

RWS::CEventId s_igcStart, s_igcEnd, s_movieStart, s_movieEnd, s_startFMA;

struct Msg {
    RWS::CEventId& id;
    const char *name, *format;
};
constexpr Msg kMsgs[] = {
    {s_igcStart, "IGCStart", "IGCInfo*"}, {s_igcEnd, "IGCEnd", "IGCInfo*"},        {s_movieStart, "MovieStart", ""},
    {s_movieEnd, "MovieEnd", ""},         {s_startFMA, "StartFMAEvent", "RwBool"},
};

std::unique_ptr<CCutscenesTracker> s_instance;

}  // namespace

const RWS::Attribute<CCutscenesTracker> CCutscenesTracker::kAttributes[] = {
    {s_igcStart, &CCutscenesTracker::StartIGC},     {s_igcEnd, &CCutscenesTracker::EndIGC},
    {s_movieStart, &CCutscenesTracker::StartMovie}, {s_movieEnd, &CCutscenesTracker::EndMovie},
    {s_startFMA, &CCutscenesTracker::SwitchFMA},
};

void CCutscenesTracker::CreateInstance() {
    if (!s_instance) s_instance = std::make_unique<CCutscenesTracker>();
}
void CCutscenesTracker::DeleteInstance() { s_instance.reset(); }
CCutscenesTracker* CCutscenesTracker::GetInstance() { return s_instance.get(); }

CCutscenesTracker::CCutscenesTracker() {
    for (const Msg& msg : kMsgs) {
        RegisterMsg(msg.id, msg.name, msg.format);
        LinkMsg(msg.id);
    }
}

CCutscenesTracker::~CCutscenesTracker() {
    for (const Msg& msg : kMsgs) UnRegisterMsg(msg.id);
}

void CCutscenesTracker::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

}  // namespace ProgressTracking
