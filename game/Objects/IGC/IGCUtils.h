// Cutscenes that the level's own entities play.
//
// A CIGCTrigger runs one: it fades out, opens the cIGCStream, and says "IGCStart". Whoever has an animation for that
// cutscene plays it. The CIGCCamera's end is the end: it says "IGCEnding" during its last moments, and then "IGCEnd".
// Nobody gives the view back: the trigger's message "finished" must select a camera.
#pragma once

#include "game/QuorveFrameWork/Messages/MsgSet.h"

namespace IGC {

// Valid while a trigger or a camera of a cutscene exists.
namespace Msg {

inline RWS::CEventId IGCStart, IGCSkip, IGCEnding, IGCEnd;  // IGCInfo*
inline RWS::CEventId IGCSkipRequest;
inline RWS::CEventId IGCActive;          // the word becomes 1 while one plays
inline RWS::CEventId IGCReallyActive;    // and while one waits to begin
inline RWS::CEventId IGCUpdateOldMusic;  // const char*

void Register();  // each call wants one of UnRegister
void UnRegister();
using Set = RWS::MsgSet<Register, UnRegister>;  // the first base of whoever has them in his table

}  // namespace Msg

bool IsPlayingIGC();
void SetIsPlayingIGC(bool playing);

}  // namespace IGC
