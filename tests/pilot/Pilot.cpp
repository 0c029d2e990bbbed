/*
 * Plays a route against the running game. Follow hands each statement to Do, which finds the
 * step's method by the head word; the method reads its operands, sets a remote's stick and
 * buttons, and lets time pass through Frames. After each frame of the game, Frames watches the
 * hero and looks whether the goal of an enclosing "until" has come, which it reports by throwing.
 * Messages come in through Hear and are counted; steps compare the counts. Failures are told
 * through m_step, so Do sets it before a step runs.
 */
#include "tests/pilot/Pilot.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <utility>

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/startup/ResetShutdown.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/Controls.h"
#include "platform/host/host.h"

namespace {

constexpr float kPatience = 20;  // seconds
constexpr int kFramesPerSecond = 30;

// Rounds to the nearest frame: 0.5 seconds are 15 frames, and 0.01 seconds are none.
int FramesOf(float seconds) { return static_cast<int>(std::lround(seconds * kFramesPerSecond)); }

NVec3 ReadPlace(discgen::Words& words) {
    const float x = words.Real();
    return {x, 0, words.Real()};
}

float ReadSeconds(discgen::Words& words, float otherwise) { return words.IsNumber() ? words.Real() : otherwise; }

// Gathers the named buttons into one mask. The loop runs at least once, and with no word left the
// button is 0, so a step without a button is refused, too.
uint32_t ReadButtons(discgen::Words& words) {
    uint32_t buttons = 0;
    do {
        const uint32_t button = words.IsFinished() ? 0 : host::controlNamed(words.Peek());
        if (!button) words.Refuse();
        words.Text("a button");
        buttons |= button;
    } while (!words.IsFinished());
    return buttons;
}

NVec3 AlongTheGround(const NVec3& way) { return {way.x, 0, way.z}; }

}  // namespace

void Pilot::FollowFile(const std::string& file) {
    std::ostringstream text;
    // Inserting no characters makes the stream fail, so an empty file ends here just like one that
    // can't be opened.
    if (!(text << std::ifstream(file).rdbuf())) throw discgen::SourceError({file, 1}, "there is no such route");
    Follow(discgen::ParseStatements(text.str(), file));
}

void Pilot::Follow(const std::vector<discgen::Statement>& route) {
    for (const discgen::Statement& step : route) Do(step);
}

void Pilot::FollowLines(std::istream& lines) {
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
        const std::string name = "line" + std::to_string(++count);
        try {
            const std::vector<discgen::Statement> steps = discgen::ParseStatements(line, name);
            if (steps.empty()) continue;
            Follow(steps);
            TakePicture(name);
            Frames(host::options().drawLast + 1);  // until it is taken
        } catch (const discgen::SourceError& error) {
            // The error may have come from within an "until", whose goal would otherwise stay and
            // be thrown later with nothing to catch it.
            m_goals.clear();
            std::printf("%s\n", error.what());
        }
        std::printf("%s: %s\n", name.c_str(), Describe().c_str());
        std::fflush(stdout);
    }
}

void Pilot::Do(const discgen::Statement& step) {
    static const std::map<std::string, void (Pilot::*)(Words&)> kSteps = {
        {"go", &Pilot::Go},       {"jump", &Pilot::Jump},       {"lean", &Pilot::Lean},
        {"face", &Pilot::Face},   {"strike", &Pilot::Strike},   {"press", &Pilot::Press},
        {"hold", &Pilot::Hold},   {"release", &Pilot::Release}, {"stick", &Pilot::Stick},
        {"point", &Pilot::Point}, {"rest", &Pilot::Rest},       {"player", &Pilot::Player},
        {"wait", &Pilot::Wait},   {"expect", &Pilot::Expect},   {"never", &Pilot::Never},
        {"until", &Pilot::Until}, {"repeat", &Pilot::Repeat},   {"at", &Pilot::At},
        {"where", &Pilot::Where}, {"send", &Pilot::Send},       {"teleport", &Pilot::Teleport},
        {"film", &Pilot::Film},   {"picture", &Pilot::Picture}, {"play", &Pilot::Play},
        {"roam", &Pilot::Roam},
    };
    if (step.Head().starts_with("--")) return;  // options of the program
    if (!kSteps.contains(step.Head())) step.Fail("a pilot can't \"" + step.Head() + "\"");
    // Frames, Await and many steps fail through this, and a step with a block finds it changed
    // when its block has run.
    m_step = &step;
    Words words(step);
    (this->*kSteps.at(step.Head()))(words);
    words.End();
}

