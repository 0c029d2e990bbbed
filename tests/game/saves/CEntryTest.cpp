/*
 * Tests the tree of saved values and the block format in which it goes to a file. Values are
 * written and read through the Settings functions by group, container and key, or on a CEntry
 * directly, and the tree is global, so Init runs before each test. The block tests turn a tree
 * into bytes with Save and back with Load. They compare the bytes with blocks built word by word,
 * then feed in damaged and crafted ones, which must either be refused with the tree unchanged or
 * load as something that can be saved again.
 */
#include "game/PersistantData/CEntry.h"

#include <gtest/gtest.h>

#include <array>
#include <climits>
#include <numeric>

#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/misc/ByteOrder.h"
#include "game/misc/CRC32.h"
#include "tests/game/DamagedFiles.h"

using namespace PersistantData;
using Settings::GetSaveDataValue;
using Settings::SetSaveDataValue;

namespace {

using Bytes = std::vector<uint8_t>;

class PersistantDataTree : public testing::Test {
protected:
    void SetUp() override { Init(); }

    template <class T>
    static T Read(const char* key, T missing, eSaveDataGroup group = ESDG_Full) {
        GetSaveDataValue("DataTriggers", key, missing, group);
        return missing;
    }
    template <class T>
    static void Write(const char* key, T value, eSaveDataGroup group = ESDG_Full) {
        SetSaveDataValue("DataTriggers", key, value, group);
    }
};

class PersistantDataBlock : public PersistantDataTree {
protected:
    // The buffer has exactly the size that the entry asks for, and all of it must be used.
    static Bytes Save(CEntry& entry) {
        Bytes bytes(entry.GetRequiredSaveBufferSize());
        EXPECT_EQ(entry.SaveToBuffer(bytes.data(), static_cast<int>(bytes.size())), static_cast<int>(bytes.size()));
        return bytes;
    }
    static bool Load(CEntry& entry, const Bytes& bytes) {
        int length = static_cast<int>(bytes.size());
        return entry.LoadFromBuffer(bytes.data(), &length);
    }
    static Bytes FromWords(std::initializer_list<uint32_t> words) {
        Bytes bytes;
        for (uint32_t word : words) {
            bytes.resize(bytes.size() + 4);
            PutBE32(&bytes[bytes.size() - 4], word);
        }
        return bytes;
    }
    // A block around these entries, with a right checksum.
    static Bytes Block(const Bytes& entries, uint32_t flags = 0) {
        const uint32_t crc = CRC32::Create(entries.data(), entries.size());
        Bytes bytes = FromWords({0x53485356, 0x00040000 | flags, crc, static_cast<uint32_t>(entries.size())});
        bytes.insert(bytes.end(), entries.begin(), entries.end());
        return bytes;
    }
    static Bytes Block(std::initializer_list<uint32_t> words, uint32_t flags = 0) {
        return Block(FromWords(words), flags);
    }
};

TEST_F(PersistantDataTree, KeepsValuesByGroupContainerAndKey) {
    Write("Door", 5);
    // Same name but for the case, in another group, so it must neither overwrite the first nor
    // vanish with it.
    Write("door", true, ESDG_Temp);
    Write("Speed", -1.5f);
    Write("Mask", 0xFFFFFFFFu);
    Write("Far", -3L);
    Write("Exact", 0.1);
    EXPECT_EQ(Read("DOOR", 0), 5);  // letter case does not count
    EXPECT_EQ(Read("Door", false, ESDG_Temp), true);
    EXPECT_EQ(Read("Speed", 0.f), -1.5f);
    EXPECT_EQ(Read("Mask", 0u), 0xFFFFFFFFu);
    EXPECT_EQ(Read("Far", 0L), -3L);
    EXPECT_EQ(Read("Exact", 0.0), 0.1);

    Settings::DeleteSaveDataContainer("DataTriggers", ESDG_Temp);
    EXPECT_EQ(Read("Door", false, ESDG_Temp), false);
    EXPECT_EQ(Read("Door", 0), 5);
    ClearSaveRoot();
    EXPECT_EQ(Read("Door", 0), 0);
}

TEST_F(PersistantDataTree, ReadingMakesNothingAndLeavesTheDefault) {
    EXPECT_EQ(Read("Door", 7), 7);
    SetSaveDataValue("Other", "", 1, ESDG_Full);
    SetSaveDataValue("Other", nullptr, 1, ESDG_Full);
    // A key that is empty or null is ignored before its container is made, so not even "Other"
    // appears.
    EXPECT_EQ(GetSaveRoot(ESDG_Full)->GetChildren().GetSize(), 0u);
}

TEST_F(PersistantDataTree, TextsAndCustomBlocksKeepTheirBuffer) {
    CEntry* container = GetSaveRoot(ESDG_Full)->AddContainer("Cam");
    const char* text = nullptr;
    container->Set("Msg", "abcdef");
    container->Set("Msg", "ab");
    ASSERT_TRUE(container->Get("Msg", text));
    EXPECT_STREQ(text, "ab");
    container->Set("Msg", static_cast<const char*>(nullptr));
    ASSERT_TRUE(container->Get("Msg", text));
    EXPECT_EQ(text, nullptr);

    Settings::SetSaveDataValueCustom("Cam", "Dat", "12345678", 8, ESDG_Full);
    Settings::SetSaveDataValueCustom("Cam", "Dat", "abc", 3, ESDG_Full);
    char data[6] = {};
    int size = 5;  // no more than the caller has room for
    ASSERT_TRUE(Settings::GetSaveDataValueCustom("Cam", "Dat", data, size, ESDG_Full));
    EXPECT_EQ(size, 5);
    // The three new bytes overwrite the start of the eight and the rest stays, so the buffer holds
    // "abc45678", and the reader's limit of 5 cuts it to "abc45".
    EXPECT_STREQ(data, "abc45");
}

TEST_F(PersistantDataTree, AnotherTypeIsStoredAndReadAsFarAsTheSizesAllow) {
    CEntry* container = GetSaveRoot(ESDG_Full)->AddContainer("Types");
    container->Set("Float", 1.f);
    // The entry stays a float and takes over the bits of the int: 0x40000000 is 2.0f.
    container->Set("Float", 0x40000000);
    EXPECT_EQ(container->Find("Float", true)->GetType(), DataType_float);
    float value = 0;
    container->Get("Float", value);
    EXPECT_EQ(value, 2.f);

    double wide = 1;
    container->Get("Float", wide);
    int number = 0;
    container->Set("Wide", 1.0);
    container->Get("Wide", number);  // must not write behind the variable
    container->Set("Wide", 5);
    container->Get("Wide", wide);
    // The int fills the first four bytes of the stored double and the others are cleared. If they
    // were kept, the upper half of 1.0, 0x3FF00000, would still be there on a little-endian
    // machine.
    EXPECT_EQ(std::bit_cast<uint64_t>(wide), std::endian::native == std::endian::little ? 5u : 5ull << 32);

    const char* text = "";
    container->Get("Wide", text);
    EXPECT_EQ(text, nullptr);
    container->Set("Text", "x");
    // Four bytes of 0xFF go where "x" needed two, so the buffer has to grow and still end in a
    // zero; the length of 4 shows both.
    container->Set("Text", -1);
    container->Get("Text", text);
    EXPECT_EQ(std::string(text).size(), 4u);
}

// They share a value; developers hear of it.
TEST_F(PersistantDataTree, NamesWithOneHashAreReported) {
    const auto write = [](const char* key) {
        testing::internal::CaptureStderr();
        Write(key, 1);
        return testing::internal::GetCapturedStderr();
    };
    EXPECT_EQ(write("Door["), "");
    EXPECT_EQ(write("DOOR["), "");
    // '[' is 0x5B and '{' is 0x7B. They differ in just the bit that tells upper from lower case,
    // so ignoring case makes the two names one. DOOR[ is the same name in another case and isn't
    // reported.
    EXPECT_NE(write("Door{").find("have the same hash"), std::string::npos);
}

TEST_F(PersistantDataTree, RevertReturnsToTheLastCommit) {
    for (int i = 0; i < 30; ++i) Write(("Old" + std::to_string(i)).c_str(), i);
    Write("Text", 1, ESDG_Temp);
    CEntry::CommitAll();
    for (int i = 0; i < 30; ++i) {
        Write(("Old" + std::to_string(i)).c_str(), -1);
        Write(("New" + std::to_string(i)).c_str(), i);
    }
    SetSaveDataValue("NewContainer", "Key", 1, ESDG_Auto);
    Write("Text", 2, ESDG_Temp);

    CEntry::RevertAll();
    EXPECT_EQ(GetSaveRoot(ESDG_Full)->Find("DataTriggers", true)->GetChildren().GetSize(), 30u);
    for (int i = 0; i < 30; ++i) EXPECT_EQ(Read(("Old" + std::to_string(i)).c_str(), -2), i);
    EXPECT_EQ(Read("New3", -2), -2);
    EXPECT_EQ(Read("Text", 0, ESDG_Temp), 1);
    ASSERT_TRUE(GetSaveRoot(ESDG_Auto)->Find("NewContainer", true));
    // Revert takes away the new values but leaves their container, which is now empty.
    EXPECT_EQ(GetSaveRoot(ESDG_Auto)->Find("NewContainer", true)->GetChildren().GetSize(), 0u);
}

TEST_F(PersistantDataTree, CopyMergesEverythingBelow) {
    const std::unique_ptr<CEntry> stash = CreateStash("Stash");
    stash->AddContainer("A")->Set("Block", "xyz", 3);
    stash->Set("Number", 4);
    CEntry* target = GetSaveRoot(ESDG_Full);
    target->Set("Other", 1);
    // Without the flag, what is there stays: "Other" is joined by "A" and "Number". With it, the
    // target ends up with the stash's content alone.
    target->Copy(*stash, false);
    EXPECT_EQ(target->GetChildren().GetSize(), 3u);
    target->Copy(*stash, true);
    // The first line is left out because it shows the root's own name, which differs.
    EXPECT_EQ(target->DumpToBuffer().substr(target->DumpToBuffer().find('\n')),
              stash->DumpToBuffer().substr(stash->DumpToBuffer().find('\n')));
}

TEST_F(PersistantDataTree, DumpShowsEachEntryIndented) {
    const std::unique_ptr<CEntry> stash = CreateStash("Opt");
    stash->AddContainer(7u)->Set(8u, "text");
    stash->Set(9u, 0.5f);
    EXPECT_EQ(stash->DumpToBuffer(), "[88587]\n\t[7]\n\t\t[8] STRING text\n\t[9] FLOAT  0.500000\n");
}

TEST_F(PersistantDataBlock, MatchesSavedFilesByteForByte) {
    CEntry* full = GetSaveRoot(ESDG_Full);
    // An empty group is 8 bytes of entries: its name and a head of 0.
    EXPECT_EQ(Save(*full), FromWords({0x53485356, 0x00040000, 0xaf1a79c1, 8, 0x1bd0d0e2, 0}));
    Write("Door", 5);
    // 0x1c is 28 bytes, or seven words. Both containers have the head 0x10, one child; the value
    // has 0x00040002, four bytes of type 2, and then the 5.
    const Bytes door = FromWords(
        {0x53485356, 0x00040000, 0x552edca9, 0x1c, 0x1bd0d0e2, 0x10, 0x3f65249b, 0x10, 0x00244e76, 0x00040002, 5});
    EXPECT_EQ(Save(*full), door);

    ClearSaveRoot();
    Write("Kept", 1);
    ASSERT_TRUE(Load(*GetSaveRoot(ESDG_Full), door));
    EXPECT_EQ(Read("Door", 0), 5);
    // Loading merges: what the block doesn't mention stays.
    EXPECT_EQ(Read("Kept", 0), 1);
    Write("Door", 6);
    CEntry::RevertAll();  // what was loaded is committed
    EXPECT_EQ(Read("Door", 0), 5);
}

TEST_F(PersistantDataBlock, StoresEveryTypeInItsOwnWay) {
    const std::unique_ptr<CEntry> stash = CreateStash("Root");
    stash->Set(1u, true);
    stash->Set(2u, -2L);
    stash->Set(3u, 1.0);
    stash->Set(4u, "abcd");
    stash->Set(5u, "\1\2\3\4\5\6", 6);
    stash->Set(6u, static_cast<const char*>(nullptr));
    // Each entry is a name, a head with the size above bit 16 and the type below, and the value. A
    // bool is padded behind its byte and a long is cut to four bytes. "abcd" needs 8 with its
    // zero, the six custom bytes are filled up to 8, and a null text has size 0.
    EXPECT_EQ(Save(*stash), Block({0x002E2C26, 6 << 4, 1,           4 << 16 | 1, 0x01000000, 2,          4 << 16 | 4,
                                   0xFFFFFFFE, 3,      8 << 16 | 6, 0x3FF00000,  0,          4,          8 << 16 | 7,
                                   0x61626364, 0,      5,           8 << 16 | 8, 0x01020304, 0x05060000, 6,
                                   7}));
}

TEST_F(PersistantDataBlock, RandomTreesComeBack) {
    std::mt19937 random(1);
    for (int round = 0; round < 50; ++round) {
        const std::unique_ptr<CEntry> stash = CreateStash("Root");
        std::vector<CEntry*> containers{stash.get()};
        for (int i = 0; i < 200; ++i) {
            CEntry* container = containers[random() % containers.size()];
            const uint32_t name = random();
            switch (random() % 6) {
                case 0:
                    if (containers.size() < 10) containers.push_back(container->AddContainer(name));
                    break;
                case 1:
                    container->Set(name, static_cast<int>(random()));
                    break;
                case 2:
                    container->Set(name, random() % 2 == 0);
                    break;
                case 3:
                    container->Set(name, static_cast<double>(random()));
                    break;
                case 4:
                    container->Set(name, std::string(random() % 9, 'x').c_str());
                    break;
                case 5:
                    // Only sizes of 4, 8 and 12, as others are padded in the block and would come
                    // back longer than they were.
                    container->Set(name, "0123456789ab", static_cast<int>(4 * (random() % 3 + 1)));
                    break;
            }
        }
        const Bytes block = Save(*stash);
        const std::unique_ptr<CEntry> loaded = CreateStash("Root");
        ASSERT_TRUE(Load(*loaded, block));
        EXPECT_EQ(loaded->DumpToBuffer(), stash->DumpToBuffer());
        EXPECT_EQ(Save(*loaded), block);
    }
}

TEST_F(PersistantDataBlock, DamagedBlocksChangeNothing) {
    Write("Door", 5);
    Write("Text", 0.5f);
    const Bytes good = Save(*GetSaveRoot(ESDG_Full));
    // Makes the tree differ from the block, so that even a partial load would change the dump.
    Write("Door", 6);
    const std::string before = GetRoot()->DumpToBuffer();
    for (size_t i = 0; i < good.size(); ++i) {
        const Bytes cut(good.begin(), good.begin() + static_cast<ptrdiff_t>(i));
        ASSERT_FALSE(Load(*GetSaveRoot(ESDG_Full), cut)) << i;
        // The checksum doesn't cover the flags, so a flipped bit there isn't sure to be noticed at
        // this point. The cuts at these lengths have been tried above.
        if (i == 6 || i == 7) continue;  // flags: checked with the entries below
        for (int bit = 0; bit < 8; ++bit) {
            Bytes flipped = good;
            flipped[i] ^= static_cast<uint8_t>(1 << bit);
            ASSERT_FALSE(Load(*GetSaveRoot(ESDG_Full), flipped)) << i;
        }
    }
    EXPECT_EQ(GetRoot()->DumpToBuffer(), before);
}

TEST_F(PersistantDataBlock, CraftedEntriesAreRefused) {
    constexpr uint32_t kRoot = 0x002E2C26;
    // The checksums are right, so the contents alone must lead to the refusal. In a head the low 4
    // bits are the type, the next 12 the number of children and the upper 16 the size: 1 << 4
    // promises one child, 4 << 16 | 2 a number of four bytes, and 0xFFFC0008 a custom block of
    // 65532 bytes where one word is left.
    const std::pair<const char*, Bytes> cases[] = {
        {"another entry's block", Block({1, 0})},
        {"a value as the root", Block({kRoot, 4 << 16 | 2, 5})},
        {"more children than entries", Block({kRoot, 2 << 4, 1, 0})},
        {"an entry too many", Block({kRoot, 0, 1, 0})},
        {"a value behind the end", Block({kRoot, 1 << 4, 1, 0xFFFC0008, 0})},
        {"an unknown type", Block({kRoot, 1 << 4, 1, 4 << 16 | 9, 0})},
        {"a container with a value", Block({kRoot, 1 << 4, 1, 4 << 16, 0})},
        {"a number without a value", Block({kRoot, 1 << 4, 1, 2})},
        {"a short double", Block({kRoot, 1 << 4, 1, 4 << 16 | 6, 0})},
        {"a text without an end", Block({kRoot, 1 << 4, 1, 4 << 16 | 7, 0x61616161})},
        {"an empty custom block", Block({kRoot, 1 << 4, 1, 8})},
        {"a name twice", Block({kRoot, 2 << 4, 1, 4 << 16 | 2, 5, 1, 0})},
        {"its container's name", Block({kRoot, 1 << 4, kRoot, 4 << 16 | 2, 5})},
        {"a name behind the end", Block({kRoot, 0, 5, 0x61616161}, 1)},
    };
    for (const auto& [what, block] : cases) {
        EXPECT_FALSE(Load(*GetRoot(), block)) << what;
        EXPECT_EQ(GetRoot()->GetChildren().GetSize(), 0u) << what;
    }
    Bytes deep;
    // A chain of 5000 containers, each the only child of the one before. Names and counts are
    // right, so its depth is what it is refused for.
    for (uint32_t i = 0; i < 5000; ++i) {
        const Bytes entry = FromWords({i ? i : kRoot, i < 4999 ? 1u << 4 : 0u});
        deep.insert(deep.end(), entry.begin(), entry.end());
    }
    EXPECT_FALSE(Load(*GetRoot(), Block(deep)));
}

// Behind a right checksum. What is taken all the same is as good as what the game writes itself.
TEST_F(PersistantDataBlock, NoDamageGetsIntoTheTree) {
    const std::unique_ptr<CEntry> stash = CreateStash("Root");
    CEntry* inner = stash->AddContainer(1u)->AddContainer(2u);
    inner->Set(3u, true);
    inner->Set(4u, 0.5);
    inner->Set(5u, "text");
    inner->Set(6u, "123456", 6);
    stash->Set(7u, 8);
    // Cuts off the 16 bytes of the header, which Block adds anew with a checksum for the damaged
    // entries.
    const Bytes sound = Save(*stash), entries(sound.begin() + 16, sound.end());
    for (uint32_t seed = 0; seed < GetFuzzRounds(3000); ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        Bytes damaged = entries;
        Damage(damaged, 0, random, PutBE32);
        const std::unique_ptr<CEntry> loaded = CreateStash("Root"), again = CreateStash("Root");
        // Something to lose: a refused block must leave this value alone.
        loaded->Set(9u, 10);
        const std::string before = loaded->DumpToBuffer();
        // One round in eight claims that the block has names, which sends the same bytes down the
        // other way of reading.
        if (Load(*loaded, Block(damaged, seed % 8 == 0))) {
            ASSERT_TRUE(Load(*again, Save(*loaded)));
            ASSERT_EQ(Save(*again), Save(*loaded));
        } else {
            ASSERT_EQ(loaded->DumpToBuffer(), before);
        }
    }
}

TEST_F(PersistantDataBlock, NamesInTheBlockAreSkipped) {
    // With flag 1 each entry ends in the length and the letters of its name: 4 and "Root" behind
    // the root's head, and a length of 0 behind the value 5.
    ASSERT_TRUE(Load(*GetRoot(), Block({0x002E2C26, 1 << 4, 4, 0x526F6F74, 1, 4 << 16 | 2, 5, 0}, 1)));
    int value = 0;
    GetRoot()->Get(1u, value);
    EXPECT_EQ(value, 5);
}

TEST_F(PersistantDataBlock, WhatTheFormatCannotHoldIsNotWritten) {
    Bytes buffer(1 << 20);
    const auto save = [&] { return GetRoot()->SaveToBuffer(buffer.data(), static_cast<int>(buffer.size())); };
    for (uint32_t i = 1; i <= 4095; ++i) GetRoot()->Set(i, 1);
    // 4095 is the most that 12 bits can count. The header takes 16 bytes and the root 8, which
    // makes 24, and each number takes 12. One byte less room, or one child more, and nothing is
    // written.
    EXPECT_EQ(save(), 24 + 4095 * 12);
    EXPECT_EQ(GetRoot()->SaveToBuffer(buffer.data(), 24 + 4095 * 12 - 1), 0);
    GetRoot()->Set(4096u, 1);
    EXPECT_EQ(save(), 0);
    GetRoot()->KillChildren();
    const Bytes large(65533);
    GetRoot()->Set(1u, large.data(), 65532);
    // The size field has 16 bits and sizes are rounded up to a multiple of 4. 65532 is the largest
    // that fits; 65533 would become 65536.
    EXPECT_EQ(save(), 24 + 8 + 65532);
    GetRoot()->Set(1u, large.data(), 65533);
    EXPECT_EQ(save(), 0);
    // No buffer can be that large, so a caller who asks for the size first is refused as well.
    EXPECT_EQ(GetRoot()->GetRequiredSaveBufferSize(), INT_MAX);
}

// An odd size grows to a multiple of 4 in the file; the reader's array must not.
TEST_F(PersistantDataBlock, CustomBlocksFitTheirReadersAfterALoad) {
    std::array<uint8_t, 474> written, read{};
    std::iota(written.begin(), written.end(), uint8_t{1});
    Settings::SetSaveDataValueCustom("CC_Container", "PuzzleData", written.data(), 474, ESDG_Full);
    const Bytes block = Save(*GetSaveRoot(ESDG_Full));
    ClearSaveRoot();
    ASSERT_TRUE(Load(*GetSaveRoot(ESDG_Full), block));
    int size = 474;
    ASSERT_TRUE(Settings::GetSaveDataValueCustom("CC_Container", "PuzzleData", read.data(), size, ESDG_Full));
    // The file holds 476 bytes, but the reader offers room for 474 and must get no more, or the
    // last two would land behind its array.
    EXPECT_EQ(size, 474);
    EXPECT_EQ(read, written);
}

}  // namespace
