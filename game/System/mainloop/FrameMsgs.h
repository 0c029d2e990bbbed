// The registration of the messages that every frame sends. They live as long as the main loop is open.
#pragma once

namespace RWS::MainLoop {

void RegisterFrameMsgs();
void UnRegisterFrameMsgs();

}  // namespace RWS::MainLoop
