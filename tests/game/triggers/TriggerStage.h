// Plays a level's script, and tells what came of it.
//
// A script is entities, parted by ";": a class, then its commands.
//     0:text  1=0.5  2#1       a text, a real number, a whole one
//     [AreaTriggerBase]        the section of those that follow
//     at:1,0,2  size:4,2,2     its place
//
// Steps are words:
//     go  jump=0.5             sends a message; with a number in place of the payload
//     +3                       three frames
//     p@1,0,2  p>1             puts a walker there (y and z may be left out); ">" lets a frame pass, too. The walkers
//     "p"
//                              and "q" are players, "a" is an ally, all others are enemies
//     p~                       destroys him
//     reload                   builds the zone anew
//     |                        goes into the outcome, as a mark of time
// and whatever a test adds to m_steps.
//
// The outcome is the messages that were sent meanwhile: the script's own, which begin with a small letter, and those of
// m_watched. An assertion shows as "!".
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "tests/game/Walker.h"
#include "tests/game/ZoneGame.h"

class TriggerStage : public ZoneGame {
protected:
    struct Case {
        const char *what, *script, *steps, *outcome;
    };

    TriggerStage();
    ~TriggerStage() override;

    void PlayAll(std::span<const Case> cases);  // each in a game of its own
    void Begin(const std::string& script);
    std::string Play(const std::string& steps);
    void End();
    virtual void SetUpZone(const std::string& script);  // starts the game: on a bare floor
    Data WithScript(assets::StreamWriter& stream, const std::string& script) const;

    static void Tell(const std::string& word);
    // The message, with what this says of its payload, if anything.
    void Watch(const char* message, std::function<std::string(void* payload)> describe = nullptr);
    static std::string Text(float number);
    Walker& GetWalker(const std::string& name);

    std::map<std::string, std::function<void()>> m_steps;
    std::function<void(assets::StreamWriter&, Packet&)> m_furnish;  // may add to each entity
    std::function<void()> m_onEnd;

private:
    void Step(const std::string& word);
    void Observe(const RWS::CMsg& msg, const std::string& name);

    static inline TriggerStage* s_stage = nullptr;
    std::string m_outcome;
    bool m_sendsItself = false;
    std::map<std::string, std::function<std::string(void*)>> m_watched;
    std::map<std::string, std::unique_ptr<Walker>> m_walkers;
};
