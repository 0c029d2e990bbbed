/*
 * Checks that plug-ins can add records of their own to atomics and to the engine, and that their
 * callbacks run in a fixed order. Two plug-ins, a and b, are registered once for the whole suite
 * and write what they do to a shared log, which is emptied before each test of the fixture. The
 * tests compare that log or read the records at the offsets that registering returned. One test
 * sends a record through a stream and back.
 */
#include "platform/rw/core/RwPlugin.h"

#include <gtest/gtest.h>

#include <string>

#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"

namespace {

// What happened, in order: a letter for the plug-in, one for the function.
std::string s_log;
// Makes the constructors of plug-ins other than a report failure, after they have written to the
// log. The fixture's destructor resets it.
bool s_fails = false;

struct Mark {
    RwInt32 value;
};

// Being a template parameter, the name reaches the lambdas without a capture, so they can still
// turn into plain function pointers. It also is the first value of the mark.
template <char kName>
RwInt32 Attach(RwUInt32 id) {
    return RpAtomicRegisterPlugin(
        sizeof(Mark), id,
        [](RpAtomic* atomic, RwInt32 offset, RwInt32) {
            s_log += {kName, 'c', ' '};
            RwPluginRecord<Mark>(atomic, offset)->value = kName;
            return !s_fails || kName == 'a';
        },
        [](RpAtomic*, RwInt32, RwInt32) {
            s_log += {kName, 'd', ' '};
        },
        [](RpAtomic* to, const RpAtomic* from, RwInt32 offset, RwInt32) {
            s_log += {kName, 'p', ' '};
            *RwPluginRecord<Mark>(to, offset) = *RwPluginRecord<Mark>(from, offset);
            return true;
        });
}

bool ReadMark(RwStream* stream, RwInt32, RpAtomic* atomic, RwInt32 offset, RwInt32) {
    return RwStreamReadInt32(stream, &RwPluginRecord<Mark>(atomic, offset)->value, 4);
}

bool WriteMark(RwStream* stream, RwInt32, const RpAtomic* atomic, RwInt32 offset, RwInt32) {
    return RwStreamWriteInt32(stream, &RwPluginRecord<Mark>(atomic, offset)->value, 4);
}

// The plug-in stays for the tests that run later, whose atomics have nothing to keep.
RwInt32 SizeOfMark(const RpAtomic* atomic, RwInt32 offset, RwInt32 size) {
    // The constructor of plug-in a leaves 'a' in the mark, so an atomic whose mark nobody changed
    // counts as having nothing to write.
    return RwPluginRecord<Mark>(atomic, offset)->value == 'a' ? 0 : size;
}

struct RwPluginOfAtomics : testing::Test {
    // Static because a registration outlasts a single test and can't be repeated for the same id.
    static inline RwInt32 a = -1, b = -1;

    static void SetUpTestSuite() {
        ASSERT_EQ(RpAtomicGetPluginOffset(0x7001), -1);
        // Both have to be registered before the first atomic is made, since registering is refused
        // while one exists.
        a = Attach<'a'>(0x7001);
        b = Attach<'b'>(0x7002);
        ASSERT_TRUE(a > 0 && b > a);
    }
    RwPluginOfAtomics() { s_log.clear(); }
    ~RwPluginOfAtomics() override { s_fails = false; }
};

}  // namespace

TEST_F(RwPluginOfAtomics, RunInTheOrderOfRegistration) {
    RpAtomic* atomic = RpAtomicCreate();
    EXPECT_EQ(RwPluginRecord<Mark>(atomic, b)->value, 'b');
    EXPECT_EQ(RpAtomicGetPluginOffset(0x7002), b);
    EXPECT_EQ(Attach<'c'>(0x7003), -1) << "an object exists already";
    RwPluginRecord<Mark>(atomic, a)->value = 5;
    RpAtomic* clone = RpAtomicClone(atomic);
    EXPECT_EQ(RwPluginRecord<Mark>(clone, a)->value, 5);
    // The clone is constructed like any other atomic, which gives the second "ac bc", and only
    // then are the records copied, again a before b.
    EXPECT_EQ(s_log, "ac bc ac bc ap bp ");
    RpAtomicDestroy(clone);
    RpAtomicDestroy(atomic);
    EXPECT_EQ(Attach<'a'>(0x7001), -1) << "the id is taken";
}

TEST_F(RwPluginOfAtomics, AFailedConstructorMakesNoObject) {
    s_fails = true;
    EXPECT_EQ(RpAtomicCreate(), nullptr);
    // Only a is taken down again, because b's constructor did not succeed.
    EXPECT_EQ(s_log, "ac bc ad ");
}

TEST_F(RwPluginOfAtomics, KeepTheirChunksInTheExtension) {
    EXPECT_EQ(RpAtomicRegisterPluginStream(0x7001, ReadMark, WriteMark, SizeOfMark), a);
    // Stream functions join a plug-in that is registered already; this id has none and so no
    // offset.
    EXPECT_EQ(RpAtomicRegisterPluginStream(0x7999, ReadMark, WriteMark, SizeOfMark), -1);
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, RwFrameCreate());
    RpClumpAddAtomic(clump, RpAtomicCreate());
    // Any value but 'a' makes SizeOfMark ask for space in the stream.
    RwPluginRecord<Mark>(clump->atomics[0], a)->value = 77;
    const RwMemory nothing;
    RwStream* out = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMWRITE, &nothing);
    ASSERT_TRUE(RpClumpStreamWrite(clump, out));
    RpClumpDestroy(clump);

    // bytes holds just a pointer and a length, so out stays open until the loop is done with them.
    RwMemory bytes = RwStreamGetMemory(out);
    for (const bool known : {true, false}) {
        RwStream* in = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &bytes);
        ASSERT_TRUE(RwStreamFindChunk(in, kRpClumpChunk, nullptr, nullptr));
        clump = RpClumpStreamRead(in);
        ASSERT_TRUE(clump);
        // In the second pass nobody claims the chunk. The clump must still load, and the mark
        // keeps the constructor's value.
        EXPECT_EQ(RwPluginRecord<Mark>(clump->atomics[0], a)->value, known ? 77 : 'a');
        RpClumpDestroy(clump);
        RwStreamClose(in);
        // The same chunk of a plug-in that isn't there.
        const std::string id{0x01, 0x70, 0, 0};
        const std::string all(reinterpret_cast<char*>(bytes.start), bytes.length);
        // The id 0x7001 lies in the stream lowest byte first, as 01 70 00 00. Changing its second
        // byte makes it 0x6601, so the first pass prepares the input of the second.
        bytes.start[all.find(id) + 1] = 0x66;
    }
    RwStreamClose(out);
}

TEST(RwPluginOfTheEngine, LiveFromStartToStop) {
    // Static, since a local class can't use the automatic variables of the function around it.
    static int living = 0;
    struct Schema {
        Schema() { ++living; }
        ~Schema() { --living; }
    };
    // Registering makes no Schema yet; starting the engine constructs it and stopping destroys it.
    const RwInt32 offset = RwRegisterRecord<Schema, RwEngine>(RwEngineRegisterPlugin, 0x7100);
    EXPECT_GE(offset, 0);
    EXPECT_EQ(living, 0);
    EXPECT_TRUE(RwEngineStart());
    EXPECT_EQ(living, 1);
    RwEngineStop();
    EXPECT_EQ(living, 0);
}
