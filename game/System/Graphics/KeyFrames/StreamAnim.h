// Skeletal animations whose keys come from the stream of a cutscene while it plays.
//
// Such an animation holds two keys for each node, at its beginning and its end, and goes from one to the other while no
// stream plays. The first one has the number of the node's track in the place of its link.
#pragma once

#include "libs/Quorve/Graphics/CutsceneFormat.h"

bool StreamAnimRegister();  // always true
