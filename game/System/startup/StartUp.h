// Program entry: brings the machine, the engine and the main loop up, and runs frames until somebody asks for the end.
#pragma once

namespace RWS::StartUp {

int Main(int argc, char** argv);

}  // namespace RWS::StartUp
