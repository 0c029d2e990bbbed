// The screens with creatures on them: the stage of one that was won, and the choice of heroes for a trial.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Players.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/UI/Screens/Creatures/VanityScreen.h"
#include "tests/game/front/TourGame.h"

namespace {

using namespace TilePuzzleNames;

// Drives the stage on which a creature is shown, and the screen where heroes are chosen for a
// trial. CreatureStage hands the creature to the VanityScreen before it triggers that screen, and
// asks the asset tracker whose models are loaded. CreatureStageByMouse pulls at the picture and
// reads what arrives at the first remote's stick. HeroChoice takes the first player through the
// choice by mouse, keys or pad, while the second player's buttons are written straight into the
// second remote.
class CreatureStage : public TourGame {
protected:
    explicit CreatureStage(Hand hand = Keys) : TourGame(hand) { Frames(10); }

    static UIScreenManager& Screens() { return *UIScreenManager::GetInstance(); }
    // Returns without waiting for the screen, so that a test can break the change off after as
    // many frames as it likes. Open is the one that waits.
    static void AskFor(eThumbID creature) {
        static_cast<VanityScreen*>(Screens().GetUIScreenByID(EScreen_Vanity))->SetPuzzleId(creature);
        Screens().TriggerNewScreen(EScreen_Vanity);
    }
    bool Open(eThumbID creature) {
        AskFor(creature);
        return Go({Stop::Wait, "", "creaturedisplay"});
    }
    // Whose models are loaded.
    static std::string Creatures() {
        std::string found;
        // Tries every id and joins the names of those whose stream is found, without the common
        // prefix. An empty string means that no creature is loaded, and two at once would show up
        // as one long name.
        for (int id = 0; id < eThumbID_MAX; ++id) {
            const std::string stream = GetPuzzleStreamName(eThumbID(id));
            if (RWS::AssetTracker::FindList(stream.c_str())) found += stream.substr(std::strlen("UICharacter."));
        }
        return found;
    }
    static bool StarsFall() { return Windows().GetNumberOfAnimationsPlaying("creaturedisplay", "Twirlstep") > 0; }
    // No frame runs after the release, so the game hasn't noticed it yet when this returns.
    static void Hold(SDL_Scancode key, int frames) {
        hands::key(key, true);
        Frames(frames);
        hands::key(key, false);
    }
};

struct CreatureStageByMouse : CreatureStage {
    CreatureStageByMouse() : CreatureStage(Mouse) {}
    // Across the picture from its middle, in quarters of it; returns what the game hears of it.
    std::pair<int, int> Pull(int right, int down) {
        const host::Rect& picture = host::window().picture;
        const SDL_Point from{picture.x + picture.width / 2, picture.y + picture.height / 2};
        const SDL_Point to{from.x + right * picture.width / 4, from.y + down * picture.height / 4};
        // The button goes down in the middle before the mouse moves, so the whole way counts as
        // the pull.
        hands::click(SDL_BUTTON_LEFT, true, from);
        hands::move(to);
        Frames(10);
        Photograph("pulled");
        const std::pair heard(host::remote(0).stickX, host::remote(0).stickY);
        hands::click(SDL_BUTTON_LEFT, false, to);
        Frames(2);
        // Letting go must bring the stick back to the middle, or the creature would go on turning.
        EXPECT_EQ(host::remote(0).stickX, 0);
        return heard;
    }
};

// TEST_F makes an identifier out of the fixture's name and can't take a template with its
// argument, so each hand gets an alias below.
template <TourGame::Hand hand>
class HeroChoice : public TourGame {
protected:
    HeroChoice() : TourGame(hand) { Frames(10); }

