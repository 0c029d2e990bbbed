#include "tests/game/triggers/TriggerStage.h"

#include <cctype>
#include <cstdio>
#include <sstream>

#include "game/PauseManager/PauseManager.h"
#include "game/System/Core/Debug.h"

namespace {

RwV3d ParseVector(const char* text) {
    RwV3d vector;
    std::sscanf(text, "%f,%f,%f", &vector.x, &vector.y, &vector.z);
    return vector;
}

assets::PacketWriter ParseEntity(const std::string& text, int number) {
    std::istringstream words(text);
    std::string word;
    words >> word;
    assets::PacketWriter packet(word, assets::NameGUID("entity" + std::to_string(number)));
    RwMatrix place;
    while (words >> word) {
        const size_t sign = word.find_first_of(":=#");
        const char* value = word.c_str() + (sign + 1);  // all of it without a sign
        const auto command = static_cast<uint32_t>(std::atoi(word.c_str()));
        if (word[0] == '[') {
            packet.Section(word.substr(1, word.size() - 2));
        } else if (word.starts_with("at:")) {
            place.pos = ParseVector(value);
        } else if (word.starts_with("size:")) {
            const RwV3d size = ParseVector(value);
            RwMatrixScale(&place, &size, rwCOMBINEPRECONCAT);
        } else if (word.at(sign) == ':') {
            packet.Text(command, value);
        } else if (word[sign] == '=') {
            packet.Real(command, std::stof(value));
        } else {
            packet.I32(command, std::atoi(value));
        }
    }
    return packet.Place(place);
}

}  // namespace

TriggerStage::TriggerStage() {
    s_stage = this;
    PutFile("EnForest12", ZoneFile({Zone()}));
    m_steps["|"] = [] { Tell("|"); };
    m_steps["reload"] = [] { Enter("EnForest11"); };
    m_steps["paused?"] = [] { Tell(RWS::MainLoop::Logic::IsRunning() ? "running" : "paused"); };
    m_steps["zone?"] = [] { Tell(Zones().GetActiveZone()->GetName()); };
}

TriggerStage::~TriggerStage() { End(); }

void TriggerStage::PlayAll(std::span<const Case> cases) {
    for (const Case& play : cases) {
        Begin(play.script);
        EXPECT_EQ(Play(play.steps), play.outcome) << play.what;
        if (m_onEnd) m_onEnd();
        End();
    }
}

void TriggerStage::Begin(const std::string& script) {
    SetUpZone(script);
    RWS::SetMsgObserver([](const RWS::CMsg& msg, const char* name) { s_stage->Observe(msg, name); });
    RWS::SetAssertObserver([](const char*) { Tell("!"); });
}

void TriggerStage::SetUpZone(const std::string& script) {
    assets::StreamWriter stream;
    stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(Floor())).Create(Zone());
    PutFile("EnForest11", WithScript(stream, script));
    Open();
    Enter("EnForest11");
}

TriggerStage::Data TriggerStage::WithScript(assets::StreamWriter& stream, const std::string& script) const {
    std::istringstream entities(script);
    int number = 0;
    for (std::string entity; std::getline(entities, entity, ';');) {
        Packet packet = ParseEntity(entity, ++number);
        if (m_furnish) m_furnish(stream, packet);
        stream.Create(packet);
    }
    return stream.Write();
}

void TriggerStage::End() {
    RWS::SetMsgObserver(nullptr);
    RWS::SetAssertObserver(nullptr);
    m_walkers.clear();
    Close();
    Pause::gPauseManager.SetUnPaused(~0u);
}

std::string TriggerStage::Play(const std::string& steps) {
    m_outcome.clear();
    std::istringstream words(steps);
    for (std::string word; words >> word;) Step(word);
    return m_outcome;
}

void TriggerStage::Step(const std::string& word) {
    if (m_steps.contains(word)) return m_steps[word]();
    if (word[0] == '+') return Frames(std::stoi(word));
    const size_t at = word.find_first_of("@>~=");
    const char sign = at == word.npos ? 0 : word[at];
    const std::string name = word.substr(0, at);
    if (sign == '~') {
        m_walkers.erase(name);
    } else if (sign == '@' || sign == '>') {
        GetWalker(name).SetPosition(ParseVector(&word[at + 1]));
        if (sign == '>') Frames();
    } else {
        m_sendsItself = true;
        RWS::SendMsg(name.c_str(), sign ? RWS::MsgWordFromReal(std::stof(&word[at + 1])) : nullptr);
    }
}

Walker& TriggerStage::GetWalker(const std::string& name) {
    using namespace ActivatorMessages;
    RWS::CEventId* kind = name == "p" || name == "q" ? &player_trigger : name == "a" ? &ally_trigger : &enemy_trigger;
    if (!m_walkers[name]) m_walkers[name] = std::make_unique<Walker>(kind);
    return *m_walkers[name];
}

void TriggerStage::Observe(const RWS::CMsg& msg, const std::string& name) {
    if (std::exchange(m_sendsItself, false)) return;
    if (const auto watched = m_watched.find(name); watched != m_watched.end()) {
        return Tell(watched->second ? name + "(" + watched->second(msg.pData) + ")" : name);
    }
    if (!std::islower(name[0]) || name.starts_with("iMsg") || name.ends_with("_trigger")) return;
    if (name.find('.') != name.npos) return;  // the scripts of the disc's zones name theirs so
    std::string who;
    for (const auto& [walkerName, walker] : m_walkers) {
        if (msg.pData == &walker->m_activator) who = ":" + walkerName;
    }
    Tell(name + who);
}

void TriggerStage::Tell(const std::string& word) {
    s_stage->m_outcome += s_stage->m_outcome.empty() ? word : " " + word;
}

void TriggerStage::Watch(const char* message, std::function<std::string(void*)> describe) {
    m_watched[message] = std::move(describe);
}

std::string TriggerStage::Text(float number) { return (std::ostringstream() << number).str(); }
