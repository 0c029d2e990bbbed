#include "game/Objects/IGC/IGCUtils.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace IGC {

static constexpr struct {
    RWS::CEventId& id;
    const char *name, *format;
} kCutsceneMessages[] = {
    {Msg::IGCStart, "IGCStart", "IGCInfo*"},       {Msg::IGCSkip, "IGCSkip", "IGCInfo*"},
    {Msg::IGCEnding, "IGCEnding", "IGCInfo*"},     {Msg::IGCEnd, "IGCEnd", "IGCInfo*"},
    {Msg::IGCSkipRequest, "IGCSkipRequest", ""},   {Msg::IGCActive, "IGCActive", "*"},
    {Msg::IGCReallyActive, "IGCReallyActive", ""}, {Msg::IGCUpdateOldMusic, "IGCUpdateOldMusic", "const char*"},
};

void Msg::Register() {
    for (const auto& [id, name, format] : kCutsceneMessages) RWS::CEventHandler::RegisterMsg(id, name, format);
}

void Msg::UnRegister() {
    for (const auto& message : kCutsceneMessages) RWS::CEventHandler::UnRegisterMsg(message.id);
}

static bool s_isPlayingIGC = false;

bool IsPlayingIGC() { return s_isPlayingIGC; }
void SetIsPlayingIGC(bool playing) { s_isPlayingIGC = playing; }

}  // namespace IGC
