// The commands that any entity understands: attached resources, its place, its visibility.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

struct RwFrame;

namespace RWS {

class CSystemCommands {
public:
    enum Command : uint32_t { AttachResource = 0, LoadMatrix = 1, Visibility = 4 };
    static ClassId GetClassId();  // section "CSystemCommands"

    static const RWSGUID* FindFirstResource(const CAttributePacket& packet);
    static int GetResourceCountOfType(const CAttributePacket& packet, const char* type);
    // The loaded objects of the attached resources, in the order of attachment; null when there is none.
    static void* FindNthResourceOfType(const CAttributePacket& packet, const char* type, int n,
                                       const char** name = nullptr);
    static void* FindFirstResourceOfType(const CAttributePacket& packet, const char* type, const char** name = nullptr);
    template <class T>
    static T* FindResource(const CAttributePacket& packet, const char* type, int n = 0, const char** name = nullptr) {
        return static_cast<T*>(FindNthResourceOfType(packet, type, n, name));
    }

    // Writes the matrix of a LoadMatrix command into the frame.
    static void UpdateFrame(RwFrame* frame, const CAttributeCommand& command);
};

}  // namespace RWS
