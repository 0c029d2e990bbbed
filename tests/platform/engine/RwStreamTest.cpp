/*
 * Checks reading and writing of chunked streams, in memory and in files, against one fixed run of
 * bytes. The reading tests open these bytes, or a shortened run of them, and look for chunks, seek
 * and read past the end. The writing test produces the same two chunks by calls and compares the
 * result byte by byte, so both directions are held to one layout.
 */
#include "platform/rw/core/RwStream.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <cstdio>
#include <string>

// A chunk of type 7 with 2 bytes, one of type 0xA05 with version 0x37002, build 0x55 and a real.
static constexpr RwUInt8 kChunks[] = {7,    0, 0, 0, 2, 0, 0, 0, 2,    0x70, 3, 0, 0xAA, 0xBB, 5,
                                      0x0A, 0, 0, 4, 0, 0, 0, 2, 0x70, 0x53, 5, 0, 0,    0x20, 0x41};

// RwMemory has no pointer to const bytes, hence the cast; the stream is opened for reading only.
static RwStream* OpenBytes(const RwUInt8* bytes, size_t length) {
    const RwMemory memory{const_cast<RwUInt8*>(bytes), static_cast<RwUInt32>(length)};
    return RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
}

TEST(RwStream, FindsChunksAndTellsTheirStamp) {
    RwStream* stream = OpenBytes(kChunks, sizeof kChunks);
    RwUInt32 length = 0, version = 0;
    // The search has to step over the first chunk, 12 bytes of header and 2 of content, to reach
    // the second header at 14.
    ASSERT_TRUE(RwStreamFindChunk(stream, 0xA05, &length, &version));
    EXPECT_EQ(length, 4u);
    EXPECT_EQ(version, 0x37002u);
    RwReal value = 0;
    EXPECT_TRUE(RwStreamReadReal(stream, &value, sizeof value));
    EXPECT_EQ(value, 10);
    // The search only goes forward, and reading the real has used up the last bytes.
    EXPECT_FALSE(RwStreamFindChunk(stream, 0xA05, nullptr, nullptr));

    RwFseek(stream, 14);
    RwChunkHeaderInfo info;
    ASSERT_TRUE(RwStreamReadChunkHeaderInfo(stream, &info));
    EXPECT_EQ(info.build, 0x55u);
    RwStreamClose(stream);
}

TEST(RwStream, ReadsNothingBehindTheEnd) {
    RwStream* stream = OpenBytes(kChunks, 29);  // the last chunk lacks a byte
    // The header is whole, but it promises 4 bytes where 3 are left, so the chunk does not count
    // as found.
    EXPECT_FALSE(RwStreamFindChunk(stream, 0xA05, nullptr, nullptr));
    EXPECT_TRUE(RwFseek(stream, 25));
    RwInt32 values[2] = {-1, -1};
    // From 25 to 29 there are 4 of the 8 bytes asked for. They fill the first value, and the
    // second is set to 0 instead of keeping its -1.
    EXPECT_FALSE(RwStreamReadInt32(stream, values, sizeof values));
    EXPECT_EQ(values[1], 0);
    EXPECT_FALSE(RwStreamSkip(stream, 1));
    EXPECT_FALSE(RwFseek(stream, 30));
    // The failed seek has not moved the position from the end.
    EXPECT_EQ(RwStreamGetPosition(stream), 29u);
    RwStreamClose(stream);
}

TEST(RwStream, WritesWhatItReads) {
    // The process id keeps test runs at the same time from sharing a file.
    const std::string path = testing::TempDir() + "rwstream" + std::to_string(getpid());
    const RwMemory nothing;
    for (const bool inMemory : {true, false}) {
        RwStream* out = inMemory ? RwStreamOpen(rwSTREAMMEMORY, rwSTREAMWRITE, &nothing)
                                 : RwStreamOpen(rwSTREAMFILENAME, rwSTREAMWRITE, path.c_str());
        ASSERT_TRUE(out);
        const RwUInt8 two[] = {0xAA, 0xBB};
        const RwReal ten = 10;
        EXPECT_TRUE(RwStreamWriteChunkHeader(out, 7, 2) && RwStreamWrite(out, two, 2) &&
                    RwStreamWriteChunkHeader(out, 0xA05, 4, kRwVersion, 0x55) && RwStreamWriteReal(out, &ten, 4));
        // A stream opened for writing yields nothing to read and must leave the null target alone.
        EXPECT_EQ(RwStreamRead(out, nullptr, 4), 0u);
        std::string bytes;
        if (inMemory) {
            // The bytes are copied before the stream is closed; a file, in contrast, is closed
            // first so that all of it can be read back.
            const RwMemory memory = RwStreamGetMemory(out);
            bytes.assign(reinterpret_cast<char*>(memory.start), memory.length);
            RwStreamClose(out);
        } else {
            RwStreamClose(out);
            RwStream* in = RwStreamOpen(rwSTREAMFILE, rwSTREAMREAD, path.c_str());
            bytes.resize(RwStreamGetLength(in));
            EXPECT_TRUE(RwFseek(in, 3) && RwFseek(in, 0));
            // Asking for more than there is returns the count that was there.
            EXPECT_EQ(RwStreamRead(in, bytes.data(), 1000), sizeof kChunks);
            RwStreamClose(in);
        }
        EXPECT_EQ(bytes, std::string(reinterpret_cast<const char*>(kChunks), sizeof kChunks));
    }
    std::remove(path.c_str());
    EXPECT_EQ(RwStreamOpen(rwSTREAMFILENAME, rwSTREAMREAD, path.c_str()), nullptr);
}
