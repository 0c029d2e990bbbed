// Bundles of resources that belong together, such as an effect's model with its animations (type "rwID_RWS").
//
// What a bundle holds goes with it and can't be found in the resource manager.
#pragma once

#include <vector>

namespace RWS {
class CEventHandler;
class CResource;
}  // namespace RWS
namespace Effects {
struct SFX_add_info;
}
struct RpClump;
struct RtAnimAnimation;

struct RWSDef {
    std::vector<RWS::CResource*> resource_list;     // owned
    Effects::SFX_add_info* SFXCacheData = nullptr;  // the effects manager's
};

// Types are compared ignoring case; a null bundle is an empty one.
class RWSHandler {
public:
    static int GetResourceCountOfType(const RWSDef* bundle, const char* type);
    // The object, not its resource; null when there aren't so many.
    static void* FindResourceOfType(const RWSDef* bundle, const char* type, int index);
    static void* FindFirstResourceOfType(const RWSDef* bundle, const char* type) {
        return FindResourceOfType(bundle, type, 0);
    }

    // A clone that belongs to the caller; its atomics lead back to the handler.
    static RpClump* CreateClump(const RWSDef* bundle, RWS::CEventHandler* handler, int index);
    static RtAnimAnimation* CreateAnimation(const RWSDef* bundle, int index);  // the bundle's own
};
