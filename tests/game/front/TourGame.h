// The real disc, played through the system's own events with one kind of hand.
//
// A tour is a table of stops. At each of them somebody must have the focus, the system menu must open and the music
// must be that of the place. With TOUR_PICTURES=FOLDER each stop is photographed; TOUR_LANGUAGE=0 to 4 and
// TOUR_NARROW=1 choose what it looks like.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Audio/Manager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cManager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Controls/LayoutContainer.h"
#include "game/UI/Plova/Controls/TextBlock.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/WiiUIScreen.h"
#include "tests/Hands.h"
#include "tests/game/RealDiscGame.h"

struct Stop {
    enum Deed {
        Press,    // the button that `what` names
        Accept,   // A, again and again until he is there
        Back,     // B
        Plus,     // again and again until he is there, as a cutscene may be running
        Door,     // that of the first level's first zone: the hero stands in it
        Message,  // the level sends `what`
        Text,     // as if a button had the text `what`: for screens that only the program's developers reach
        Wait,
    } deed;
    const char* what;
    const char* place;            // the window or zone that it leads to; null: the map
    const char* focus = nullptr;  // the button that has it there, unless the mouse leads
};

constexpr Stop kNewProfile[] = {{Stop::Press, "New_Profile0", "profileedit"},
                                {Stop::Press, "Key0", "profileedit"},
                                {Stop::Press, "OKButton", "EnForest11"},
                                {Stop::Plus, "", "PauseWindow"},  // the opening is over
                                {Stop::Plus, "", "EnForest11"}};

class TourGame : public RealDiscGame {
public:
    enum Hand { Mouse, Keys, Pad };

protected:
    static constexpr int kSecond = 30;  // frames
    struct ProgramEnds {};

    // The program ends after so many more frames, wherever a test is then: it hears so by an exception.
    static void EndAfter(int frames) { s_framesLeft = frames; }
    static void Frames(int count = 1) {
        for (int i = 0; i < count; ++i) {
            if (s_framesLeft > 0 && --s_framesLeft == 0) throw ProgramEnds();
            Game::Frames();
        }
    }

    explicit TourGame(Hand hand = Keys) : RealDiscGame(false), m_hand(hand) { Restart(); }

    // As after the program's end: only the saved files are left.
    void Restart() {
        m_pad.reset();
        Close();
        for (int answer = 0; answer < 20; ++answer) host::RunCallbacks();  // the file at hand is still finished
        host::Options options = host::options();
        options.draw = m_hand == Mouse || m_pictures;  // a mouse needs a picture to point at
        options.drawLast = 3;
        options.wide = !std::getenv("TOUR_NARROW");
        if (const char* language = std::getenv("TOUR_LANGUAGE")) options.language = host::Language(std::atoi(language));
        host::start(options);
        // While keys are pressed the mouse lies over the picture, and means nothing.
        if (m_hand == Keys) host::remote(0).pointing = true;
        DVDInit();
        Open();
        if (m_hand == Pad) m_pad.emplace();
    }

    // Says what went wrong.
    bool Walk(std::span<const Stop> tour) {
        for (const Stop& stop : tour) {
            const std::string from = Where(), wanted = stop.place ? stop.place : Map();
            const auto failure = [&](const std::string& text) {
                Photograph("failed");
                ADD_FAILURE() << "stop " << &stop - tour.data() << ", from " << from << " to " << wanted << ": "
                              << text;
                return false;
            };
            if (!Do(stop)) return failure(std::string("can't reach ") + stop.what);
            for (int tries = 0; Where() != wanted; ++tries) {
                if (tries == 60) return failure("stuck at " + Where());
                const bool booting = WZQFrontEnd::cManager::GetInst()->IsBooting();
                const bool unheard = stop.deed == Stop::Accept || stop.deed == Stop::Plus;
                if (unheard && (booting || (!from.empty() && Where() == from))) Do(stop);
                for (int frame = 0; frame < kSecond && Where() != wanted; ++frame) LookAround();
            }
            Frames(kSecond / 3);
            LookAround();
            if (Where() != wanted) return failure("went on to " + Where());
            if (const char* fault = FindFault(wanted)) failure(fault);  // the rest can still be seen
            if (stop.focus && UsesFocus() && Focused() != stop.focus) failure("focus on " + Focused());
            Photograph(wanted);
        }
        return true;
    }

