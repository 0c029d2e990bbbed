// A player who pays no heed to anything: he runs, jumps, strikes and shoots as it comes.
#include <cmath>
#include <numbers>
#include <random>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Fma/CFmaCamera.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/host/Controls.h"
#include "platform/rw/draw/RwCamera.h"
#include "tests/pilot/Pilot.h"

// A path camera shows other things than him.
static bool IsInPicture(const NVec3& place) {
    if (dynamic_cast<Camera::CFmaCamera*>(Camera::CCameraDirector::Instance()->GetSelectedCamera())) return true;
    // A sphere that is only partly within the picture counts as in it.
    const RwSphere chest{place + NVec3(0, 1.2f, 0), 0.3f};
    return RwCameraFrustumTestSphere(RWS::MainLoop::GetUpdateData()->Camera, &chest) != rwSPHEREOUTSIDE;
}

void Pilot::Roam(Words& words) {
    constexpr int kMostFramesOfTrouble = 240, kMostFramesOneWay = 75;
    constexpr float kSomeWay = 1;
    constexpr struct {
        uint32_t button;
        float chance;  // in a frame
    } kHabits[] = {{host::control::A, 0.03f}, {host::control::B, 0.01f}, {host::control::Z, 0.005f}};
    // The same seed gives the same throws, so a run's choices can be repeated.
    std::minstd_rand dice(static_cast<unsigned>(words.Int(1, 1'000'000)));
    const auto throwDice = [&] { return static_cast<float>(dice()) / static_cast<float>(dice.max()); };
    // Counts trouble in a row, and a single good round starts it anew. It fails at the 241st,
    // about 8 seconds if he taps nothing.
    const auto judge = [&](int& frames, bool trouble, const char* what) {
        frames = trouble ? frames + 1 : 0;
        if (frames > kMostFramesOfTrouble) m_step->Fail(what);
    };
    NVec3 from;
    int still = 0, dark = 0, unseen = 0, untilHeTurns = 0;
    // Counts rounds, of which each takes one frame, and four more for each tap.
    for (int frames = static_cast<int>(words.Real() * 30); frames > 0; --frames) {
        if (--untilHeTurns < 0) {
            const float way = throwDice() * 2 * std::numbers::pi_v<float>;
            // Sine and cosine of one angle give a full tilt in any direction.
            SetStick(std::sin(way), std::cos(way));
            // At most 75 rounds one way: a throw of 0.5 gives 37.
            untilHeTurns = static_cast<int>(throwDice() * kMostFramesOneWay);
        }
        for (const auto& [button, chance] : kHabits) {
            if (throwDice() < chance) Tap(button);
        }
        Frames();
        const NVec3 place = Hero().GetNVecPos();
        judge(dark, CFadeManager::GetInstance()->IsFadedOut(), "it stays dark");
        judge(unseen, !IsInPicture(place), "he isn't in the picture");
        judge(still, (place - from).Length() < kSomeWay, "he is stuck");
        // The count is 0 only when he has come at least 1 away from the last such place, so
        // running in a small circle counts as stuck, too.
        if (still == 0) from = place;
    }
    SetStick(0, 0);
}
