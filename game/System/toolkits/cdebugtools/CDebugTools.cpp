#include "game/System/toolkits/cdebugtools/CDebugTools.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DisplayDebugTools.h"

namespace RWS::Generic {

const ClassId CDebugTools::kClassId = CClassFactory::Registrar<CDebugTools>("CDebugTools");

const AttributeTable<CDebugTools> CDebugTools::kAttributes = {
    {0, [](CDebugTools&, const auto& command) { smTimeModifier = command.GetAs_float(); }},
    {1, [](CDebugTools&, const auto& command) { smForcedDTime = command.GetAs_bool(); }},
    {2, 15, &CDebugTools::ReadSwitch},
    {16, 23, &CDebugTools::ReadDrawing},
    {24, 56, &CDebugTools::ReadChannel},
    {58, &CDebugTools::ReadChannel},
};

void CDebugTools::HandleAttributes(const CAttributePacket& packet) {
    CAttributeHandler::HandleAttributes(packet);
    ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CDebugTools::ReadSwitch(const CAttributeCommand& command) {
    using namespace DebugSwitches;
    constexpr enum_flags kFromTheSecond[] = {m_enable_printf, m_enable_metrics_printf, m_enable_message_flow_debug_info,
                                             m_enable_collision_debug_info, m_enable_displaysectors};
    constexpr uint32_t kFirstMetric = 7;
    const uint32_t id = command.GetCommandId();
    const auto metric = [&] { return enum_flags(m_enable_Metric_RwResourcesGetArenaUsage + id - kFirstMetric); };
    SetSwitch(id < kFirstMetric ? kFromTheSecond[id - 2] : metric(), command.GetAs_bool());
}

// The editor's list begins with "zero". The chip has nothing for its last, "saturated source alpha".
static RwBlendFunction Map_AttributeListToBlendMode(uint32_t index) {
    return index < rwBLENDINVDESTCOLOR ? static_cast<RwBlendFunction>(index + 1) : rwBLENDZERO;
}

void CDebugTools::ReadDrawing(const CAttributeCommand& command) {
    DebugTools::DisplayDebugTools& tools = *DebugTools::DisplayDebugTools::GetInstance();
    if (command.GetCommandId() == 16) return tools.SetStartRenderEvent(command.GetAs_char_ptr());
    const uint32_t value = command.GetAs_RwUInt32();
    switch (command.GetCommandId()) {
        case 17:
            return tools.SetRenderPriority(static_cast<uint16_t>(value));
        case 18:
            return tools.SetRENDERSTATECULLMODE(value == 1   ? rwCULLMODECULLBACK
                                                : value == 2 ? rwCULLMODECULLFRONT
                                                             : rwCULLMODECULLNONE);
        case 19:
            return tools.SetRENDERSTATESRCBLEND(Map_AttributeListToBlendMode(value));
        case 20:
            return tools.SetRENDERSTATEDESTBLEND(Map_AttributeListToBlendMode(value));
        case 21:
            return tools.SetRENDERSTATEVERTEXALPHAENABLE(value);
        case 22:
            return tools.SetRENDERSTATEZWRITEENABLE(value);
        case 23:
            return tools.SetRENDERSTATEZTESTENABLE(value);
    }
}

// Those of single developers come first, then the sections; the lowest bit is nobody's.
void CDebugTools::ReadChannel(const CAttributeCommand& command) {
    constexpr uint32_t kBeforeDevelopers = 23, kBeforeSections = 41;
    const uint32_t id = command.GetCommandId();
    const bool isDevelopers = id <= kBeforeSections;
    __setDbgChannelMode(isDevelopers, 1u << (id - (isDevelopers ? kBeforeDevelopers : kBeforeSections)),
                        command.GetAs_int());
}

}  // namespace RWS::Generic
