// Program entry: brings the machine, the engine and the main loop up, and runs frames until somebody asks for the end.
#pragma once

#include <string>

namespace RWS::StartUp {

int Main(int argc, char** argv);

// Between host::start and host::stop.
void Open();
void BootZone(const std::string& name);  // or what the registry wants, or the developers' menu
void Frame();
void Close();

// Registers what the game adds to the engine's objects, before the first of them exists. False when one failed.
bool AttachPlugins();

}  // namespace RWS::StartUp
