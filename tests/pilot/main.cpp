// The game with a pilot at its remotes. It ends with his route; the status is 1 when he couldn't follow it.
#include <cstdio>
#include <iostream>
#include <optional>

#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/startup/CTrace.h"
#include "game/System/startup/ResetShutdown.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/Screens/Start/CBootSequence.h"
#include "platform/host/Modules.h"
#include "platform/host/host.h"
#include "tests/pilot/Pilot.h"

// Runs the game with a pilot in the player's place: main brings up memory, host and game, lets the
// pilot follow a route from a file or from standard input, and then takes everything down again.
// The message observer captures nothing, so it reaches the pilot and the optional trace through
// these two statics.
static std::optional<Pilot> s_pilot;
static std::optional<RWS::CTrace> s_trace;

static bool FollowRoute(const std::string& file) {
    try {
        file == "-" ? s_pilot->FollowLines(std::cin) : s_pilot->FollowFile(file);
        return true;
    } catch (const discgen::SourceError& error) {
        // A route that fails ends here with a message and a picture, not with the program: main
        // still has to shut the game down.
        std::fprintf(stderr, "%s (%s)\n", error.what(), s_pilot->Describe().c_str());
        s_pilot->TakePicture("failed");
        return false;
    }
}

int main(int argc, char** argv) {
    MemHandlerOpen();
    std::string zone, route, pictures;
    host::start(argc, argv,
                {{"--zone", "NAME", "begins in this zone; without it as the players' program does", &zone},
                 {"--route", "FILE", "what the pilot is to do; \"-\" reads it line by line", &route},
                 {"--pictures", "DIR", "where the route's pictures go", &pictures}});
    host::startScript("/dev/null");  // an empty one, which keeps the devices off the remotes
    // Must come before the observer is set, which uses the pilot without asking whether he exists.
    s_pilot.emplace(pictures);
    if (!host::options().trace.empty()) s_trace.emplace(host::options().trace);
    RWS::SetMsgObserver([](const RWS::CMsg& msg, const char* name) {
        s_pilot->Hear(name);
        if (s_trace) RWS::CTrace::OnMsg(msg, name);
    });
    RWS::StartUp::Open();
    zone.empty() ? BootSequence::Start() : RWS::StartUp::BootZone(zone);
    const bool followed = FollowRoute(route);
    s_pilot->Conclude();
    // Runs drawLast + 2 frames, so two when drawLast is 0.
    for (int frame = 0; frame <= host::options().drawLast + 1; ++frame) RWS::StartUp::Frame();  // the last picture
    host::request(host::Request::Power);                                                        // he closes the window
    while (!IsShuttingDown()) RWS::StartUp::Frame();
    RWS::StartUp::Close();
    // The observer looks at s_trace, so it goes before the trace does.
    RWS::SetMsgObserver(nullptr);
    s_trace.reset();
    host::stop();
    // A failed route outranks whatever status the host has.
    return followed ? host::exitStatus() : 1;
}
