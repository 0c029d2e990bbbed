// Plays the game as a player does: he sees where his hero is and has nothing but a remote. What he is to do stands in
// a route, in the grammar of the disc's sources. Unlike recorded input, a route survives a moved tree or camera.
//
//     go X Z X Z … within R slowly    runs from place to place, and hops where he is stuck; the options may be left out
//     jump X Z twice                  jumps, and steers there until he has landed
//     lean X Z SECONDS                runs towards a place that he won't reach: against a block, or an arm
//     face X Z                        turns on the spot
//     strike RANGE                    goes to the nearest enemy within the range, and strikes once
//     press B, hold B, release B      buttons are called as in platform/host/Script.cpp
//     stick X Y, point X Y            until further notice; who points presses a mouse's buttons
//     rest SECONDS
//     roam SEED SECONDS               plays at random, and must never be stuck, out of the picture or in the dark
//     player 2                        what follows is his; he connects his remote
//
//     wait MESSAGE SECONDS            until it is sent the next time; 20 seconds, unless they are given
//     expect MESSAGE SECONDS          the same, unless it has been sent since it was last expected
//     never MESSAGE                   it hasn't been sent since it was last expected
//     until MESSAGE SECONDS { … }     does that again and again, and stops in the midst of it; 120 seconds
//     repeat COUNT { … }
//     play NAME                       follows that route, too, but for its options
//     at X Y Z RADIUS                 there he must be
//
// Two things that a player wouldn't like are told in a line each, and heard as messages: "a hop", when "go" had to hop,
// and "hidden", when something has stood before his hero for half a second. So "never hidden" is a promise of the
// route, for when it is played by itself.
//
// For trying a level out: where (prints it), teleport X Y Z, send MESSAGE, picture NAME, film NAME SECONDS (a picture
// every so often from now on; 0 ends it). Pictures are only taken when there is a folder for them, and take no time.
#pragma once

#include <istream>
#include <map>
#include <string>
#include <vector>

#include "game/System/toolkits/math/NVec3.h"
#include "tests/pilot/Sight.h"
#include "tools/discgen/source/Words.h"

namespace Characters {
class CCharacterBehaviour;
}

class Pilot {
public:
    explicit Pilot(std::string pictureFolder) : m_pictureFolder(std::move(pictureFolder)) {}

    // Both throw a SourceError where he can't.
    void FollowFile(const std::string& file);
    void Follow(const std::vector<discgen::Statement>& route);
    // Each line at once. Until the next one comes the game stands still: one can look at the picture and decide.
    void FollowLines(std::istream& lines);
    void Hear(const std::string& message);
    std::string Describe() const;  // how things stand
    void Conclude() const;         // says how much of the time the heroes were hidden
    void TakePicture(const std::string& name);

private:
    using Words = discgen::Words;
    struct Heard {
        int count = 0, expected = 0;
    };
    // Of an "until", which ends what is within it by throwing its goal.
    struct Goal {
        std::string message;
        int lastFrame;
    };

    void Do(const discgen::Statement& step);
    void Go(Words& words);
    void Jump(Words& words);
    void Lean(Words& words);
    void Face(Words& words);
    void Strike(Words& words);
    void Press(Words& words);
    void Hold(Words& words);
    void Release(Words& words);
    void Stick(Words& words);
    void Point(Words& words);
    void Rest(Words& words);
    void Roam(Words& words);
    void Player(Words& words);
    void Wait(Words& words);
    void Expect(Words& words);
    void Never(Words& words);
    void Until(Words& words);
    void Repeat(Words& words);
    void Play(Words& words);
    void At(Words& words);
    void Where(Words& words);
    void Teleport(Words& words);
    void Send(Words& words);
    void Picture(Words& words);
    void Film(Words& words);

    void Frames(int count = 1);
    // Runs frames until `done` says so, and fails when that takes longer.
    template <class Done>
    void Await(float seconds, const std::string& failure, Done done);
    bool TakeHeard(const std::string& message);
    void Notice(const std::string& message, const std::string& detail = "");
    void WatchHero();

    static Characters::CCharacterBehaviour* FindHero(int remote);
    Characters::CCharacterBehaviour& Hero();              // waits for him
    float Steer(const NVec3& place, float strength = 1);  // returns how far it is along the ground
    void RunTo(const NVec3& place, float within, float strength);
    void StepOutOfFriend(const NVec3& enemy);
    void SetStick(float x, float y);
    void SetButtons(uint32_t buttons, bool down);
    void Tap(uint32_t buttons);

    const discgen::Statement* m_step = nullptr;
    int m_remote = 0;
    bool m_isWithinAnother = false;  // this route is played by another one
    std::map<std::string, Heard> m_heard;
    std::vector<Goal> m_goals;
    std::string m_pictureFolder, m_film;
    int m_filmFrames = 0;  // between two of its pictures
    Sight m_sight;
    int m_framesWatched = 0, m_framesHidden = 0, m_hiddenInARow = 0;
};
