#include <random>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/FrontEnd/GameMessage/GameMessage.h"
#include "game/Objects/IGC/CIGCCharacter.h"
#include "game/Objects/IGC/IGCBorder.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "game/Objects/IGC/IGCUtils.h"
#include "game/Objects/IGC/cIGCStream.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/UI/Hud/cScreenFader.h"
#include "platform/rw/anim/RpHAnim.h"
#include "tests/game/AttachedPlugins.h"
#include "tests/game/stage/SavedGame.h"
#include "tests/game/triggers/TriggerStage.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/motion/CutsceneWriter.h"
#include "tools/discgen/cutscenes/CameraWay.h"

namespace {

using IGC::cIGCStream;
using KeyLists = std::vector<std::vector<assets::ClipKey>>;

// Each node swings in its own way.
NVec3 SwingAt(int node, float frame) { return {static_cast<float>(node), std::sin(frame / 3 + node), frame}; }

KeyLists Swinging(int nodes, int frames) {
    KeyLists keys(nodes);
    for (int node = 0; node < nodes; ++node) {
        for (float frame = 0; frame <= frames; ++frame) keys[node].push_back({frame / 30, {}, SwingAt(node, frame)});
    }
    return keys;
}

class CutsceneStream : public ZoneGame {
protected:
    CutsceneStream() { Open(); }
    ~CutsceneStream() override { Unload(); }

    // Of two clips only the second is played.
    void Load(int unplayedNodes, int nodes, int frames, const std::function<void(Data&)>& damage = nullptr) {
        Unload();
        assets::CutsceneWriter writer("Show");
        if (unplayedNodes > 0) writer.AddClip(Swinging(unplayedNodes, frames));
        Data clip = writer.AddClip(Swinging(nodes, frames)), file = writer.Write();
        if (damage) damage(file);
        PutFile("IGC/Show", file);
        const RwMemory memory{clip.data(), static_cast<RwUInt32>(clip.size())};
        RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
        RwStreamFindChunk(stream, kRtAnimChunk, nullptr, nullptr);
        m_clip = RtAnimAnimationStreamRead(stream);
        RwStreamClose(stream);
        m_pose = RtAnimInterpolatorCreate(nodes, sizeof(RpHAnimInterpFrame));
        cIGCStream::CreateStream(file.empty() ? "Missing" : "Show", 0, writer.GetNumTracks(),
                                 writer.GetTrackDataSize());
        for (m_pausedFrames = 0; Frames(), !Record().Running;) ASSERT_LT(++m_pausedFrames, 20);
        RtAnimInterpolatorSetCurrentAnim(m_pose, m_clip);
    }
    void Unload() {
        if (cIGCStream::Instance()) cIGCStream::Instance()->Stop();
        if (m_pose) RtAnimInterpolatorDestroy(std::exchange(m_pose, nullptr));
        if (m_clip) RtAnimAnimationDestroy(std::exchange(m_clip, nullptr));
    }
    const RpHAnimInterpFrame& Node(int node) const {
        return *static_cast<RpHAnimInterpFrame*>(RtAnimInterpolatorGetFrame(m_pose, node));
    }
    // Returns how far the node that is most astray lies from where it should.
    float Show(float frame) {
        Frames();
        RtAnimInterpolatorSetCurrentTime(m_pose, frame / 30);
        const float before = std::floor(frame), share = frame - before;
        float worst = 0;
        for (int node = 0; node < m_pose->numNodes; ++node) {
            const NVec3 due = SwingAt(node, before) * (1 - share) + SwingAt(node, before + 1) * share;
            worst = std::max(worst, (NVec3(Node(node).t) - due).Length());
        }
        return worst;
    }

