// Loads resources as anybody does, but makes nothing of bare sound banks: sounds come as projects.
#pragma once

#include "game/QuorveFrameWork/Resources/CResourceHandler.h"

namespace RWS {

class AudioHandler : public CResourceHandler {
public:
    AudioHandler() : CResourceHandler(nullptr) {}

    using CResourceHandler::Load;
    CResource* Load(const char* name, const char* type, const char* resourcePath, RwStream* stream, uint32_t size,
                    uint32_t& outSize);
};

}  // namespace RWS
