// Loads the graphs of characters and of the AI; the resource's data is a KeskWorkspace.
#pragma once

#include "game/QuorveFrameWork/Resources/CResource.h"

namespace ResourceLoader {

class CKeskStreamLoader {
public:
    class CResource : public RWS::CResource {
    public:
        using RWS::CResource::CResource;
        ~CResource() override;
    };

    static RWS::CResource* Load(const RWS::ResourceSource& source);  // raw
};

}  // namespace ResourceLoader
