#include <malloc.h>

#include "game/System/startup/StartUp.h"

int main(int argc, char** argv) {
    // The software graphics driver allocates while it draws; handing its blocks back to the system costs more than
    // drawing.
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    return RWS::StartUp::Main(argc, argv);
}
