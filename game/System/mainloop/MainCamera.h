// The one camera that the whole game is drawn with; the camera director moves it.
#pragma once

namespace RWS::MainLoop {

void CreateMainCamera();  // and puts it into the frame's record
void DestroyMainCamera();

}  // namespace RWS::MainLoop
