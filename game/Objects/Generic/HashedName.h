// A name by which the objects of a level find each other, with its hash. An empty one in the data changes nothing.
//
//     {0, RWS::Into<&CMovePathNode::m_name>},
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/misc/StringHash.h"

struct HashedName {
    void Read(const RWS::CAttributeCommand& command) {
        if (const char* name = command.GetAs_String()) *this = {name, UTILS::GetStringHash(name)};
    }

    const char* text = nullptr;  // the packet's
    uint32_t id = 0;
};