    RtAnimAnimation* m_clip = nullptr;
    RtAnimInterpolator* m_pose = nullptr;
    int m_pausedFrames = 0;
};

TEST_F(CutsceneStream, PlaysWhatWasWrittenOnAndBetweenItsKeys) {
    constexpr struct {
        const char* what;
        int unplayed, nodes, frames;
        float step;
    } kCases[] = {{"three times the buffer", 0, 100, 220, 1.5f},
                  {"more sections than are listed", 0, 2, 1000, 9.25f},
                  {"one track", 0, 1, 30, 0.5f},
                  {"beside tracks that nobody plays", 10, 40, 200, 2}};
    for (const auto& [what, unplayed, nodes, frames, step] : kCases) {
        Load(unplayed, nodes, frames);
        float worst = 0;
        for (float frame = 0; frame <= frames; frame += step) worst = std::max(worst, Show(frame));
        EXPECT_TRUE(worst < 1e-3f && m_pausedFrames > 0 && !cIGCStream::StreamFail()) << what << ": " << worst;
    }
}

TEST_F(CutsceneStream, FailsHalfASecondBehindItsLastKeyAndShowsNoneThatDidNotCome) {
    constexpr size_t kMoment = 2 * sizeof(RpHAnimKeyFrame);
    for (const size_t moments : {0, 10}) {
        Load(0, 2, 60, [&](Data& file) { file.resize(moments * kMoment); });
        const float last = std::max<float>(moments, 1) - 1;
        Show(last + 14);
        EXPECT_TRUE(!cIGCStream::StreamFail() && Node(1).q.real == 1);
        Show(last + 16);
        EXPECT_TRUE(cIGCStream::StreamFail());
    }
    Load(0, 2, 60, [](Data& file) { file.erase(file.begin(), file.begin() + 5 * kMoment); });
    Show(1), Show(2);
    EXPECT_EQ(Node(1).q.real, 1);
}

TEST_F(CutsceneStream, ReadsItsSpecialBlocksAndBearsDamage) {
    Load(0, 3, 30, [](Data& file) {
        assets::Bytes front;
        front.U16BE(0xFF01).U16BE(4).U32BE(0x40200000).U16BE(0xFF10).U16BE(8).U32BE(0).U32BE(77);
        front.U16BE(1).U16BE(6).U32BE(0).U16BE(0);  // too short for a key
        file.insert(file.begin(), front.Data().begin(), front.Data().end());
    });
    float time = 0;
    EXPECT_TRUE(cIGCStream::Instance()->PullTimeKeeper(time) && !cIGCStream::Instance()->PullTimeKeeper(time));
    EXPECT_TRUE(time == 2.5f && cIGCStream::Instance()->GetAudioTrackId() == 77 && Show(7.5f) < 1e-4f);

    std::mt19937 random(1);
    for (int round = 0; round < 30; ++round) {
        Load(0, 20, 60, [&](Data& file) {
            for (int i = 0; i < round; ++i) file[random() % (file.size() / 36) * 36 + random() % 6] = random();
        });
        for (float frame = 0; frame < 60; frame += 7) Show(frame);
    }
}

class Cutscenes : AttachedPlugins, public TriggerStage {
protected:
    // The camera takes two seconds, and cuts to a narrower view half-way.
    Cutscenes() {
        const auto way = discgen::ParseStatements("camera { at 0 from 1 2 3 view 60; cut 30 from 4 5 6 view 20 }", "");
        assets::CutsceneWriter writer("Show");
        const Data clip = writer.AddClip(discgen::MakeCameraKeys(way.front(), 60));
        PutFile("IGC/Show", writer.Write());
        const Data eye = discgen::MakeCameraClump();
        m_furnish = [clip, eye](assets::StreamWriter& stream, Packet& entity) {
            if (RWS::CAttributePacket::Create(entity.Write().Data(), "")->GetClassName() != std::string("CIGCCamera"))
                return;
            stream.Embed(assets::NameGUID("eye"), "eye.dff", "rwID_CLUMP", eye);
            stream.Embed(assets::NameGUID("way"), "way.anm", "rwID_HANIMANIMATION", clip);
            entity.Attach(assets::NameGUID("eye")).Attach(assets::NameGUID("way"));
        };
        for (const char* name : {"IGCStart", "IGCSkip", "IGCEnd"}) Watch(name);
        m_steps["screen?"] = [] {
            Tell(HUD::gScreenFader.IsFadedOut() ? "black" : HUD::gScreenFader.IsFadedIn() ? "clear" : "fading");
        };
        m_steps["view?"] = [] {
            Camera::CBaseCamera* camera = Camera::CCameraDirector::Instance()->GetSelectedCamera();
            Tell(Text(camera->GetNVecPos().x) + "/" + Text(std::round(camera->GetFOV())));
        };
        m_steps["other"] = [] {
            IGCInfo other{"Other"};
            RWS::SendMsg("IGCEnd", &other);
        };
        m_steps["leave"] = [] { Enter("EnForest12"); };
        m_onEnd = [] {
            EXPECT_TRUE(Triggers::Activator::GetGlobalEnabled() && !IGC::IsPlayingIGC() && !cIGCStream::Instance());
        };
    }
};

#define TRIGGER \
    "CStaticCamera at:9,0,0 [CBaseCamera] 0:over 2=50; CIGCTrigger 0:go 1:over 2:Show 16:lit 17:dark 1003#3 1004#108 "
#define SHOW TRIGGER "1000:Show "
#define CAMERA "; CIGCCamera 0:Show"

TEST_F(Cutscenes, EndWithTheScreenClearHoweverTheyGo) {
    const Case cases[] = {
        {"whole", SHOW CAMERA, "go +28 | +12 view? +30 view? screen? +30 view? +30 screen?",
         "| IGCStart lit 1/60 4/20 clear IGCEnd dark over 9/50 clear"},
        {"twice", SHOW CAMERA, "go +130 go +40 view? +90",
         "IGCStart lit IGCEnd dark over IGCStart lit 1/60 IGCEnd dark over"},
        {"skipped", SHOW CAMERA, "IGCSkipRequest go +45 IGCSkipRequest +20 | +30 screen?",
         "IGCStart lit IGCSkip dark IGCEnd dark over | clear"},
        {"skipped to the end", SHOW "6#1" CAMERA, "go +45 IGCSkipRequest +20 | +40 screen?",
         "IGCStart lit IGCSkip dark IGCEnd dark over | clear"},
        {"skipped too late", SHOW CAMERA, "go +75 IGCSkipRequest +90 screen?", "IGCStart lit IGCEnd dark over clear"},
        {"without its file", TRIGGER "1000:Missing" CAMERA, "go +120 screen?",
         "IGCStart lit IGCSkip dark IGCEnd dark over clear"},
        {"without a stream", TRIGGER CAMERA, "go +130 screen?", "IGCStart lit IGCEnd dark over clear"},
        {"without a camera", SHOW, "go +70 screen?", "IGCStart lit IGCEnd dark over clear"},
        {"another's end", SHOW CAMERA, "go +40 other | +90", "IGCStart lit IGCEnd ! | IGCEnd dark over"},
        {"left in the middle", SHOW CAMERA, "go +40 leave +40 screen?", "IGCStart lit IGCEnd dark over clear"},
        {"left before it began", SHOW CAMERA, "go +20 leave +40 screen?", "clear"},
        {"black on purpose, until the zone ends", SHOW "18#1" CAMERA, "go +160 screen? leave +40 screen?",
         "IGCStart lit IGCEnd dark over black clear"},
    };
    PlayAll(cases);
}

// He has no model that could be hidden.
struct Extra : IGC::CIGCCharacter {
    explicit Extra(const RWS::CAttributePacket& packet) : CIGCCharacter(packet) {}
    using CIGCCharacter::SetIsVisible;
    void SetIsVisible(bool visible) override { s_isSeen = visible; }
    static inline bool s_isSeen = false;
};
const RWS::ClassId kExtraClass = RWS::CClassFactory::Registrar<Extra>("TestExtra");

TEST_F(Cutscenes, ExtrasAreSeenBeforeAndAfterAsTheirDataSays) {
    std::string seen;
    m_steps["bare"] = [] { RWS::SetAssertObserver(nullptr); };
    m_steps["look"] = [&] { seen += Extra::s_isSeen ? 'x' : '.'; };
    // Before, in and after the cutscene, and in its second showing.
    constexpr struct {
        const char *commands, *seen;
    } kCases[] = {{"", ".x.x"}, {"2#1", ".xxx"}, {"0#1", "xx.."}, {"0#1 2#1", "xxxx"}};
    for (const auto& [commands, due] : kCases) {
        Begin(std::string(SHOW CAMERA "; TestExtra [CIGCCharacter] ") + commands);
        Play("bare +2 look go +40 look +90 look go +40 look +90");
        EXPECT_EQ(std::exchange(seen, ""), due) << commands;
        End();
    }
}

TEST_F(Cutscenes, BordersComeAtOnceAndThenSlide) {
    Watch("IGC_BroadcastBorderState", [](void* word) { return word ? "on" : "off"; });
    m_steps["bars?"] = [] {
        IGC::sBorderRects bars;
        RWS::SendMsg("GetBorderRects", &bars);
        Tell(bars.top.h == 0 ? "none" : bars.top.h == IGC::IGCBorder::GetBorderHeight() ? "full" : "part");
    };
    Begin("IGCBorder 0:on 1:off");
    EXPECT_EQ(Play("+2 bars? on +1 bars? off +10 bars? +22 bars? on +10 bars? on IGC_EnableBorder +32 bars?"),
              "none IGC_BroadcastBorderState(on) full IGC_BroadcastBorderState(off) part none "
              "IGC_BroadcastBorderState(on) part IGC_BroadcastBorderState(off) none");
}

TEST_F(Cutscenes, MessagesStopTheGameUntilTheyAreAnswered) {
    m_steps["accept"] = [] { Press(WPAD_BUTTON_A); };
    m_steps["right"] = [] { Press(WPAD_BUTTON_RIGHT); };
    m_steps["load"] = KeepOnlyWhatIsSaved;
    m_steps["resume"] = RWS::MainLoop::Logic::Running;
    const Case cases[] = {
        {"too early, then in time", "GameMessage 0:go 1:read 2:text", "go accept resume +3 paused? accept paused?",
         "! paused read running"},
        {"a question", "GameMessage 0:go 2:text 4#1 5:yes 6:no", "go +4 accept go +4 right accept", "yes no"},
        {"once, also in another visit", "GameMessage 0:go 1:read 2:text 3#1", "go +4 accept reload go +2 paused?",
         "read running"},
        {"once, also in a saved game", "GameMessage 0:go 1:read 2:text 3#1",
         "go +4 accept leave load reload go +2 paused?", "read running"},
        {"left open", "GameMessage 0:go 1:read 2:text", "go +4 leave +1 paused?", "running"},
    };
    PlayAll(cases);
}

#undef TRIGGER
#undef SHOW
#undef CAMERA

}  // namespace
