// How the main loop puts its two halves back to their beginnings when it opens.
#pragma once

namespace RWS::MainLoop {

namespace Logic {
void Reset();
}
namespace Render {
void Reset();
}

}  // namespace RWS::MainLoop
