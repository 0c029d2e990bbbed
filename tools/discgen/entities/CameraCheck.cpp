/*
 * Gathers the cameras, cutscene triggers and relays of one stream, then tests that each message
 * sent at the end of a view leads to the selection of a camera. Add collects entity by entity;
 * Check must come after the last one, since a message can be answered by an entity further down.
 * Entities are kept as copies.
 */
#include "tools/discgen/entities/CameraCheck.h"

#include <algorithm>

namespace discgen {

static std::vector<std::string> ValuesOf(const Statement& entity, const std::string& attribute) {
    const auto line = std::ranges::find(entity.block, attribute, &Statement::Head);
    if (line == entity.block.end()) return {};
    return {line->words.begin() + 1, line->words.end()};
}

void CameraCheck::Add(const Statement& entity, const std::vector<const SchemaAttribute*>& attributes) {
    if (entity.Head() == "CMessageRelay") {
        for (const std::string& heard : ValuesOf(entity, "trigger")) {
            // Each heard message is paired with each sent one: "trigger a b" with "sends c d"
            // gives a-c, a-d, b-c and b-d.
            for (const std::string& sent : ValuesOf(entity, "sends")) m_relayed.emplace(heard, sent);
        }
    }
    if (entity.Head() == "CIGCTrigger") m_cutscenes.push_back(entity);
    if (!std::ranges::count(attributes, "CBaseCamera", &SchemaAttribute::section)) return;
    m_cameras.push_back(entity);
    for (const char* attribute : {"selected", "smoothly_selected"}) {
        for (const std::string& message : ValuesOf(entity, attribute)) m_selecting.insert(message);
    }
}

bool CameraCheck::Selects(const std::string& message, std::set<std::string>& followed) const {
    if (m_selecting.contains(message)) return true;
    // Relays can form a ring: with a to b and b to a, the second visit to a ends here instead of
    // recursing for ever.
    if (!followed.insert(message).second) return false;
    const auto [first, last] = m_relayed.equal_range(message);
    return std::any_of(first, last, [&](const auto& relay) { return Selects(relay.second, followed); });
}

void CameraCheck::Check(bool resident) const {
    for (const Statement& camera : m_cameras) {
        const std::string& kind = camera.Head();
        if (resident && kind != "CMapCamera") camera.Fail("a camera that is always there would stay selected");
        if (&camera == &m_cameras.front() && (kind == "CameraPair" || kind == "CFmaCamera" || kind == "CIGCCamera")) {
            camera.Fail(kind + " can't be the first camera: only its message sets it going");
        }
        CheckViewGoesOn(camera, "ended");
    }
    for (const Statement& cutscene : m_cutscenes) CheckViewGoesOn(cutscene, "finished");
}

void CameraCheck::CheckViewGoesOn(const Statement& entity, const char* attribute) const {
    for (const std::string& message : ValuesOf(entity, attribute)) {
        // Each message starts with an empty set; otherwise one that an earlier message had passed
        // through would count as a dead end.
        std::set<std::string> followed;
        if (!Selects(message, followed)) entity.Fail("\"" + message + "\" must select a camera");
    }
}

}  // namespace discgen