    bool Open() {
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_CharSelect);
        return Go({Stop::Wait, "", "charselect", "ThrennOfEarth"});
    }
    static bool IsShown(const char* element) { return Windows().IsElementVisible("charselect", element); }
    // The choice is over when the screen manager has switched the front end off for the trial.
    static bool IsOver() { return UIScreenManager::GetInstance()->GetCurrentScreen() == EScreen_FrontEndDisabled; }
    void PickAndConfirm() {
        ASSERT_TRUE(Open());
        // The first pick only brings up the question. Picking another hero instead of confirming
        // must not start anything, and the accept after it must count for the new one,
        // ThrennOfAir.
        ASSERT_TRUE(Go({Stop::Press, "ThrennOfSea", "charselect"}));
        EXPECT_TRUE(IsShown("Player1ConfirmGrid"));
        ASSERT_TRUE(Go({Stop::Press, "ThrennOfAir", "charselect"})) << "he has thought better of it";
        EXPECT_FALSE(IsOver());
        TapAccept();
        EXPECT_TRUE(IsOver());
        EXPECT_TRUE(Characters::GetBlockPlayer2Join());
        ExpectHeroes(Characters::E_CharacterFilter_ThrennOfAir, 0);
    }
    // In the arena, if the disc has it; 0 is nobody.
    void ExpectHeroes(uint32_t first, uint32_t second) {
        // Without the arena the test ends here and has checked the choice alone.
        if (!RWS::FileSystem::Exists("ArenaForest")) return;
        ASSERT_TRUE(Go({Stop::Wait, "", "ArenaForest"}));
        const auto typeOf = [](unsigned player) {
            const auto* hero = Session::CSessionData::GetInstance()->GetPlayerCharacter(player);
            return hero ? uint32_t{hero->GetCharacterType()} : 0;
        };
        EXPECT_EQ(typeOf(0), first);
        EXPECT_EQ(typeOf(1), second);
    }
};

}  // namespace

using HeroChoiceByMouse = HeroChoice<TourGame::Mouse>;
using HeroChoiceByKeys = HeroChoice<TourGame::Keys>;
using HeroChoiceByPad = HeroChoice<TourGame::Pad>;

TEST_F(CreatureStage, ShowsOneAfterTheOtherAlsoWhenAChangeWasBrokenOff) {
    ASSERT_TRUE(Open(eThumbID_DRUMVALK));
    // Two answers in one string: Drumvalk is the model that is loaded, Nub the name on the screen.
    EXPECT_EQ(Creatures() + TextOf("CharacterName"), "DrumvalkNub");
    ASSERT_TRUE(Go({Stop::Back, "", "titlepuzzleselect"}));
    EXPECT_EQ(Creatures(), "");
    ASSERT_TRUE(Open(eThumbID_PAVRINUS));
    EXPECT_EQ(Creatures() + TextOf("CharacterName"), "PavrinusFrond");

    // Leaves after 1, 4, 7 and so on up to 37 frames, to catch the change at different points of
    // its loading. The step of 3 makes the count odd and even in turn, so the two creatures take
    // turns as well. Whatever had been loaded by then must be gone again.
    for (int frames = 1; frames < 40; frames += 3) {
        AskFor(frames % 2 ? eThumbID_SKARROW : eThumbID_HULDRAX);
        Frames(frames);
        Screens().TriggerNewScreen(EScreen_TilePuzzleSelect);
        ASSERT_TRUE(Go({Stop::Wait, "", "titlepuzzleselect"}));
        ASSERT_EQ(Creatures(), "") << "after " << frames << " frames";
    }
    // An id past the last creature still has to open the stage.
    ASSERT_TRUE(Open(eThumbID_MAX));
    EXPECT_EQ(TextOf("CharacterName"), "Invalid stream");
}

TEST_F(CreatureStage, AShakeMakesItDanceOnceAndNobodyIsLedAwayByTurningIt) {
    constexpr int kDance = 128, kShake = 12;
    Screens().SetEnteredPuzzleFromMain(true);
    ASSERT_TRUE(Open(eThumbID_DRUMVALK));
    EXPECT_FALSE(StarsFall());
    Hold(SDL_SCANCODE_E, kShake);
    EXPECT_TRUE(StarsFall());
    Frames(2 * kSecond);
    Hold(SDL_SCANCODE_E, kShake);
    EXPECT_FALSE(StarsFall()) << "it dances already";
    // Together with the two seconds and the second shake this makes kDance frames since the first
    // shake ended: the dance is over just then, and stars fall again.
    Frames(kDance - 2 * kSecond - kShake);
    EXPECT_TRUE(StarsFall()) << "it has danced";

    // The keys that turn and zoom must not move the focus from Rest, and neither they nor the
    // accept may leave the stage.
    for (const SDL_Scancode key : {SDL_SCANCODE_A, SDL_SCANCODE_W, SDL_SCANCODE_D, SDL_SCANCODE_S}) Hold(key, 20);
    TapAccept();
    EXPECT_EQ(Where() + Focused(), "creaturedisplayRest");
    ASSERT_TRUE(Go({Stop::Back, "", nullptr}));
}

