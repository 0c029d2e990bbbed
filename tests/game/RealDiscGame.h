// The whole program over the disc that is built with the tests.
#pragma once

#include "tests/game/Game.h"

class RealDiscGame : public Game {
protected:
    explicit RealDiscGame(bool open = true) {
        PutRealDisc();
        if (open) Open();
    }
};
