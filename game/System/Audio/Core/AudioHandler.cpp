/*
 * Turns away resources of type rwID_SOUNDBANK, whatever the case of the letters, and requests
 * without a type or stream. The rest goes to the inherited loader; outSize is zeroed first, so a
 * refusal reports 0.
 */
#include "game/System/Audio/Core/AudioHandler.h"

#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace RWS {

CResource* AudioHandler::Load(const char* name, const char* type, const char* resourcePath, RwStream* stream,
                              uint32_t size, uint32_t& outSize) {
    RWS_ASSERT(type, "Failed PRE-condition: psType");
    RWS_ASSERT(resourcePath, "Failed PRE-condition: psResourcePath");
    RWS_ASSERT(stream, "Failed PRE-condition: pStream");
    outSize = 0;
    if (!type || !stream || UTILS::StringsEqualCI(type, "rwID_SOUNDBANK")) return nullptr;
    return Load(name, type, resourcePath, stream, size, outSize, nullptr);
}

}  // namespace RWS
