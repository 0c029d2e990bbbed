// Loads bundles: behind the usual 20 bytes come the same chunks as those of a stream's embedded assets.
#pragma once

#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/ResourceLoader/RWSHandler.h"

namespace ResourceLoader {

class CRWSStreamLoader {
public:
    class CResource : public RWS::CResource {
    public:
        explicit CResource(uint32_t size) : RWS::CResource(&m_bundle, size) {}
        ~CResource() override;
        void Add(RWS::CResource* resource) { m_bundle.resource_list.push_back(resource); }

    private:
        RWSDef m_bundle;
    };

    static RWS::CResource* Load(const RWS::ResourceSource& source);
};

}  // namespace ResourceLoader