void Pilot::Hear(const std::string& message) { ++m_heard[message].count; }

// Tells whether the message has come since it was last taken, and takes all that has come. With 3
// heard and 1 expected it sets expected to 3 and returns true; asked again at once, it returns
// false.
bool Pilot::TakeHeard(const std::string& message) {
    Heard& heard = m_heard[message];
    return std::exchange(heard.expected, heard.count) != heard.count;
}

void Pilot::Frames(int count) {
    for (int i = 0; i < count; ++i) {
        if (IsShuttingDown()) m_step->Fail("the program has ended");
        if (m_filmFrames && host::frame() % m_filmFrames == 0) {
            // Adding a million and dropping the first digit pads with zeros: frame 42 gives
            // "000042", so the pictures sort by frame.
            TakePicture(m_film + std::to_string(1'000'000 + host::frame()).substr(1));
        }
        RWS::StartUp::Frame();
        WatchHero();
        // The outermost "until" stands first, so when two different goals are reached in one
        // frame, it ends the inner one with it.
        for (const Goal& goal : m_goals) {
            if (TakeHeard(goal.message)) throw goal;
            if (host::frame() > goal.lastFrame) m_step->Fail("\"" + goal.message + "\" doesn't come");
        }
    }
}

void Pilot::Notice(const std::string& message, const std::string& detail) {
    std::printf("line %d: %s%s, %s\n", m_step->place.line, message.c_str(), detail.c_str(), Describe().c_str());
    Hear(message);
    TakePicture(message + std::to_string(host::frame()));
}

void Pilot::WatchHero() {
    constexpr int kTooLong = kFramesPerSecond / 2;
    const Characters::CCharacterBehaviour* hero = FindHero(m_remote);
    if (!hero) return;
    ++m_framesWatched;
    if (!m_sight.IsHidden(*hero)) {
        m_hiddenInARow = 0;
        return;
    }
    ++m_framesHidden;
    // Equality makes it one notice for each stretch: at the 15th hidden frame in a row, and not
    // again until he has been seen.
    if (++m_hiddenInARow == kTooLong) Notice("hidden", " by " + m_sight.GetCause());
}

void Pilot::Conclude() const { std::printf("hidden in %d of %d frames\n", m_framesHidden, m_framesWatched); }

template <class Done>
void Pilot::Await(float seconds, const std::string& failure, Done done) {
    // 20 seconds from frame 100 on make 700 the last frame. The condition is asked before the
    // first frame, so what is already true takes no time, and again after each, so callers also
    // steer in it.
    const int lastFrame = host::frame() + FramesOf(seconds);
    while (!done()) {
        if (host::frame() > lastFrame) m_step->Fail(failure);
        Frames();
    }
}

// Players are counted from 1 and remotes from 0. The pointer starts as null, which means no hero
// if nobody fills it in.
Characters::CCharacterBehaviour* Pilot::FindHero(int remote) {
    Characters::sPlayerInfo query{nullptr, static_cast<uint32_t>(remote) + 1};
    RWS::SendMsg("GetPlayer", &query);
    return query.pPlayer;
}

// May let frames pass. He is looked up anew on each call, so don't keep the reference from one
// frame to the next.
Characters::CCharacterBehaviour& Pilot::Hero() {
    Await(kPatience, "he has no hero", [&] { return FindHero(m_remote); });
    return *FindHero(m_remote);
}

