// What the main loop brings up, in this order, and takes down in the reverse one.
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
