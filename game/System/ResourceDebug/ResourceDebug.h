// An entry of the debug menu for every light and every texture, under "Debug"; selecting one shows it.
#pragma once

namespace ResourceDebug {

// Plug-ins of the engine, to be attached before the first such object is made.
bool LightDebugAttach();
bool TextureDebugAttach();

}  // namespace ResourceDebug