    bool Go(Stop stop) { return Walk({&stop, 1}); }
    bool ToProfiles() {
        Frames(10);  // the slots are listed
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_ProfileSelect);
        return Go({Stop::Wait, "", "profilescreen"});
    }
    // Wherever he is: with nothing but B, plus and A, and "leave" in a level. It takes 20 seconds at most.
    bool FindsHome() {
        for (const int end = host::frame() + 20 * kSecond; host::frame() < end; Frames(4)) {
            const std::string here = Where();
            if (here == "titlestart" || (here == Map() && !Focused().empty())) return true;
            if (Pause::gPauseManager.IsFlagSet(Pause::ePC_PadDisconnect)) {
                Do({Stop::Plus, "", ""});  // on without the second player
            } else if (here == "PauseWindow") {
                Focused() == "LeaveYes" || Focused() == "LeaveNo" ? Reach("LeaveYes") : Reach("Quit1");
                TapAccept();
            } else if (here.ends_with("ummaryscreen") || here.ends_with("SummaryScreen") || here == "credits") {
                TapAccept();
            } else if (Windows().GetWindow(here.c_str())) {
                Do({Stop::Back, "", ""});
            } else if (Movie::GetPlayerActive()) {
                hands::key(SDL_SCANCODE_F, true);
                TapAccept();
                hands::key(SDL_SCANCODE_F, false);
            } else {
                Do({Stop::Plus, "", ""});
            }
        }
        Photograph("lost");
        return false;
    }
    bool BeginGame() { return ToProfiles() && Walk(kNewProfile); }

    // All that the disc has to find, and the first creature's puzzle solved.
    static void FindEverything() {
        for (const char* level : {"EnForest1", "EnForest2", "EnForest3", "EnForest4", "ArenaForest"}) {
            auto* stats = ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(level);
            stats->SetLevelFinished(true);
            stats->SetNumCollectedEggs(8);
            stats->SetNumCollectedGoldenEggs(1);
            stats->SetNumCollectedJigsawPieces(8);
        }
        TilePuzzle::Thumbnail solved;
        solved.mIsAssembled = true;
        UIScreenManager::GetInstance()->GetTilePuzzleScreen()->GetTilePuzzle()->SetThumbSaveData(
            TilePuzzleNames::eThumbID_DRUMVALK, solved);
    }

    // What must hold wherever he stops.
    const char* FindFault(const std::string& place) const {
        constexpr const char* kWithoutButtons[] = {"summaryscreen", "DiveziVarozeSummaryScreen", "EndSummaryScreen",
                                                   "credits"};
        const bool hasButtons = Windows().GetWindow(place.c_str()) && !std::ranges::count(kWithoutButtons, place);
        if (UsesFocus() && hasButtons && Focused().empty()) return "nobody has the focus";
        bool answers = false;
        if (hasButtons && AnswersInShade(*Windows().GetWindow(place.c_str())->GetChild(), answers)) {
            return "a button behind a question answers";
        }
        const bool isFilm = place == "credits" || place == "MainMap";  // which isn't broken off, and mutes the music
        ShowHomeMenu();
        if (IsHomeMenuOpen() == isFilm) return "the system menu doesn't open";
        EndHomeMenu();
        if (isFilm) return nullptr;
        for (int frame = 0; frame < 3 * kSecond && !HasItsMusic(place); ++frame) Frames();
        return HasItsMusic(place) ? nullptr : "the music is that of another place";
    }
    // A question lays a shade over the window: what lies under it can't be used.
    static bool AnswersInShade(Plova::UIElement& element, bool& answers) {
        if (!element.IsVisible() || element.GetOpacity() == 0) return false;
        if (const Plova::Button* button = element.GetAsButton()) {
            answers |= button->IsReachable();
        } else if (const auto* grid = dynamic_cast<Plova::LayoutContainer*>(&element)) {
            for (Plova::UIElement* child : grid->GetChildren()) {
                if (AnswersInShade(*child, answers)) return true;
            }
        } else if (const RwRGBA* fill = element.GetFillColour(); fill && fill->alpha < 255) {
            return answers && element.IsPointInRect({0, 0}) && element.IsPointInRect(Windows().GetScreenDimensions());
        }
        return false;
    }
    static bool HasItsMusic(const std::string& place) {
        constexpr struct {
            const char *window, *music;
        } kPieces[] = {
            {"titlestart", "AFX_title_screen_loop.snd"},
            {"profilescreen", "AFX_menu_loop.snd"},
            {"charselect", "AFX_menu_loop.snd"},
            {"DiveziVaroze", "AFX_map_screen_loop.snd"},
            {"primalpad", "AFX_crystal_console_loop.snd"},
            {"titlepuzzleselect", "AFX_crystal_console_loop.snd"},
            {"creaturedisplay", "AFX_crystal_console_loop.snd"},
            {"summaryscreen", "AFX_results_loop.snd"},
        };
        const Audio::Manager& audio = *Audio::Manager::Instance();
        const std::string playing = audio.IsMusicPlaying() ? audio.GetCurrentMusicName() : "";
        for (const auto& [window, music] : kPieces) {
            if (place == window) return playing == music;
        }
        const bool menus = std::ranges::any_of(kPieces, [&](const auto& piece) { return playing == piece.music; });
        return Windows().GetWindow(place.c_str()) || !menus;
    }

    // The windows that were seen since the tour began.
    void LookAround() {
        Frames();
        static std::set<std::string>* seen;
        seen = &m_seen;
        Windows().EnumerateWindows([](const char* window) {
            if (Windows().IsWindowVisible(window)) seen->insert(window);
        });
    }
    const std::set<std::string>& GetSeenWindows() const { return m_seen; }

    bool UsesFocus() const { return m_hand != Mouse && !m_pressesUnseen; }

    // The window that the player is at, or his zone while it runs. "" on the way, and while the picture isn't clear.
    static std::string Where() {
        const UIScreenManager& screens = *UIScreenManager::GetInstance();
        if (!screens.IsTransitionFinishedFor(screens.GetPendingScreen()) || !HUD::gScreenFader.IsFadedIn() ||
            HUD::gScreenFader.WantBlack() || HUD::Manager::GetInst()->InLoadingSequence()) {
            return "";
        }
        if (const auto* screen = screens.GetUIScreenByID(screens.GetCurrentScreen())) return screen->GetScreenName();
        for (const char* summary : {"summaryscreen", "DiveziVarozeSummaryScreen", "EndSummaryScreen"}) {
            if (Windows().IsWindowVisible(summary)) return summary;
        }
        const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
        return zone && !Pause::gPauseManager.IsFlagSet(~0u) ? zone->GetName() : "";
    }
    static const char* Map() { return "DiveziVaroze"; }
    static Plova::UIManager& Windows() { return *Plova::UIManager::GetInstance(); }
    static std::string Focused(uint32_t remote = 0) {
        Plova::Window* window = Windows().GetWindow(Where().c_str());
        const Plova::Button* button = window ? window->GetNavigator().GetButton(remote) : nullptr;
        return button ? NameOf(button->Name) : "";
    }
    // The players' program keeps no more of a name than its hash.
    static std::string NameOf(uint32_t hash) {
        static const std::map<uint32_t, std::string> names = [] {
            std::map<uint32_t, std::string> found;
            for (const auto& file : std::filesystem::directory_iterator("disc/ui")) {
                const std::string window = file.path().filename();
                const std::unique_ptr<char[]> xaml(RWS::FileSystem::LoadFile(window.c_str(), nullptr, 1));
                if (xaml) AddNames(xaml.get(), found);
            }
            return found;
        }();
        return names.at(hash);
    }
    static void AddNames(const std::string& xaml, std::map<uint32_t, std::string>& names) {
        const std::string begin = "x:Name=\"";
        for (size_t at = 0; (at = xaml.find(begin, at)) != std::string::npos;) {
            at += begin.size();
            const std::string name = xaml.substr(at, xaml.find('"', at) - at);
            names[Plova::HashName(name.c_str())] = name;
        }
    }
    static std::string TextOf(const char* element) {
        Plova::UIElement* found = Windows().FindElement(Where().c_str(), element);
        const std::u16string text = found ? found->GetAsTextBlock()->GetText() : u"missing";
        return {text.begin(), text.end()};
    }

    void Tap(SDL_Scancode key, SDL_GameControllerButton padButton = SDL_CONTROLLER_BUTTON_INVALID, uint8_t mouse = 0) {
        for (const bool down : {true, false}) {
            if (m_hand == Pad) {
                m_pad->press(padButton, down);
            } else if (m_hand == Mouse && mouse) {
                hands::click(mouse, down, m_mouse);
            } else {
                hands::key(key, down);
            }
            Frames(2);
        }
    }
    void TapAccept() { Tap(SDL_SCANCODE_SPACE, SDL_CONTROLLER_BUTTON_A, SDL_BUTTON_LEFT); }

    void Photograph(const std::string& name) {
        if (!m_pictures) return;
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        host::addScreenshot({host::frame() + 4, std::string(m_pictures) + "/" + test.substr(0, 12) +
                                                    std::to_string(100 + m_photographs++) + name + ".png"});
        Frames(6);
    }

    // From now on the disc is this test's own: it may take its files away.
    void OwnDisc() {
        namespace fs = std::filesystem;
        const fs::path folder = discPath("").parent_path(), disc = fs::canonical(folder);
        fs::remove(folder);
        for (const auto& file : fs::recursive_directory_iterator(disc)) {
            const fs::path copy = folder / fs::relative(file.path(), disc);
            if (file.is_directory()) continue;
            fs::create_directories(copy.parent_path());
            fs::create_symlink(file.path(), copy);
        }
    }

    // With the pointer, by units of the virtual screen.
    bool Drag(const std::string& button, RwV2d way) {
        const RwV2d from = CentreOf(button);
        Point(from);
        if (Focused() != button) return false;
        Hold(true);
        for (int step = 1; step <= 8; ++step) {
            Point({from.x + way.x * float(step) / 8, from.y + way.y * float(step) / 8});
            if (step == 5) Photograph("held");
        }
        Hold(false);
        return true;
    }

    bool m_pressesUnseen = false;  // where a disc lacks what brings its buttons into view

