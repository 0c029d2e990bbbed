#include "game/QuorveFrameWork/Memory.h"
#include "game/System/startup/StartUp.h"

int main(int argc, char** argv) {
    MemHandlerOpen();
    return RWS::StartUp::Main(argc, argv);
}
