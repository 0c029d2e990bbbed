// Who tells whom what: every message that somebody waits for must be sent by somebody, and the reverse.
//
// "messages.txt" lists what the program itself says and hears:
//
//     program sends INQ_ACTN_JUMP
//     program hears AutoSaveGame
#pragma once

#include <map>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Sources;

class Wiring {
public:
    // Empty names connect nothing.
    void Send(const std::string& message, const Place& place) { Add(m_sent, message, place); }
    void Hear(const std::string& message, const Place& place) { Add(m_heard, message, place); }
    void Check(Sources& sources) const;

private:
    using Users = std::map<std::string, Place>;  // the first of each message
    static void Add(Users& users, const std::string& message, const Place& place) {
        if (!message.empty()) users.emplace(message, place);
    }

    Users m_sent, m_heard;
};

}  // namespace discgen
