/*
 * Checks how attribute packets are read: PacketWriter builds the bytes, CAttributePacket::Create
 * parses them, and CAttributeCommandIterator steps through the commands of one class. Create gives
 * back an optional, which is empty when the bytes are refused. The helpers Read, CommandIds and
 * ReadAll take a packet through these steps, with class ids that are registered before the tests
 * run. One test compares with bytes laid out by hand, and the last one cuts and overwrites a good
 * packet and asks that reading survives it.
 */
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

#include <gtest/gtest.h>

#include <cstring>
#include <memory>
#include <random>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "platform/rw/math/RwMatrix.h"
#include "tools/assets/PacketWriter.h"

using namespace RWS;
using assets::PacketWriter;

namespace {

const ClassId kDoor = CAttributeHandler::RegisterClassName("CDoor");
const ClassId kBase = CAttributeHandler::RegisterClassName("CBaseBehaviour");
const RWSGUID kId{{1, 2, 3, 0xFFFFFFFF}};

std::optional<CAttributePacket> Read(const PacketWriter& writer) {
    return CAttributePacket::Create(writer.Write().Take(), "Test");
}

// Keeps the order of the walk and repeated ids, so that a test can check both and not just which
// ids are there.
std::vector<uint32_t> CommandIds(const CAttributePacket& packet, ClassId classId) {
    std::vector<uint32_t> ids;
    for (CAttributeCommandIterator command(packet, classId); !command.IsFinished(); ++command) {
        ids.push_back(command->GetCommandId());
    }
    return ids;
}

// Asks every command for everything that it could be.
size_t ReadAll(const CAttributePacket& packet) {
    // The sum gives the reads a use, and nobody checks its value. The iterator goes by class id,
    // so a class with two sections would be walked once for each of them.
    size_t sum = 0;
    for (const CAttributePacket::Section& section : packet.GetSections()) {
        for (CAttributeCommandIterator command(packet, section.classId); !command.IsFinished(); ++command) {
            // strlen runs up to a terminator, so a damaged text that came back without one would
            // send this read out of the packet.
            sum += command->GetAs_RwUInt32() + std::strlen(command->GetAs_char_ptr());
            if (const RwMatrix* matrix = command->GetAs_RwMatrix()) sum += matrix->pos.z != 0;
            if (const RWSGUID* id = command->GetAs_RWSGUID()) sum += id->GetHash();
        }
    }
    return sum;
}

}  // namespace

TEST(AttributePacket, EveryTypeReadsBack) {
    PacketWriter writer("CDoor", kId);
    writer.U32(0, 0xFFFFFFFF).I32(1, -5).Flag(2, true).Real(3, -1.5f).Text(4, "Open").Text(5, "");
    writer.Colour(6, {1, 2, 3, 4}).Vector(7, {1, 2, 3}).GUID(8, kId).Flag(9, false);
    const auto packet = Read(writer);
    ASSERT_TRUE(packet);
    EXPECT_EQ(packet->GetInstanceId(), kId);
    EXPECT_EQ(packet->GetClassName(), kDoor);

    // The iterator stands on the first command from the start. The first check therefore reads
    // without a step, and ++ comes before a read only where the next command is wanted.
    CAttributeCommandIterator command(*packet, kDoor);
    EXPECT_EQ(command->GetAs_RwUInt32(), 0xFFFFFFFFu);
    EXPECT_EQ((++command)->GetAs_int(), -5);
    EXPECT_TRUE((++command)->GetAs_bool());
    EXPECT_EQ((++command)->GetAs_float(), -1.5f);
    EXPECT_STREQ((++command)->GetAs_char_ptr(), "Open");
    EXPECT_STREQ(command->GetAs_String(), "Open");
    // GetAs_NewString hands over an array that the caller owns, hence the unique_ptr with char[],
    // which frees it with delete[].
    EXPECT_STREQ(std::unique_ptr<char[]>(command->GetAs_NewString()).get(), "Open");
    EXPECT_STREQ((++command)->GetAs_char_ptr(), "");
    // An empty text is where the two getters differ: GetAs_char_ptr gives "" and GetAs_String
    // gives null.
    EXPECT_EQ(command->GetAs_String(), nullptr);
    EXPECT_EQ(*(++command)->GetAs_RwRGBA(), (RwRGBA{1, 2, 3, 4}));
    EXPECT_EQ((++command)->GetAs_RwV3d()->z, 3.0f);
    EXPECT_EQ(*(++command)->GetAs_RWSGUID(), kId);
    EXPECT_EQ(command->GetAs_RwMatrix(), nullptr) << "shorter than a matrix";
    EXPECT_FALSE((++command)->GetAs_bool());
    // Ten commands were written, 0 to 9, so the tenth step leaves the last one behind and ends the
    // walk.
    EXPECT_TRUE((++command).IsFinished());
}