std::string Pilot::Describe() const {
    const Characters::CCharacterBehaviour* hero = FindHero(m_remote);
    if (!hero) return "frame " + std::to_string(host::frame()) + ", no hero";
    const NVec3 place = hero->GetNVecPos();
    char text[200];
    std::snprintf(text, sizeof text, "frame %d, at %.2f %.2f %.2f in \"%s\" with %g points", host::frame(), place.x,
                  place.y, place.z, hero->GetCurrentState(), hero->GetCurrentHealth());
    return text;
}

void Pilot::SetStick(float x, float y) {
    host::setControls(m_remote, host::controls(m_remote), static_cast<int>(x * host::kFullStick),
                      static_cast<int>(y * host::kFullStick));
}

void Pilot::SetButtons(uint32_t buttons, bool down) {
    const host::Remote& remote = host::remote(m_remote);
    const uint32_t held = host::controls(m_remote);
    host::setControls(m_remote, down ? held | buttons : held & ~buttons, remote.stickX, remote.stickY);
}

// Takes four frames, two down and two up, so that another tap right after it is a new press. The
// stick stays as it was.
void Pilot::Tap(uint32_t buttons) {
    SetButtons(buttons, true);
    Frames(2);
    SetButtons(buttons, false);
    Frames(2);
}

float Pilot::Steer(const NVec3& place, float strength) {
    const Characters::CCharacterBehaviour& hero = Hero();
    NVec3 forward(0, 0, 1), right(1, 0, 0);
    hero.GetMovementBasisVectors(forward, right);
    forward = AlongTheGround(forward);
    right = -AlongTheGround(right);  // a camera's "right" is on the left of its picture
    // The game adds the two up as they are, and a tilted camera's "forward" is short.
    const NVec3 way = AlongTheGround(place - hero.GetNVecPos());
    // Finds how much of each vector makes up the way. The squared length makes up for a short one:
    // with forward (0, 0, 0.5) and way (0, 0, 3), y is 1.5 / 0.25 = 6, and 6 times 0.5 is 3 again.
    const float x = way.DotProduct(right) / right.SquaredLength(),
                y = way.DotProduct(forward) / forward.SquaredLength();
    const float length = std::hypot(x, y);
    // The tilt depends on the strength and not on the distance. On the very spot there is no
    // direction, and dividing would be by 0.
    length > 0 ? SetStick(strength * x / length, strength * y / length) : SetStick(0, 0);
    return way.Length();
}

void Pilot::Go(Words& words) {
    constexpr float kSlowly = 0.5f;
    std::vector<NVec3> places{ReadPlace(words)};
    while (words.IsNumber()) places.push_back(ReadPlace(words));
    const float within = words.Takes("within") ? words.Real() : 0.4f;
    const float strength = words.Takes("slowly") ? kSlowly : 1;
    for (const NVec3& place : places) RunTo(place, within, strength);
    SetStick(0, 0);
}

void Pilot::RunTo(const NVec3& place, float within, float strength) {
    constexpr float kProgress = 0.2f;
    constexpr int kFramesUntilHeHops = 20;
    float nearest = Steer(place, strength);
    int stuck = 0;
    Await(kPatience, "he doesn't get there", [&] {
        const float distance = Steer(place, strength);
        // Progress is measured against the nearest he has been: from 5 away he must come below 4.8
        // to start the count anew. While his speed is 0, he doesn't count as stuck.
        if (distance < nearest - kProgress || Hero().GetMovementSpeed() == 0) {
            nearest = distance;
            stuck = 0;
        } else if (++stuck % kFramesUntilHeHops == 0) {
            Notice("a hop");
            Tap(host::control::A);
        }
        return distance < within;
    });
}

void Pilot::Jump(Words& words) {
    constexpr float kAbove = 0.25f;  // metres from the place, where he lets go of the stick
    const NVec3 place = ReadPlace(words);
    const auto flyUntil = [&](auto done) {
        Await(kPatience, "the jump doesn't end", [&] {
            if (Steer(place) < kAbove) SetStick(0, 0);
            return done();
        });
    };
    for (int jumps = words.Takes("twice") ? 2 : 1; jumps > 0; --jumps) {
        Steer(place);
        Tap(host::control::A);
        // Below 1 he is near the top or falling, which is when a second jump is pressed. Tap has
        // let four frames pass by now, so he has had time to leave the ground.
        flyUntil([&] { return Hero().GetPhysicsVelocity().y < 1 || Hero().IsOnGround(); });
    }
    flyUntil([&] { return Hero().IsOnGround() || Hero().IsSwimming(); });
    SetStick(0, 0);
}

