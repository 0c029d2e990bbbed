// Effect clumps: models whose materials, atomics and frames know more than the engine's own.
//
// A material may be seen from both sides, blend with the picture and change its colour over time; an atomic takes from
// its materials how it is drawn, and may fade; a frame may turn towards the camera. All of it is stored in the model's
// file, as chunks in the extension of the object that it belongs to. Nothing here draws, so tools can write such models
// too; how they are drawn: BravelT1Render.h.
#pragma once

// Due before the first object of the engine exists. False: a plug-in couldn't be attached.
bool BravelT1EffectPluginAttach();
