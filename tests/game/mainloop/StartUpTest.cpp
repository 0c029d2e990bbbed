#include "game/System/startup/StartUp.h"

#include "tests/Machine.h"

class StartUpDeathTest : public Machine {
protected:
    void Run(const std::string& nand) const {
        std::string arguments[] = {"game",   "--no-draw", "--virtual-time", "--disc", discPath("").string(),
                                   "--nand", nand};
        char* pointers[std::size(arguments) + 1]{};
        for (size_t i = 0; i < std::size(arguments); ++i) pointers[i] = arguments[i].data();
        RWS::StartUp::Main(std::size(arguments), pointers);
    }
};

TEST_F(StartUpDeathTest, SaysThatTheDiscIsDamaged) {
    putOnDisc("sh.arc", "not an archive");
    EXPECT_EXIT(Run(nandPath("")), testing::ExitedWithCode(1), "disc is missing or damaged: .*/disc");
}

// Better not to play than to play for hours and lose it.
TEST_F(StartUpDeathTest, SaysThatGamesCannotBeSaved) {
    std::ofstream(nandPath("Save000")) << "a plain file";
    for (const char* folder : {"Save000", "Save000/deep/below"}) {
        EXPECT_EXIT(Run(nandPath(folder)), testing::ExitedWithCode(2),
                    std::string("^Games cannot be saved in .*/") + folder + ": Not a directory\n$");
    }
    EXPECT_EQ(std::filesystem::file_size(nandPath("Save000")), 12u);
}
