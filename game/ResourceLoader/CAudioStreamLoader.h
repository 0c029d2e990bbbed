// Loads sound projects into memory. The resource's data is the Audio::EventGroup.
#pragma once

#include "game/QuorveFrameWork/Resources/CResource.h"

namespace ResourceLoader {

// Its resource is named as the project, and stays while a relay keeps one of its sounds.
class CAudioStreamLoader {
public:
    static RWS::CResource* Load(const RWS::ResourceSource& source);
};

// Its resource goes with its stream, and takes the sounds along.
class CAudioCuesStreamLoader {
public:
    static RWS::CResource* Load(const RWS::ResourceSource& source);
};

}  // namespace ResourceLoader
