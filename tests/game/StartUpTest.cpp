#include "game/System/startup/StartUp.h"

#include "tests/Machine.h"

using StartUpDeathTest = Machine;

TEST_F(StartUpDeathTest, SaysThatTheDiscIsDamaged) {
    putOnDisc("sh.arc", "not an archive");
    std::string arguments[] = {"game",   "--no-draw",          "--virtual-time", "--disc", discPath("").string(),
                               "--nand", nandPath("").string()};
    char* pointers[std::size(arguments) + 1]{};
    for (size_t i = 0; i < std::size(arguments); ++i) pointers[i] = arguments[i].data();
    EXPECT_EXIT(RWS::StartUp::Main(std::size(arguments), pointers), testing::ExitedWithCode(1),
                "disc is missing or damaged: .*/disc");
}
