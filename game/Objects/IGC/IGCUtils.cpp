/*
 * Ties the cutscene messages to their names and data types in one table, which Register and
 * UnRegister share, so that both treat the same set. The playing flag is a single one for the
 * whole program: it counts nothing, and the last caller of SetIsPlayingIGC decides.
 */
#include "game/Objects/IGC/IGCUtils.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

namespace IGC {

static constexpr RWS::NamedMsg kCutsceneMessages[] = {
    {Msg::IGCStart, "IGCStart", "IGCInfo*"},       {Msg::IGCSkip, "IGCSkip", "IGCInfo*"},
    {Msg::IGCEnding, "IGCEnding", "IGCInfo*"},     {Msg::IGCEnd, "IGCEnd", "IGCInfo*"},
    {Msg::IGCSkipRequest, "IGCSkipRequest", ""},   {Msg::IGCActive, "IGCActive", "*"},
    {Msg::IGCReallyActive, "IGCReallyActive", ""}, {Msg::IGCUpdateOldMusic, "IGCUpdateOldMusic", "const char*"},
};

void Msg::Register() { RWS::RegisterMsgs(kCutsceneMessages); }

void Msg::UnRegister() { RWS::UnRegisterMsgs(kCutsceneMessages); }

static bool s_isPlayingIGC = false;

bool IsPlayingIGC() { return s_isPlayingIGC; }
void SetIsPlayingIGC(bool playing) { s_isPlayingIGC = playing; }

}  // namespace IGC
