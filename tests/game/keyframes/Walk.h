// A skeleton that walks: its first bone goes ahead and bobs, the others swing, each about an axis of its own.
#pragma once

#include <cmath>

#include "game/System/Graphics/KeyFrames/HAnimFullKeyFrame.h"
#include "platform/rw/anim/RtAnimScheme.h"

inline RtAnimAnimation* MakeWalk(RwInt32 scheme, int numNodes, int keysPerNode, float seconds) {
    RtAnimAnimation* walk = RtAnimAnimationCreate(scheme, numNodes * keysPerNode, numNodes, 0, seconds);
    for (int frame = 0; frame < walk->numFrames; ++frame) {
        const float node = static_cast<float>(frame % numNodes);
        const float time = seconds * static_cast<float>(frame / numNodes) / static_cast<float>(keysPerNode - 1);
        auto& key = RtAnimKeyFrameAt<RpHAnimKeyFrame>(*walk, frame);
        key.time = time;
        const RwV3d axis{1, std::sin(node), std::cos(3 * node)};
        // Some have a negative real part.
        RtQuatRotate(&key.q, &axis, 50 * std::sin(6 * time + node) + (frame % numNodes % 3 ? 0.0f : 330.0f),
                     rwCOMBINEREPLACE);
        key.t = node == 0 ? RwV3d{0, 1 + 0.1f * std::sin(12 * time), 2 * time} : RwV3d{0.01f * node, 0.3f, 0};
        if (scheme == kHAnimFullScheme) RtAnimKeyFrameAt<HAnimFullKeyFrame>(*walk, frame).scale = {1, 1 + time, 0.5f};
        RtAnimAnimationSetPreviousFrame(walk, frame, frame < numNodes ? -1 : frame - numNodes);
    }
    return walk;
}
