// Has entities made by their class names, later in the frame. None is made yet.
#pragma once

namespace RWS {
class CAttributeHandler;
class CAttributePacket;
}  // namespace RWS

namespace Spawning {

class CBaseSpawner {
public:
    using Callback = void (*)(RWS::CAttributeHandler* entity, void* data);
    static void QueueSpawn(const char* /*className*/, const RWS::CAttributePacket*, Callback /*created*/,
                           void* /*data*/, int /*dataSize*/, Callback /*postCreated*/) {}
};

}  // namespace Spawning
