// The whole program over the disc that is built with the tests.
#pragma once

#include "tests/game/Game.h"

class RealDiscGame : public Game {
protected:
    explicit RealDiscGame(bool open = true) {
        const std::filesystem::path folder = discPath("").parent_path();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directory_symlink(
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "disc", folder);
        DVDInit();
        if (open) Open();
    }
};