TEST(AttributePacket, ReadsBytesWrittenByHand) {
    // The two kinds of size count differently. A section's size leaves itself out: 8 bytes of
    // padded name and two commands of 12 make 32. A command's size includes itself: 4 for the
    // size, 4 for the id and 4 of data make 12. Names and texts are filled up with zeros to a
    // multiple of 4, so "Up" with its terminator takes 4 bytes.
    const uint8_t bytes[] = {
        1,   0,   0,   0,   2,   0, 0, 0, 3,   0,   0,    0,    0xFF, 0xFF, 0xFF, 0xFF,  // instance id
        'C', 'D', 'o', 'o', 'r', 0, 0, 0,                                                //
        32,  0,   0,   0,                                                                // one section of 32 bytes
        'C', 'D', 'o', 'o', 'r', 0, 0, 0,                                                //
        12,  0,   0,   0,   7,   0, 0, 0, 0,   0,   0xC0, 0x3F,                          // 7: 1.5
        12,  0,   0,   0,   8,   0, 0, 0, 'U', 'p', 0,    0,                             // 8: "Up"
    };
    const auto packet = CAttributePacket::Create({std::begin(bytes), std::end(bytes)}, "Test");
    ASSERT_TRUE(packet);
    EXPECT_EQ(packet->GetInstanceId(), kId);
    CAttributeCommandIterator command(*packet, kDoor);
    EXPECT_EQ(command->GetCommandId(), 7u);
    EXPECT_EQ(command->GetAs_RwReal(), 1.5f);
    EXPECT_STREQ((++command)->GetAs_char_ptr(), "Up");
    // Ties the writer to the same layout, so that the tests that use it on one side and the reader
    // on the other cannot agree on a wrong one.
    EXPECT_EQ(PacketWriter("CDoor", kId).Real(7, 1.5f).Text(8, "Up").Write().Data(),
              (std::vector<uint8_t>{std::begin(bytes), std::end(bytes)}));
}

TEST(AttributePacket, WalksTheSectionsOfOneClass) {
    PacketWriter writer("CDoor", kId), spawner("CSpawner", RWSGUID());
    writer.Section("CEmpty").Section("CDoor").U32(1, 0).U32(2, 0);
    writer.Section("CBaseBehaviour").Text(1, "door").Section("CDoor").U32(1, 0);
    spawner.Section("CSpawner").U32(9, 0).Section("CDoor").U32(3, 0);
    auto packet = Read(writer);
    // Both CDoor sections are walked as one, in packet order, although CBaseBehaviour stands
    // between them: 1 and 2 from the first, 1 from the second.
    EXPECT_EQ(CommandIds(*packet, kDoor), (std::vector<uint32_t>{1, 2, 1}));
    EXPECT_EQ(CommandIds(*packet, kBase), (std::vector<uint32_t>{1}));
    EXPECT_TRUE(CommandIds(*packet, CAttributeHandler::RegisterClassName("CEmpty")).empty());
    // A packet made by the default constructor has nothing to walk, and asking it is allowed.
    EXPECT_TRUE(CommandIds(CAttributePacket(), kDoor).empty());

    // Merged, the instance's commands come last, and live on without the packets that they came from.
    packet->Append(*Read(spawner));
    // Append takes over the commands but not the identity: the id is still the one of the packet
    // that was appended to.
    EXPECT_EQ(packet->GetInstanceId(), kId);
    EXPECT_EQ(CommandIds(*packet, kDoor), (std::vector<uint32_t>{1, 2, 1, 3}));
    EXPECT_EQ(CommandIds(*packet, CAttributeHandler::RegisterClassName("CSpawner")), (std::vector<uint32_t>{9}));
}

TEST(AttributePacket, SurvivesAnyDamage) {
    PacketWriter writer("CDoor", kId);
    // Place and Attach go into a section of their own, so with CDoor and CLast the packet has
    // three.
    writer.Place({}).Attach(kId).Section("CDoor").Text(0, "A text of some length").U32(1, 5).Section("CLast").U32(0, 0);
    const std::vector<uint8_t> good = writer.Write().Take();
    int refused = 0;
    for (size_t size = 0; size < good.size(); ++size) {
        // The name is null here, while Read passes one, so Create has to cope with both.
        if (const auto packet = CAttributePacket::Create({good.begin(), good.begin() + size}, nullptr)) {
            ReadAll(*packet);
        } else {
            ++refused;
        }
    }
    // The loop stops short of the full size. A cut right before one of the three sections leaves
    // whole sections behind it, or none, and is accepted; the other lengths end inside something
    // and must be refused.
    EXPECT_EQ(refused, static_cast<int>(good.size()) - 3) << "only before each section a shorter packet is a good one";

    // The fixed seed repeats the same damage in each run, so a failure can be reproduced.
    std::mt19937 random(1);
    for (int i = 0; i < 3000; ++i) {
        std::vector<uint8_t> bytes = good;
        // n starts at 0 to 2 and the loop includes 0, so one to three bytes are overwritten. The
        // same place may be hit twice.
        for (int n = random() % 3; n >= 0; --n) bytes[random() % bytes.size()] = static_cast<uint8_t>(random());
        // Refusing the packet and accepting it are both fine here; what counts is that an accepted
        // one can be read to its end.
        if (const auto packet = CAttributePacket::Create(bytes, "Test")) ReadAll(*packet);
    }
}