TEST_F(CreatureStage, ItIsHeardForAsLongAsItMoves) {
    constexpr std::pair<SDL_Scancode, const char*> kSounds[] = {
        {SDL_SCANCODE_W, "zoom_in"}, {SDL_SCANCODE_S, "zoom_out"}, {SDL_SCANCODE_A, "Rotate"}};
    ASSERT_TRUE(Open(eThumbID_DRUMVALK));
    for (const auto& [key, name] : kSounds) {
        SCOPED_TRACE(name);
        const std::string sound = "AFX_UI_crystal_console/AFX_UI_CC_" + std::string(name) + "_Character";
        const auto isHeard = [&] { return Windows().IsSoundPlaying(Windows().IsSoundLoaded(sound.c_str())); };
        Hold(key, 2 * kSecond);
        // The release hasn't reached the game yet, so the sound must still be there. A third of a
        // second later it must have stopped.
        EXPECT_TRUE(isHeard());
        Frames(kSecond / 3);
        EXPECT_FALSE(isHeard());
    }
}

TEST_F(CreatureStageByMouse, ItIsTurnedAndBroughtNearerByPullingAtIt) {
    ASSERT_TRUE(Open(eThumbID_PAVRINUS));
    // A quarter of the picture gives 86, but two quarters give 96 and not 172, so the pull runs
    // into an end. Pulling up counts as plus and down as minus.
    EXPECT_EQ(Pull(1, 0), std::pair(86, 0));
    EXPECT_EQ(Pull(0, -2), std::pair(0, 96));
    EXPECT_EQ(Pull(-2, 2), std::pair(-96, -96));
    ASSERT_TRUE(Go({Stop::Back, "", "titlepuzzleselect"}));
    // Off the stage the same pull must not reach the stick.
    EXPECT_EQ(Pull(1, 0), std::pair(0, 0));
}

TEST_F(HeroChoiceByMouse, OneBeginsHisTrial) { PickAndConfirm(); }
TEST_F(HeroChoiceByKeys, OneBeginsHisTrial) { PickAndConfirm(); }
TEST_F(HeroChoiceByPad, OneBeginsHisTrial) { PickAndConfirm(); }

TEST_F(HeroChoiceByKeys, TheSecondPlayerJoinsAndNeverTakesTheFirstOnesHero) {
    // One whole press: two frames down and two up, so that the next call counts as a new press
    // even with the same button.
    const auto second = [](uint16_t buttons) {
        host::remote(1).buttons = buttons;
        Frames(2);
        host::remote(1).buttons = 0;
        Frames(2);
    };
    const auto connect = [](bool connected) {
        host::remote(1).connected = host::remote(1).nunchuk = connected;
        Frames(5);
    };
    ASSERT_TRUE(Open() && Go({Stop::Press, "ThrennOfAir", "charselect"}));
    connect(true);
    EXPECT_TRUE(IsShown("Player2JoinGrid"));
    second(WPAD_BUTTON_A);
    EXPECT_FALSE(IsShown("Player2JoinGrid"));
    EXPECT_EQ(Focused(1), "ThrennOfEarth1");
    // To the right of ThrennOfEarth is the hero that the first player holds, so A does nothing
    // there. One further on it brings up the question.
    second(WPAD_BUTTON_RIGHT);
    second(WPAD_BUTTON_A);
    EXPECT_FALSE(IsShown("Player2ConfirmGrid")) << "he is taken";
    second(WPAD_BUTTON_RIGHT);
    second(WPAD_BUTTON_A);
    EXPECT_TRUE(IsShown("Player2ConfirmGrid"));

    // Losing the remote undoes both the joining and the pick, and the place is open again.
    connect(false);
    EXPECT_TRUE(IsShown("Player2JoinGrid"));
    EXPECT_FALSE(IsShown("Player2ConfirmGrid"));
    connect(true);
    // This A only joins anew. The first player's accept can't begin the trial while the second has
    // no hero, and the second needs one A to pick and another to confirm.
    second(WPAD_BUTTON_A);
    TapAccept();
    EXPECT_FALSE(IsOver()) << "the second one hasn't chosen";
    second(WPAD_BUTTON_LEFT);
    second(WPAD_BUTTON_A);
    EXPECT_FALSE(IsOver());
    second(WPAD_BUTTON_A);
    EXPECT_TRUE(IsOver());
    EXPECT_FALSE(Characters::GetBlockPlayer2Join());
    ExpectHeroes(Characters::E_CharacterFilter_ThrennOfAir, Characters::E_CharacterFilter_ThrennOfForrest);
}

TEST_F(HeroChoiceByMouse, TheWayBackStartsNothing) {
    // A hero is already picked here, so the way back has to drop him without starting the trial.
    ASSERT_TRUE(Open() && Go({Stop::Press, "ThrennOfAir", "charselect"}));
    ASSERT_TRUE(Go({Stop::Press, "Back", nullptr}));
    EXPECT_FALSE(IsOver());
}
