// Skeletal animations whose keys come from the stream of a cutscene while it plays.
//
// Such an animation holds two keys for each node, at its beginning and its end, and goes from one to the other while no
// stream plays. The first one has the number of the node's track in the place of its link.
#pragma once

#include "platform/rw/math/RwTypes.h"

inline constexpr RwInt32 kStreamAnimStandardScheme = 0x1108, kStreamAnimFullScheme = 0x1109;

// The custom data, as it lies in the file.
struct StStreamKeyExtraData {
    char IGCName[32];
    RwInt32 OrignalKeyType;  // the scheme of the keys: the standard one, or that with a scale
    RwUInt32 OriginalInfo;   // means nothing in a file
    RwInt32 AnimID, TrackBase, NumTracks;
};
static_assert(sizeof(StStreamKeyExtraData) == 52);

bool StreamAnimRegister();  // always true
