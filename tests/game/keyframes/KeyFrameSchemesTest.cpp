// The forms that skeletal animations are stored in, and the pool of poses.
#include <memory>

#include "game/System/Graphics/KeyFrames/AnimCompressor.h"
#include "game/System/Graphics/KeyFrames/CompressedAnim.h"
#include "game/System/Graphics/KeyFrames/PackedAnim.h"
#include "game/System/Graphics/KeyFrames/ProcAnim.h"
#include "game/System/Graphics/KeyFrames/StreamAnim.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "game/misc/ByteOrder.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelTrailKeyFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "tests/game/AttachedPlugins.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/keyframes/Walk.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/EngineObject.h"

namespace {

// Clips are held by shared pointers that destroy them, and pass through Write and Read as plain
// bytes, so that a test can compare a file, damage it or write it by hand.
struct KeyFrameSchemes : AttachedPlugins, testing::Test {
    using Data = std::vector<uint8_t>;
    using Clip = std::shared_ptr<RtAnimAnimation>;
    // The type, size and library stamp in front of a RenderWare chunk, 4 bytes each. Write cuts
    // them off, since Read begins with the data behind them.
    static constexpr size_t kChunkHeader = 12;

    // A shared pointer made from null with a deleter still calls it, so RtAnimAnimationDestroy is
    // given null for an animation that was refused.
    static Clip Own(RtAnimAnimation* animation) { return {animation, RtAnimAnimationDestroy}; }
    static Clip Walk(RwInt32 scheme = kRpHAnimStandardScheme, int nodes = 12, int keys = 31, float seconds = 1) {
        return Own(MakeWalk(scheme, nodes, keys, seconds));
    }
    static Data Write(const Clip& clip) {
        const Data data = assets::WriteObject([&](RwStream* to) { return RtAnimAnimationStreamWrite(clip.get(), to); });
        EXPECT_EQ(data.size(), kChunkHeader + RtAnimAnimationStreamGetSize(clip.get()));
        return {data.begin() + kChunkHeader, data.end()};
    }
    // The data is a copy that ends with the call, so the clip may keep no pointer into it. A
    // refused file comes back as an empty clip.
    static Clip Read(Data data) {
        const RwMemory memory{data.data(), static_cast<RwUInt32>(data.size())};
        RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
        const Clip clip = Own(RtAnimAnimationStreamRead(stream));
        RwStreamClose(stream);
        return clip;
    }
    static std::vector<RwMatrix> Pose(const Clip& clip, float time) {
        // Has room for the largest interpolated frame, so the same code plays the different forms.
        // The matrices are those of the single nodes, not joined to their parents.
        RtAnimInterpolator* pose = RtAnimInterpolatorCreate(clip->numNodes, kRpHAnimLargestInterpFrame);
        EXPECT_TRUE(RtAnimInterpolatorSetCurrentAnimAtTime(pose, clip.get(), time));
        std::vector<RwMatrix> matrices(clip->numNodes);
        for (int node = 0; node < clip->numNodes; ++node) RtAnimKeyFrameApply(pose, &matrices[node], node);
        RtAnimInterpolatorDestroy(pose);
        return matrices;
    }
    // The farthest that an axis or a bone of the one ever is from the other's.
    static float Difference(const Clip& a, const Clip& b) {
        float most = 0;
        // Dividing by 128 is exact in a float, so the last of the 129 samples falls on the very
        // end of the clip.
        for (float part = 0; part <= 128; ++part) {
            const auto one = Pose(a, a->duration * part / 128), other = Pose(b, a->duration * part / 128);
            for (size_t node = 0; node < one.size(); ++node) {
                for (const auto row : {&RwMatrix::right, &RwMatrix::up, &RwMatrix::at, &RwMatrix::pos}) {
                    const float distance = RwV3dLength(one[node].*row - other[node].*row);
                    if (!(distance <= most)) most = distance;
                }
            }
        }
        return most;
    }
    // Puts the keys of a plain walk, in the layout of the original scheme, under a stream scheme;
    // the extra data names that original. Its 35 is where the tracks start, so key 1 should read
    // 35 + 1 = 36.
    static Clip Streamed(RwInt32 scheme, RwInt32 original) {
        const Clip keys = Walk(original, 3, 2), clip = Own(RtAnimAnimationCreate(scheme, 6, 3, 0, 1));
        clip->frames = keys->frames;
        RtAnimCustomData<StStreamKeyExtraData>(*clip) = {"Intro", original, 0xDEADBEEF, 7, 35, 3};
        return clip;
    }
    // Five words of 4 bytes, so the scheme's own data starts at byte 20.
    static assets::Bytes Head(RwInt32 scheme, int frames, int nodes, float seconds) {
        assets::Bytes bytes;
        for (const int word : {scheme, frames, nodes, 0}) Put(bytes, static_cast<uint32_t>(word));
        Put(bytes, seconds);
        return bytes;
    }
    // Writes the raw bytes of each argument, so the type sets the layout: 0u and 1.f take 4 bytes
    // and a uint16_t takes 2, but a double would take 8 and shift what follows.
    template <class... Values>
    static void Put(assets::Bytes& bytes, Values... values) {
        (bytes.Raw(&values, sizeof values), ...);
    }
};

TEST_F(KeyFrameSchemes, AWalkComesBackFromEachFormWithinItsStep) {
    const struct {
        RtAnimAnimation* (*compress)(const RtAnimAnimation*);
        RwInt32 source;
        float step;
    } forms[] = {
        {Compress_Std_V2, kRpHAnimStandardScheme, 1e-3f},  // mostly from its 8191 steps of time
        {Compress_Std_F, kRpHAnimStandardScheme, 4 / 2047.0f},
        {PackStreamAnim, kRpHAnimStandardScheme, 4 / 32767.0f},
        {Compress_Full_F, kHAnimFullScheme, 12 / 16383.0f},  // of axes up to twice as long, and never normalised
    };
    for (const auto& [compress, source, step] : forms) {
        const Clip walk = Walk(source), compressed = Own(compress(walk.get()));
        ASSERT_TRUE(compressed);
        SCOPED_TRACE(compressed->interpInfo->typeID);
        const Data file = Write(compressed);
        const Clip read = Read(file);
        ASSERT_TRUE(read);
        EXPECT_LT(file.size(), Write(walk).size() * 4 / 5);
        // Writing what was read has to give the same bytes, so saving again loses nothing more.
        // The difference below is taken from the clip that was read, and so covers both the
        // rounding and the file.
        EXPECT_EQ(Write(read), file);
        EXPECT_LT(Difference(walk, read), step);
    }
}

TEST_F(KeyFrameSchemes, TheCompressorTakesTheSmallestFormThatFits) {
    // Several rows stand on either side of a limit: a standard clip of 100 nodes is packed and one
    // of 101 isn't, 95 nodes with two keys take the fixed form and 96 don't, and a full clip is
    // compressed at 100 nodes but not at 101.
    const struct {
        RwInt32 source;
        int nodes, keys;
        float seconds;
        RwInt32 result;
    } cases[] = {
        {kRpHAnimStandardScheme, 100, 3, 10, kCompAnimPackedScheme},
        {kRpHAnimStandardScheme, 101, 3, 1, kRpHAnimStandardScheme},
        {kRpHAnimStandardScheme, 95, 2, 1, kCompAnimFixedStandardScheme},
        {kRpHAnimStandardScheme, 96, 2, 1, kRpHAnimStandardScheme},
        {kRpHAnimStandardScheme, 2, 9, 11, kCompAnimFixedStandardScheme},
        {kRpHAnimStandardScheme, 2, 9, 300, kRpHAnimStandardScheme},  // it walks 600 m
        {kRpHAnimStandardScheme, 2, 3, 0, kCompAnimPackedScheme},
        {kHAnimFullScheme, 100, 2, 1, kCompAnimFixedFullScheme},
        {kHAnimFullScheme, 101, 2, 1, kHAnimFullScheme},
        {kHAnimFullScheme, 1, 2, 1, kHAnimFullScheme},  // the ranges would take more than it saves
    };
    for (const auto& c : cases) {
        // What comes back is the one thing owned here, so the converter has to take over the clip
        // it is given.
        const Clip clip = Own(CompressedAnimConvert(MakeWalk(c.source, c.nodes, c.keys, c.seconds)));
        EXPECT_EQ(clip->interpInfo->typeID, c.result) << &c - cases;
        EXPECT_NEAR(Pose(clip, 0)[0].pos.y, 1, 1e-3f) << &c - cases;
    }
}

TEST_F(KeyFrameSchemes, FixedKeysWrittenByHand) {
    assets::Bytes file = Head(kCompAnimFixedStandardScheme, 2, 1, 2);
    // The first three values are the offset and the next three the range. As the 16 bits of x go
    // from 0 to 0xFFFF, x goes from 1 to 1 + 10, and is 6 halfway; z stays at its offset of 3.
    Put(file, 1.f, 2.f, 3.f, 10.f, 1.f, 1.f, 0x12345678u, 0.f, 20u, 2.f);
    for (const uint16_t x : {uint16_t{0}, uint16_t{0xFFFF}}) Put(file, 0x80080080u, uint16_t{0x0FFF}, x, 0u);
    const Clip clip = Read(file.Data());
    ASSERT_TRUE(clip);
    const RwMatrix middle = Pose(clip, 1)[0];
    EXPECT_FLOAT_EQ(middle.pos.x, 6);
    EXPECT_FLOAT_EQ(middle.pos.z, 3);
    EXPECT_EQ(middle.right.x + middle.up.y + middle.at.z, 3);
}

TEST_F(KeyFrameSchemes, APackedNodeThatEndsEarlyHoldsItsLastKey) {
    constexpr uint16_t kMoves = PackedKey::kHasTranslation;
    assets::Bytes file = Head(kCompAnimPackedScheme, 5, 2, 8.191f);
    Put(file, 4u, 80u | 1u << 30, 0.f, 0.f, 5.f, 0.f, 66u | 1u << 29, 0.f, 0.f, 0.f, 0.f);  // y varies; x varies
    Put(file, 0u, 8.191f, 0.f, 2.f, 0.f, 0u, 8.191f, 4.f, 0.f, 0.f);
    // Times are counted in 8191 steps of the clip, here 1 ms each. The first node's y thus goes
    // from 5 to 5 + 2 = 7 by 1 s and then holds, while the second node's x goes from 0 to 4 by 4
    // s.
    for (const int word : {0, kMoves | 1000, 0xFFFF, 0, kMoves | 4000, 0xFFFF, 0, 0, 0, 0}) Put(file, uint16_t(word));
    const Clip clip = Read(file.Data());
    ASSERT_TRUE(clip);
    // Keys 0 and 1 open the two nodes, and key 2 belongs to the first, so key 3 follows key 1 and
    // not its neighbour.
    EXPECT_EQ(RtAnimAnimationGetPreviousFrame(clip.get(), 3), 1);
    for (const auto& [time, y, x] :
         {std::tuple{0.f, 5.f, 0.f}, {0.5f, 6, 0.5f}, {1, 7, 1}, {3, 7, 3}, {8.191f, 7, 4}}) {
        EXPECT_NEAR(Pose(clip, time)[0].pos.y, y, 1e-3f) << time;
        EXPECT_NEAR(Pose(clip, time)[1].pos.x, x, 1e-3f) << time;
    }
}

TEST_F(KeyFrameSchemes, WhatFillsUpAPackedFrameIsNoKey) {
    assets::Bytes file = Head(kCompAnimPackedScheme, 3, 1, 1);
    Put(file, 2u, 40u, 0.f, 0.f, 0.f, 0.f, 0u, 1.f, 0.f, 0.f, 0.f);
    // Its only key has z = 0.7071 and w = -0.7071: a quarter turn back.
    constexpr int kHeader = PackedKey::kHasRotation | PackedKey::kNegativeW;
    for (const int word : {kHeader, 0x7FFF, 0x7FFF, 55937, 0, 0, 0, 0, 0, 0}) Put(file, uint16_t(word));
    const Clip clip = Read(file.Data());
    ASSERT_TRUE(clip);
    EXPECT_NEAR(Pose(clip, 0.5f)[0].right.y, -1, 1e-3f);
}

TEST_F(KeyFrameSchemes, ScaledKeysScaleBeforeTheyTurnAndTakeTheShorterWay) {
    assets::Bytes file = Head(kHAnimFullScheme, 2, 1, 1);
    Put(file, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 1.f, 1.f, 1.f, 0x7777u);
    Put(file, 1.f, 0.f, 0.f, -0.8660254f, -0.5f, 4.f, 0.f, 0.f, 5.f, 1.f, 1.f, 0u);  // 120 degrees about z
    const Clip clip = Read(file.Data());
    ASSERT_TRUE(clip);
    // Three quarters of the way is a turn of 90 degrees, a scale of 1 + 0.75 * 4 = 4 and an x of
    // 3. Scaled after the turn, up would be 4 long instead of right. The second quaternion has a
    // negative w, so unless its sign is changed the turn goes the long way, 240 degrees, and
    // stands at 180 here.
    const RwMatrix matrix = Pose(clip, 0.75f)[0];
    EXPECT_LT(RwV3dLength(matrix.right - RwV3d{0, 4, 0}), 1e-5f);
    EXPECT_LT(RwV3dLength(matrix.up - RwV3d{-1, 0, 0}), 1e-5f);
    EXPECT_EQ(matrix.pos.x, 3);
}

TEST_F(KeyFrameSchemes, StreamedKeysKnowTheirTracksAndPlayWithoutAStream) {
    for (const auto& [scheme, original] :
         {std::pair{kStreamAnimStandardScheme, kRpHAnimStandardScheme}, {kStreamAnimFullScheme, kHAnimFullScheme}}) {
        Data file = Write(Streamed(scheme, original));
        const Clip clip = Read(file);
        ASSERT_TRUE(clip);
        EXPECT_EQ(RtAnimKeyFrameAt<RtAnimKeyFrameHeader>(*clip, 1).prevFrame, 36u);
        EXPECT_LT(Difference(Walk(original, 3, 2), Read(Write(clip))), 1e-5f);
        // The extra data starts at byte 20, behind the same five words that Head writes. A key
        // type that isn't known has to be refused.
        PutLE32(&file[20 + offsetof(StStreamKeyExtraData, OrignalKeyType)], 0x4711);
        EXPECT_FALSE(Read(file));
    }
}

TEST_F(KeyFrameSchemes, NothingLiesBetweenTheKeysOfACut) {
    const Clip clip = Walk(kHAnimFullScheme, 2, 4);
    const auto time = [&](int frame) -> float& { return RtAnimKeyFrameAt<HAnimFullKeyFrame>(*clip, frame).time; };
    // Even and odd places are the two nodes. The first node's 0.501 is pulled onto its key at 0.5,
    // and the other's 0.5005 goes to the same cut, though its own last key is at 0.2. The 0.511 is
    // far enough behind to stay.
    const float before[] = {0, 0, 0.5f, 0.2f, 0.501f, 0.5005f, 0.511f, 1},
                after[] = {0, 0, 0.5f, 0.2f, 0.5f, 0.5f, 0.511f, 1};
    for (int frame = 0; frame < 8; ++frame) time(frame) = before[frame];
    ProcAnim_ExtractCuts(clip.get());
    for (int frame = 0; frame < 8; ++frame) EXPECT_EQ(time(frame), after[frame]) << frame;
    // At the cut the later of the two keys counts. A walk of 2 m in three steps has it at 4 / 3,
    // and the earlier one at 2 / 3.
    EXPECT_FLOAT_EQ(Pose(clip, 0.5f)[0].pos.z, 4 / 3.0f);
}

TEST_F(KeyFrameSchemes, DamagedFilesAreRefusedOrPlay) {
    const Clip walk = Walk(kRpHAnimStandardScheme, 3, 4), scaled = Walk(kHAnimFullScheme, 3, 4);
    assets::Bytes trail = Head(kBravelTrailKeyFrameScheme, 2, 1, 1);
    // The intensity falls from 1 to 0, so 0.75 is left at 0.25 s. The value after it, from 0.2 to
    // 0.4, would give 0.25.
    Put(trail, -1, 0.f, 1.f, 0.2f, 0, 1.f, 0.f, 0.4f);
    EXPECT_FLOAT_EQ(Pose(Read(trail.Data()), 0.25f)[0].right.x, 0.75f) << "the intensity comes first";
    std::vector<Data> files{trail.Data()};
    for (const Clip& clip :
         {scaled, Own(Compress_Std_V2(walk.get())), Own(Compress_Std_F(walk.get())), Own(PackStreamAnim(walk.get())),
          Own(Compress_Full_F(scaled.get())), Streamed(kStreamAnimStandardScheme, kRpHAnimStandardScheme),
          Streamed(kStreamAnimFullScheme, kHAnimFullScheme)}) {
        files.push_back(Write(clip));
    }
    std::mt19937 random(1);
    // Takes the eight files in turn; the fixed seed repeats the same damage from run to run.
    for (uint32_t round = 0, rounds = GetFuzzRounds(16000); round < rounds; ++round) {
        Data file = files[round % files.size()];
        Damage(file, 0, random, PutLE32);
        const Clip clip = Read(file);
        if (!clip) continue;
        // The poses aren't compared with anything. What Read lets through has to bear the search
        // for cuts and playing at its start, along the way and at its end.
        ProcAnim_ExtractCuts(clip.get());
        for (const float part : {0.f, 0.4f, 1.f}) Pose(clip, clip->duration * part);
    }
}

TEST_F(KeyFrameSchemes, ThePoolHandsOutTheOldestOfAShapeAsIfItWereNew) {
    cAnimInterpolatorPool pool;
    const Clip walk = Walk(kHAnimFullScheme);
    RtAnimInterpolator *whole, *part, *other, *again;
    // A shape is a number of nodes and the size of a frame. The -1 takes the size from the whole,
    // so part and other are both 3 by 48 and can stand in for each other.
    pool.Acquire(whole, 12, 48);
    pool.AcquireSub(part, whole, 9, 3, -1);
    pool.Acquire(other, 3, 48);
    // The animation and the callback are traces that must be gone when part is handed out again.
    RtAnimInterpolatorSetCurrentAnim(part, walk.get());
    RtAnimInterpolatorSetAnimLoopCallBack(
        part, [](RtAnimInterpolator* pose, void*) { return pose; }, &pool);
    // Release clears the pointer it is given, so copies are kept to tell the two apart later.
    RtAnimInterpolator *first = part, *second = other;
    pool.Release(part);
    pool.Release(other);
    EXPECT_EQ(part, nullptr);
    pool.Release(second);
    EXPECT_TRUE(second) << "it wasn't handed out";

    // The frame size differs, so neither of the two released ones fits.
    pool.Acquire(again, 3, 36);
    EXPECT_TRUE(again != first && again != second);
    // Part was released before other, so it comes out first.
    pool.Acquire(again, 3, 48);
    ASSERT_EQ(again, first);
    EXPECT_FALSE(again->isSubInterpolator || again->parentAnimation || again->currentAnim || again->animLoopCallBack);
    EXPECT_EQ(again->keyFrameApplyCB, RpHAnimKeyFrameApply);
    // This would need nodes 10 to 12, but the whole ends at 11.
    pool.AcquireSub(again, whole, 10, 3, -1);
    EXPECT_EQ(again, nullptr);

    // Node 1 pushes and node 3 pops, so the arm is nodes 1 to 3. That is the shape 3 by 48 again,
    // for which other is still waiting.
    const RwInt32 flags[] = {0, rpHANIMPUSHPARENTMATRIX, 0, rpHANIMPOPPARENTMATRIX, 0}, ids[] = {0, 1, 2, 3, 4};
    RpHAnimHierarchy *skeleton = RpHAnimHierarchyCreate(5, flags, ids, 0), *arm;
    pool.CreateSubHierarchy(arm, skeleton, 1, 0, -1);
    EXPECT_EQ(arm->currentAnim, second);
    EXPECT_EQ(second->offsetInParent, 1);
    // Comes before the arm is destroyed: it clears currentAnim, so the arm no longer holds a pose
    // that belongs to the pool.
    pool.Release(arm->currentAnim);
    RpHAnimHierarchyDestroy(arm);
    RpHAnimHierarchyDestroy(skeleton);
    pool.Clear();
}

}  // namespace
