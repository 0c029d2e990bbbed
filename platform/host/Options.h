// The command line as data: one table says each option's name, argument, help and effect.
#pragma once

#include <string>
#include <vector>

#include "platform/host/host.h"

namespace host {

struct CommandLine {
    Options options;
    bool help = false;
    std::string error;  // one line; empty when everything is sound
};

// arguments are those behind the program's name.
CommandLine readCommandLine(const std::vector<std::string>& arguments, const std::vector<ExtraOption>& extra);
std::string helpText(const std::vector<ExtraOption>& extra);

}  // namespace host
