#include "game/System/startup/ResetShutdown.h"

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/startup/CTrace.h"
#include "platform/console/os.h"
#include "tests/game/Game.h"

class ResetShutdown : public Game {
protected:
    ResetShutdown() { Open(); }
};

TEST_F(ResetShutdown, EndsAnUnfinishedOpening) {
    Close();
    host::request(host::Request::Power);
    Open();
    EXPECT_TRUE(IsShuttingDown());
    EXPECT_FALSE(Physics::CBulletPhysics::GetInstance()) << "what comes later is left out";
}

TEST_F(ResetShutdown, HappensBetweenTwoFrames) {
    Frames(2);
    host::request(host::Request::Power);
    EXPECT_FALSE(IsShuttingDown());
    const uint32_t frames = Record().FrameNumber;
    Frames();
    EXPECT_TRUE(IsShuttingDown());
    EXPECT_FALSE(IsRestartWanted());
    EXPECT_EQ(Record().FrameNumber, frames) << "no further frame";
    EXPECT_TRUE(host::window().black);
}

TEST_F(ResetShutdown, WaitsForAProfileToBeWritten) {
    auto saves = std::make_unique<LoadSave::CLoadSaveManager>();
    saves->PostCreate(nullptr);
    Frames(10);
    ASSERT_FALSE(saves->IsBusy());
    saves->SetSaveSlot(1);
    ASSERT_EQ(saves->CreateGameAsync(nullptr), LoadSave::sPending);
    host::request(host::Request::Reset);
    Frames();
    EXPECT_FALSE(IsShuttingDown());
    for (int i = 0; i < 100 && !IsShuttingDown(); ++i) Frames();
    EXPECT_TRUE(std::filesystem::exists(nandPath("Save001")));
    EXPECT_TRUE(IsRestartWanted());
}

TEST_F(ResetShutdown, BeginsTheSaveThatWasAskedForAlsoWithoutTicks) {
    auto saves = std::make_unique<LoadSave::CLoadSaveManager>();
    ASSERT_EQ(saves->CreateGameAsync(nullptr), LoadSave::sPending);
    for (int i = 0; i < 100 && saves->IsBusy(); ++i) Frames();
    std::filesystem::remove(nandPath("Save000"));
    RWS::MainLoop::Logic::Frozen();
    Frames();
    RWS::SendMsg(LoadSave::FullSaveGame);
    host::request(host::Request::Power);
    for (int i = 0; i < 100 && !IsShuttingDown(); ++i) {
        Frames();
        RWS::SendMsg(LoadSave::AutoSaveGame);  // can't hold the end up for ever
    }
    EXPECT_TRUE(IsShuttingDown());
    EXPECT_TRUE(std::filesystem::exists(nandPath("Save000")));
}

TEST_F(ResetShutdown, FollowsAnOutputThatCannotBeWritten) {
    RWS::CTrace trace("/dev/full");
    for (int i = 0; i < 5000; ++i) RWS::SendMsg(("Msg" + std::to_string(i)).c_str());
    Frames(2);
    EXPECT_TRUE(IsShuttingDown());
    EXPECT_NE(host::exitStatus(), 0);
}

TEST_F(ResetShutdown, WaitsNoLongerThanTwoSeconds) {
    auto saves = std::make_unique<LoadSave::CLoadSaveManager>();
    saves->PostCreate(nullptr);
    const int64_t begin = host::now();
    host::post(ResetAndShutdownProcessing);  // within a callback nothing else is heard of
    host::RunCallbacks();
    EXPECT_TRUE(saves->IsBusy());
    EXPECT_EQ(host::now() - begin, 2'000'000'000);
}
