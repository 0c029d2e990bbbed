#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"

#include <memory>
#include <string_view>
#include <unordered_map>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS {

// Never destroyed: handles with static storage let go of their messages after everything else.
static auto& Table() {
    static auto& table = *new std::unordered_map<std::string_view, std::unique_ptr<CRegisteredMsgs>>;
    return table;
}

CRegisteredMsgs& CRegisteredMsgs::Get(const char* name) {
    if (const auto found = Table().find(name); found != Table().end()) return *found->second;
    auto msg = std::make_unique<CRegisteredMsgs>();
    msg->name = name;
    const std::string_view key = msg->name;
    return *(Table()[key] = std::move(msg));
}

void CRegisteredMsgs::Free() {
    const auto found = Table().find(name);
    const auto msg = std::move(found->second);  // the key lies in it
    Table().erase(found);
}

MsgCounters GetMsgCounters() {
    MsgCounters counters{};
    for (const auto& [name, msg] : Table()) {
        ++counters.registeredMsgs;
        counters.links += static_cast<uint32_t>(msg->links.size());
    }
    return counters;
}

}  // namespace RWS
