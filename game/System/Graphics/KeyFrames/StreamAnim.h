// Skeletal animations whose keys come from the stream of a cutscene while it plays.
//
// Such an animation holds two keys for each node, at its beginning and its end, and goes from one to the other while no
// stream plays. The first one has the number of the node's track in the place of its link.
#pragma once

#include "libs/Quorve/Graphics/CutsceneFormat.h"

struct RtAnimKeyFrameHeader;

bool StreamAnimRegister();  // always true

// Moves the keys of a track closer to the time; false, and they stay, where the stream has no better ones.
using StreamedKeysHook = bool (*)(unsigned track, unsigned keyFrameSize, float time, RtAnimKeyFrameHeader*& key1,
                                  RtAnimKeyFrameHeader*& key2);
void SetStreamedKeysHook(StreamedKeysHook hook);