private:
    void Point(RwV2d at) {
        const RwV2d screen = Windows().GetScreenDimensions();
        if (m_hand == Pad) {
            PushPointer({at.x / screen.x * gREVCurrentEFBWidth, at.y / screen.y * gREVCurrentEFBHeight});
        } else {
            const host::Rect& picture = host::window().picture;
            m_mouse = {picture.x + int(at.x / screen.x * float(picture.width)),
                       picture.y + int(at.y / screen.y * float(picture.height))};
            hands::move(m_mouse);
        }
        Frames(4);
    }
    void PushPointer(RwV2d pixel) {
        const auto push = [&](float x, float y) {
            m_pad->set(SDL_CONTROLLER_AXIS_RIGHTX, int(32767 * x));
            m_pad->set(SDL_CONTROLLER_AXIS_RIGHTY, int(32767 * y));
            Frames(2);
        };
        for (int tries = 0; tries < 2 * kSecond; ++tries) {
            const RwV2d here = Windows().GetCursorPosition(0);
            const float x = pixel.x - here.x, y = pixel.y - here.y, distance = std::hypot(x, y);
            if (distance < 6) break;
            const float strength = 0.27f + 0.5f * std::min(distance / 200, 1.0f);
            push(x / distance * strength, y / distance * strength);
        }
        push(0, 0);
    }
    void Hold(bool down) {
        m_hand == Pad ? m_pad->press(SDL_CONTROLLER_BUTTON_A, down) : hands::click(SDL_BUTTON_LEFT, down, m_mouse);
        Frames(4);
    }

    bool Do(const Stop& stop) {
        if (stop.deed == Stop::Press && m_pressesUnseen) {
            Plova::UIElement* found = Windows().FindElement(Where().c_str(), stop.what);
            std::string event = found ? found->GetAsButton()->GetOnClickEventString() : "";
            RWS::SendMsg("MsgButtonOnClick", event.data() + event.find(']') + 1);
            return found != nullptr;
        }
        if (stop.deed == Stop::Press && !Reach(stop.what)) return false;
        if (stop.deed == Stop::Press || stop.deed == Stop::Accept) TapAccept();
        if (stop.deed == Stop::Back) Tap(SDL_SCANCODE_F, SDL_CONTROLLER_BUTTON_B, SDL_BUTTON_RIGHT);
        if (stop.deed == Stop::Plus) Tap(SDL_SCANCODE_ESCAPE, SDL_CONTROLLER_BUTTON_START);
        if (stop.deed == Stop::Door) {
            Session::CSessionData::GetInstance()->GetPlayerCharacter(0)->Teleport({0, 1.5f, 93}, {0, 0, 1});
        }
        if (stop.deed == Stop::Message) RWS::SendMsg(stop.what);
        if (stop.deed == Stop::Text) RWS::SendMsg("MsgButtonOnClick", const_cast<char*>(stop.what));
        return true;
    }

    static RwV2d CentreOf(const std::string& button) {
        Plova::UIElement* found = Windows().FindElement(Where().c_str(), button.c_str());
        return found && found->GetAsButton() ? found->GetAsButton()->GetDrawnCentre() : RwV2d{0, 0};
    }

    // The mouse goes where it lies, or follows it; the others press directions until it has the focus.
    bool Reach(const char* button) {
        for (int moves = 0; m_hand == Mouse && (moves < 2 || (moves < 8 && Focused() != button)); ++moves) {
            const RwV2d place = CentreOf(button);
            Point({place.x + (moves % 2 ? 0.0f : 12.0f), place.y});
            Frames(8);
        }
        for (int presses = 0; m_hand != Mouse && presses < 40 && Focused() != button; ++presses) {
            const RwV2d here = CentreOf(Focused()), goal = CentreOf(button);  // it may still be coming
            const float x = goal.x - here.x, y = goal.y - here.y;
            if ((std::abs(x) > std::abs(y)) != (presses % 5 == 4)) {  // now and then the other way, round a corner
                x < 0 ? Tap(SDL_SCANCODE_LEFT, SDL_CONTROLLER_BUTTON_DPAD_LEFT)
                      : Tap(SDL_SCANCODE_RIGHT, SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
            } else {
                y < 0 ? Tap(SDL_SCANCODE_UP, SDL_CONTROLLER_BUTTON_DPAD_UP)
                      : Tap(SDL_SCANCODE_DOWN, SDL_CONTROLLER_BUTTON_DPAD_DOWN);
            }
        }
        return Focused() == button;
    }

    const Hand m_hand;
    const char* const m_pictures = std::getenv("TOUR_PICTURES");
    std::optional<hands::Pad> m_pad;
    SDL_Point m_mouse{20, 20};
    int m_photographs = 0;
    static inline int s_framesLeft = 0;
    std::set<std::string> m_seen;
};