void Pilot::Lean(Words& words) {
    const NVec3 place = ReadPlace(words);
    for (int frames = FramesOf(words.Real()); frames > 0; --frames) {
        Steer(place);
        Frames();
    }
    SetStick(0, 0);
}

void Pilot::Face(Words& words) {
    constexpr float kJustEnough = 0.45f, kFaces = 0.98f;
    const NVec3 place = ReadPlace(words);
    Await(kPatience, "he doesn't turn", [&] {
        const float distance = Steer(place, kJustEnough);
        // Compares the cosine of the angle without dividing: with a forward of length 1, this
        // allows about 11 degrees to either side. On the very spot both sides are 0, and he is
        // done.
        return Hero().GetForward().DotProduct(AlongTheGround(place - Hero().GetNVecPos())) >= kFaces * distance;
    });
    SetStick(0, 0);
}

void Pilot::Strike(Words& words) {
    constexpr float kReach = 1.6f;
    const float range = words.Real();
    NVec3 enemy;
    // Leaves the nearest enemy's place in enemy. The search starts from the range, so when nearest
    // hasn't shrunk, nobody was found and enemy keeps its old value.
    const auto findEnemy = [&] {
        float nearest = range;
        for (const Characters::CAIController* foe : AI::Manager::Instance()->GetAIControllers()) {
            const float distance = AlongTheGround(NVec3(foe->GetPos()) - Hero().GetNVecPos()).Length();
            if (!foe->IsEnemy() || foe->GetOwner()->GetInvincible() || distance >= nearest) continue;
            nearest = distance;
            enemy = foe->GetPos();
        }
        return nearest < range;
    };
    Await(kPatience, "he doesn't get at the enemy", [&] { return !findEnemy() || Steer(enemy) < kReach; });
    // The wait also ends when no enemy is left, so this asks again.
    if (findEnemy()) {
        StepOutOfFriend(enemy);
        Tap(host::control::B);
    }
    SetStick(0, 0);
    Frames();
}

// Heroes walk through each other, and their players couldn't tell them apart: he goes round the enemy, to a place of
// his own.
void Pilot::StepOutOfFriend(const NVec3& enemy) {
    constexpr float kRoom = 1;
    for (int frames = kFramesPerSecond / 2; frames > 0; --frames) {
        const Characters::CCharacterBehaviour* other = FindHero(1 - m_remote);
        const NVec3 place = Hero().GetNVecPos(), way = enemy - place;
        // Without another hero this is as long as kRoom, and he stays where he is.
        const NVec3 apart = other ? AlongTheGround(place - other->GetNVecPos()) : NVec3(kRoom, 0, 0);
        if (apart.Length() >= kRoom) return;
        // The way turned by a quarter on the ground: (0, 0, 2) gives (2, 0, 0). He takes the side
        // on which he already stands from the other hero, and as it is worked out for each frame,
        // his path bends round the enemy.
        const NVec3 aside(way.z, 0, -way.x);
        Steer(place + (aside.DotProduct(apart) < 0 ? -aside : aside));
        Frames();
    }
}

void Pilot::Press(Words& words) { Tap(ReadButtons(words)); }
void Pilot::Hold(Words& words) { SetButtons(ReadButtons(words), true); }
void Pilot::Release(Words& words) { SetButtons(ReadButtons(words), false); }
void Pilot::Rest(Words& words) { Frames(FramesOf(words.Real())); }

void Pilot::Stick(Words& words) {
    // Read on its own, as the order in which a call's arguments are evaluated isn't fixed.
    const float x = words.Real();
    SetStick(x, words.Real());
}

