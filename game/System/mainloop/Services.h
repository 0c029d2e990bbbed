// What the main loop brings up, in this order, and takes down in the reverse one.
//
// Between Open and Close all of them exist, and frames run only then: nobody who is called by a frame asks whether they
// do. What comes and goes is a zone, a cutscene, the session and what the disc's streams bring. An entity is born with
// those services that stand above "global streams" in the table, and finds no others when it dies: the window may be
// closed while the program still starts.
//
// A new manager gets its line in the table of Services.cpp, behind everything that it needs while it comes up.
#pragma once

#include <span>

namespace RWS::MainLoop {

struct Service {
    const char* name;
    void (*open)();
    void (*close)();  // null: lives to the program's end
};

std::span<const Service> GetServices();

}  // namespace RWS::MainLoop