void Pilot::Point(Words& words) {
    host::Remote& remote = host::remote(m_remote);
    remote.x = words.Real();
    remote.y = words.Real();
    remote.pointing = remote.clicked = true;  // with a mouse, and from now on he presses its buttons
}

void Pilot::Player(Words& words) {
    m_remote = words.Int(1, 2) - 1;
    if (!host::remote(m_remote).connected) host::connectRemote(m_remote, true);
}

void Pilot::Wait(Words& words) {
    // Takes what has come so far, so that Expect waits for a new one. Peek leaves the word for it
    // to read.
    if (!words.IsFinished()) TakeHeard(words.Peek());
    Expect(words);
}

void Pilot::Expect(Words& words) {
    const std::string& message = words.Text("a message");
    Await(ReadSeconds(words, kPatience), "\"" + message + "\" doesn't come", [&] { return TakeHeard(message); });
}

void Pilot::Never(Words& words) {
    const std::string& message = words.Text("a message");
    if (m_isWithinAnother && message == "hidden") return;  // there its fights go otherwise
    if (m_heard[message].count != m_heard[message].expected) m_step->Fail("\"" + message + "\" was sent");
}

void Pilot::Until(Words& words) {
    constexpr float kLongestTask = 120;
    const discgen::Statement& step = *m_step;
    const std::string& message = words.Text("a message");
    const int lastFrame = host::frame() + FramesOf(ReadSeconds(words, kLongestTask));
    // Like "expect", it is content with a message sent earlier: then the block doesn't run at all.
    if (TakeHeard(message)) return;
    const size_t depth = m_goals.size();
    m_goals.push_back({message, lastFrame});
    try {
        // The frame after each round makes time pass even when the block takes none, so that the
        // goals are looked at and the loop can end.
        for (;; Frames()) Follow(step.block);
    } catch (const Goal& reached) {
        // It belongs to an "until" further out, which drops the goals from its own depth on, this
        // one included.
        if (reached.message != message) throw;
    }
    m_goals.resize(depth);
    // The throw may have come between a press and its release, as in Tap.
    host::setControls(m_remote, 0);
}

void Pilot::Repeat(Words& words) {
    const discgen::Statement& step = *m_step;
    for (int count = words.Int(1, 10'000); count > 0; --count) Follow(step.block);
}

void Pilot::Play(Words& words) {
    const discgen::Statement& step = *m_step;
    const std::filesystem::path folder = std::filesystem::path(step.place.file).parent_path();
    for (const char* noticed : {"a hop", "hidden"}) TakeHeard(noticed);  // a route only promises for itself
    // Putting back the former value, not false, keeps this right for a route played by a played
    // route.
    const bool wasWithinAnother = std::exchange(m_isWithinAnother, true);
    FollowFile(folder / (words.Text("a route") + ".route"));
    m_isWithinAnother = wasWithinAnother;
    m_step = &step;  // those of the other route are gone
}

void Pilot::At(Words& words) {
    // Unlike in Steer, the height counts here.
    const NVec3 place = words.Vector();
    if ((Hero().GetNVecPos() - place).Length() > words.Real()) m_step->Fail("he is somewhere else");
}

void Pilot::Where(Words&) { std::printf("line %d: %s\n", m_step->place.line, Describe().c_str()); }
void Pilot::Teleport(Words& words) { Hero().Teleport(words.Vector(), Hero().GetForward()); }
void Pilot::Send(Words& words) { RWS::SendMsg(words.Text("a message").c_str()); }
void Pilot::Picture(Words& words) { TakePicture(words.Text("a name")); }

void Pilot::Film(Words& words) {
    m_film = words.Text("a name");
    // Pictures fall on the frames divisible by this, whenever the film was started; 0 turns it off
    // in Frames.
    m_filmFrames = FramesOf(words.Real());
}

void Pilot::TakePicture(const std::string& name) {
    if (m_pictureFolder.empty()) return;
    host::addScreenshot({host::frame() + host::options().drawLast, m_pictureFolder + "/" + name + ".png"});
}
