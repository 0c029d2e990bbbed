// The engine's files: each format against bytes written by hand, and whatever damage may do to them.
#include <gtest/gtest.h>

#include <cstring>
#include <functional>
#include <optional>
#include <random>
#include <string>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/core/RtDict.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwImage.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/math/RpSpline.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpWorld.h"
#include "tests/platform/ChunkBytes.h"

namespace {

// Puts the values one after the other just as they lie in memory. The type of each argument
// therefore decides how many bytes it takes, and the result matches the files on a little-endian
// machine.
template <class... Values>
std::string Bytes(Values... values) {
    std::string bytes;
    (bytes.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
    return bytes;
}

// Whole numbers of 4 bytes each, used for counts, indices and flags alike.
std::string Words(std::initializer_list<RwInt32> words) {
    return {reinterpret_cast<const char*>(words.begin()), words.size() * 4};
}

std::string Reals(std::initializer_list<RwReal> reals) {
    return {reinterpret_cast<const char*>(reals.begin()), reals.size() * 4};
}

// With its zero, filled up to a multiple of 4.
std::string Text(std::string text) {
    // Rounds down and adds 4, so there is room for at least one zero: "Sky" takes 4 bytes, and
    // "Wall" takes 8 because its 4 letters leave none for the zero. An empty text is 4 zeros.
    text.resize(text.size() / 4 * 4 + 4);
    return text;
}

// The header is 12 bytes: type, size and version. The size counts the content alone, and build
// goes into the bits from 20 up, above the version.
std::string Chunk(RwUInt32 type, const std::string& content, RwUInt32 build = 0) {
    return Bytes(type, static_cast<RwUInt32>(content.size()), 0x37002u | build << 20) + content;
}

// The chunk for plugin data has to follow an object even when there is none.
const std::string kNoPlugins = Chunk(0xF00, "");

// Reads a chunk and writes what it was; nothing when it can't be read.
using Again = std::optional<std::string> (*)(RwStream* stream);

// The functions are template arguments and not parameters, so each format becomes a plain function
// that fits into the table as an Again. The object is destroyed before the bytes are compared.
template <class Object, Object* (*kRead)(RwStream*), bool (*kWrite)(const Object*, RwStream*),
          void (*kDestroy)(Object*)>
std::optional<std::string> Copy(RwStream* stream) {
    Object* object = kRead(stream);
    if (!object) {
        return std::nullopt;
    }
    const std::string bytes = Written([&](RwStream* out) { return kWrite(object, out); });
    kDestroy(object);
    return bytes;
}

// The bytes lie in a block of just their size, so that the address sanitizer sees a read too far.
std::optional<std::string> ReadAndWrite(Again again, const std::string& bytes) {
    std::vector<RwUInt8> block(bytes.begin(), bytes.end());
    block.shrink_to_fit();
    // The stream reads straight from the block, which therefore has to live until it is closed.
    const RwMemory memory{block.data(), static_cast<RwUInt32>(block.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    RwChunkHeaderInfo header;
    // The header is taken off here because the read functions start at the content. A header that
    // can't be read counts as a failed read.
    const std::optional<std::string> result =
        RwStreamReadChunkHeaderInfo(stream, &header) ? again(stream) : std::nullopt;
    RwStreamClose(stream);
    return result;
}

// Two pixels by one at 32 bits, so 8 bytes follow.
std::string Image() { return Chunk(0x18, Words({2, 1, 32}) + "\x01\x02\x03\x04\x05\x06\x07\x08"); }

std::string Textures() {
    // The lengths are given because these strings hold zeros, at which a plain literal would end.
    // Wall has to stay first, as a later test expects to find it at index 0.
    const std::string colours = Text("Wall") + std::string("\2\1\3\2\2\0\1\0\0\0\0\0", 12) + "rgbaRGBA" + "half";
    const std::string greys = Text("Ramp") + std::string("\1\3\3\1\3\0\1\0\1\0\0\0", 12) + std::string("\1\2\3\0", 4);
    const std::string blocks = Text("Sky") + std::string("\6\1\1\1\4\0\4\0\2\0\0\0", 12) + "abcdefgh";
    return Chunk(0xF01, Words({3}) + colours + kNoPlugins + greys + kNoPlugins + blocks + kNoPlugins);
}

// One triangle with normals, prelights and texture coordinates.
std::string Mesh() {
    // Each array has its count in front, also when it is the same 3 each time. The texture
    // coordinates have two: 1 set of 3. The triangle's second index is 2, which the clump test
    // looks for.
    return Words({3}) + Reals({0, 0, 0, 1, 0, 0, 0, 0, 1}) + Words({3}) + Reals({0, 1, 0, 0, 1, 0, 0, 1, 0}) +
           Words({3}) + "rgbargbargba" + Words({1, 3}) + Reals({0, 0, 1, 0, 0, 1}) + Words({1}) +
           std::string("\0\0\2\0\1\0\0\0", 8);
}

std::string Materials() {
    return Words({1}) + Chunk(0xF04, "\x10\x20\x30\x40" + Text("") + Reals({1, 0.5f}) + kNoPlugins);
}

std::string UserData() {
    // Each array is a name, a type, a count and then its values: one whole number, two reals and
    // one text. The three types are 1, 2 and 3 in that order.
    return Words({3}) + Text("atomicType") + Words({1, 1, 3}) + Text("scale") + Words({2, 2}) + Reals({0.5f, 2}) +
           Text("notes") + Words({3, 1}) + Text("trail_placeholder");
}

// Two bones, the second of which has the other frame.
std::string Skeleton() { return Chunk(0xF12, Words({0x1000, 2, 30, 40, 2, 0, 1})); }

std::string Skin() {
    const std::string bone = Reals({1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0}), weights = Reals({0.5f, 0.5f, 0, 0});
    // Two matrices of twelve reals, then the bone indices and the weights of three vertices, each
    // list with its count. In memory 0x0100 is the bytes 0, 1, 0, 0, so the vertices hang half on
    // bone 0 and half on bone 1.
    return Chunk(0xF10, Words({2}) + bone + bone + Words({3, 0x0100, 0x0100, 0x0100, 3}) + weights + weights + weights);
}

// Two nodes with two keys each, a second apart.
std::string Animation() {
    const std::string turn = Reals({0, 0, 0, 1});
    const std::string first =
        Words({-1}) + Reals({0}) + turn + Reals({0, 0, 0}) + Words({-1}) + Reals({0}) + turn + Reals({0, 1, 0});
    // The second keys come in the other order than the first: key 2 follows key 1, and key 3
    // follows key 0. The links and not the positions tell which node a key belongs to, and writing
    // must keep them.
    const std::string last =
        Words({1}) + Reals({1}) + turn + Reals({0, 3, 0}) + Words({0}) + Reals({1}) + turn + Reals({4, 0, 0});
    return Chunk(0x1B, Words({1, 4, 2, 0}) + Reals({1}) + first + last);
}

std::string Clump() {
    const std::string identity = Reals({1, 0, 0, 0, 1, 0, 0, 0, 1});
    // A parent is an index into the same list, with -1 for the root.
    const auto frame = [&](RwReal height, RwInt32 parent, const std::string& plugins) {
        return identity + Reals({0, height, 0}) + Words({parent}) + Chunk(0xF00, plugins);
    };
    // The root at height 6 carries the skeleton, the first child at height 1 has the bone id 40,
    // and the second child holds the user data. No frame has the id 30.
    const std::string frames = Words({3}) + frame(6, -1, Skeleton()) + frame(1, 0, Chunk(0xF11, Words({40}))) +
                               frame(0, 0, Chunk(0xF13, UserData()));
    const std::string geometry =
        Chunk(0xF03, Words({0x3C}) + Reals({0.5f, 0, 0.5f, 1}) + Materials() + Mesh() + Chunk(0xF00, Skin()));
    // After the count of 2, each atomic is a frame, a geometry and flags. The first uses frame 1
    // and geometry 0; the second sits on the root with -1, which stands for no geometry.
    const std::string atomics = Words({2, 1, 0, 5}) + kNoPlugins + Words({0, -1, 4}) + kNoPlugins;
    const std::string cameras = Words({1, 1}) + Reals({0.5f, 0.4f, 0.1f, 500, 300}) + Words({1});
    return Chunk(0xF02, frames + Words({1}) + geometry + atomics + cameras + kNoPlugins);
}

std::string World() {
    // The larger corner of a box comes first: (1, 0, 1) and then (0, 0, 0) just hold the triangle.
    // Both sectors share the one list of materials.
    const std::string sector = Reals({1, 0, 1, 0, 0, 0}) + Mesh();
    return Chunk(0xF05, Reals({9, 9, 9, -9, -9, -9}) + Materials() + Words({2}) + sector + sector);
}

// Two points, hence six reals.
std::string Spline() { return Chunk(0xF06, Words({1, 2}) + Reals({1, 2, 3, 4, 5, 6})); }

// The tests below run over this table, so a format added here is also read back, cut short and
// damaged. The name only serves the messages.
const struct {
    const char* name;
    std::string (*bytes)();
    Again again;
} kFormats[] = {
    {"image", Image, Copy<RwImage, RwImageStreamRead, RwImageStreamWrite, RwImageDestroy>},
    {"textures", Textures,
     Copy<RwTexDictionary, RwTexDictionaryStreamRead, RwTexDictionaryStreamWrite, RwTexDictionaryDestroy>},
    {"clump", Clump, Copy<RpClump, RpClumpStreamRead, RpClumpStreamWrite, RpClumpDestroy>},
    {"world", World, Copy<RpWorld, RpWorldStreamRead, RpWorldStreamWrite, RpWorldDestroy>},
    {"animation", Animation,
     Copy<RtAnimAnimation, RtAnimAnimationStreamRead, RtAnimAnimationStreamWrite, RtAnimAnimationDestroy>},
    {"spline", Spline, Copy<RpSpline, RpSplineStreamRead, RpSplineStreamWrite, RpSplineDestroy>},
};

struct RwChunks : testing::Test {
    // The clump's bytes hold user data, a skeleton and a skin. These plugins have to be attached
    // before the first object is created, or that data would have nowhere to go.
    static void SetUpTestSuite() {
        ASSERT_TRUE(RpUserDataPluginAttach() && RpHAnimPluginAttach() && RpSkinPluginAttach());
    }
};

}  // namespace

TEST_F(RwChunks, AreWrittenAsTheyWereRead) {
    for (const auto& format : kFormats) {
        // Comparing with bytes made by hand also finds a mistake that reading and writing share,
        // which a round trip of the engine's own output would miss.
        EXPECT_EQ(ReadAndWrite(format.again, format.bytes()), format.bytes()) << format.name;
    }
}

TEST_F(RwChunks, ThatEndTooEarlyGiveNothing) {
    for (const auto& format : kFormats) {
        const std::string bytes = format.bytes();
        // Starts at 0, so cuts inside the header are tried too. Beyond it the header still
        // promises the full size, and the reader has to notice that the data ends sooner.
        for (size_t length = 0; length < bytes.size(); ++length) {
            EXPECT_FALSE(ReadAndWrite(format.again, bytes.substr(0, length))) << format.name << " cut at " << length;
        }
    }
}

TEST_F(RwChunks, ThatAreDamagedDoNoHarm) {
    RwSetMessageFunction([](const char*) {});  // missing textures
    // A fixed seed gives the same damage on each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (const auto& format : kFormats) {
        for (int i = 0; i < 3000; ++i) {
            std::string bytes = format.bytes();
            for (RwUInt32 changes = random() % 3 + 1; changes > 0; --changes) {
                // Counts, places and types are small numbers: these do more than random bytes.
                constexpr char kTelling[] = {0, 1, 2, 3, 127, -128, -1};
                // The outer header stays whole, as otherwise most tries would end there and never
                // reach the content. Headers of inner chunks may be hit.
                bytes[12 + random() % (bytes.size() - 12)] = kTelling[random() % sizeof kTelling];
            }
            // The result doesn't matter, since a damaged file may still be readable. The test is
            // that it neither crashes nor reads outside the block.
            ReadAndWrite(format.again, bytes);
        }
    }
    // The handler is shared by all tests in the program, so it is put back.
    RwSetMessageFunction(nullptr);
}

TEST_F(RwChunks, HoldAClumpWithAllThatIsInIt) {
    RpClump* clump = ReadContent(Clump(), RpClumpStreamRead);
    ASSERT_TRUE(clump && clump->atomics.size() == 2 && clump->cameras.size() == 1);
    RpAtomic* atomic = clump->atomics[0];
    // 6 of the root and 1 of its child.
    EXPECT_EQ(RwFrameGetLTM(atomic->frame)->pos.y, 7);
    EXPECT_EQ(atomic->boundingSphere.center.x, 0.5f);
    EXPECT_EQ(RpGeometryGetTriangles(atomic->geometry)->vertIndex[1], 2);
    EXPECT_EQ(RpGeometryGetMaterial(atomic->geometry, 0)->color.green, 0x20);
    EXPECT_EQ(clump->atomics[1]->geometry, nullptr);
    // The flags belong to the atomic, so they are kept even without a geometry.
    EXPECT_EQ(RpAtomicGetFlags(clump->atomics[1]), RwUInt32{rpATOMICRENDER});
    // The reciprocal of the 0.5 in the file.
    EXPECT_EQ(clump->cameras[0]->recipViewWindow.x, 2);

    // The frame with the user data is the one after the atomic's under the root.
    const RwFrame* noted = RwFrameGetNextSibling(atomic->frame);
    ASSERT_EQ(RwFrameGetUserDataArrayCount(noted), 3);
    const RpUserDataArray* types = RwFrameGetUserDataArray(noted, 0);
    EXPECT_STREQ(RpUserDataArrayGetName(types), "atomicType");
    EXPECT_EQ(RpUserDataArrayGetInt(types, 0), 3);
    // The array has one value; an index past it gives 0.
    EXPECT_EQ(RpUserDataArrayGetInt(types, 1), 0);
    EXPECT_EQ(RpUserDataArrayGetReal(RwFrameGetUserDataArray(noted, 1), 1), 2);
    EXPECT_STREQ(RpUserDataArrayGetString(RwFrameGetUserDataArray(noted, 2), 0), "trail_placeholder");

    RpHAnimHierarchy* hierarchy = RpHAnimFrameGetHierarchy(clump->frame);
    ASSERT_TRUE(hierarchy);
    RpHAnimHierarchyAttach(hierarchy);
    // The skeleton names a bone 30, but no frame has that id, so the node stays unbound while 40
    // finds the atomic's frame.
    EXPECT_EQ(hierarchy->nodeInfo[0].frame, nullptr);
    EXPECT_EQ(hierarchy->nodeInfo[RpHAnimIDGetIndex(hierarchy, 40)].frame, atomic->frame);
    EXPECT_EQ(RpSkinGetNumBones(RpSkinGeometryGetSkin(atomic->geometry)), 2);
    RpClumpDestroy(clump);
}

TEST_F(RwChunks, NameTexturesThatAreFoundInTheNewestDictionary) {
    // Static, because the handler is a plain function and can't capture.
    static std::string message;
    RwSetMessageFunction([](const char* text) { message = text; });
    // Both hold the same names, so only the pointer tells which of them was searched. It has to be
    // the one created last.
    RwTexDictionary *older = ReadContent(Textures(), RwTexDictionaryStreamRead),
                    *newer = ReadContent(Textures(), RwTexDictionaryStreamRead);
    // The found one must come first: it leaves the message empty, and nothing clears the text
    // between the two rounds.
    for (const auto& [name, found] : {std::pair{"wall", true}, {"door", false}}) {
        const std::string material = Chunk(0xF04, "rgba" + Text(name) + Reals({1, 1}) + kNoPlugins);
        const std::string box = Reals({0, 0, 0, 0, 0, 0});
        // The smallest world that can hold a material: one sector with a box and five zeros as the
        // counts of its mesh.
        const std::string bytes = Chunk(0xF05, box + Words({1}) + material + Words({1}) + box + Words({0, 0, 0, 0, 0}));
        RpWorld* world = ReadContent(bytes, RpWorldStreamRead);
        ASSERT_TRUE(world);
        EXPECT_EQ(RpWorldGetMaterial(world, 0)->texture, found ? newer->textures[0] : nullptr);
        EXPECT_EQ(message, found ? "" : "Missing texture: door");
        RpWorldDestroy(world);
    }
    // The material gave its reference back with the world, so only the dictionary's is left.
    EXPECT_EQ(newer->textures[0]->refCount, 1);
    RwTexDictionaryDestroy(newer);
    RwTexDictionaryDestroy(older);
    RwSetMessageFunction(nullptr);
}

namespace {

// Starts with the one reference that its reader hands over to the dictionary.
struct Entry {
    RwInt32 value = 0, references = 1;
};

// A kind of dictionary made up for the test. The functions in it count references, give an entry
// its name and its size in the file, and read and write it. The size of 4 has to match what the
// writer puts out.
RtDictSchema NumbersSchema() {
    return {"Numbers",
            0xA04,
            0xA05,
            0x35000,
            [](void* entry) { ++static_cast<Entry*>(entry)->references; },
            [](void* entry) {
                if (--static_cast<Entry*>(entry)->references == 0) {
                    delete static_cast<Entry*>(entry);
                }
            },
            [](const void* entry) { return static_cast<const Entry*>(entry)->value == 1 ? "One" : "Other"; },
            [](const void*) { return 4; },
            [](RwStream* stream) -> void* {
                RwInt32 value;
                // Null tells the dictionary that an entry could not be read, so the whole read
                // fails.
                return RwStreamReadInt32(stream, &value, 4) ? new Entry{value} : nullptr;
            },
            [](const void* entry, RwStream* stream) {
                return RwStreamWriteInt32(stream, &static_cast<const Entry*>(entry)->value, 4);
            },
            {},
            0,
            nullptr};
}

}  // namespace

TEST(RtDict, ReadsWhatItsSchemaKnows) {
    // Static, so that the lambda below can use it without a capture and still be passed as a
    // function.
    static RtDictSchema schema = NumbersSchema();
    RtDictSchemaInit(&schema);
    const auto read = [](RwStream* stream) { return RtDictSchemaStreamReadDict(&schema, stream); };
    const std::string bytes =
        Chunk(0xA04, Words({2}) + Chunk(0xA05, Words({7}), 0x55) + Chunk(0xA05, Words({1}), 0x55));
    RtDict* dictionary = ReadContent<RtDict>(bytes, read);
    ASSERT_TRUE(dictionary);
    EXPECT_EQ(static_cast<Entry*>(RtDictGetEntry(dictionary, 0))->value, 7);
    // The entry with value 1 is named "One", so this lookup ignores case as well.
    EXPECT_EQ(RtDictFindNamedEntry(dictionary, "oNE"), RtDictGetEntry(dictionary, 1));
    EXPECT_EQ(RtDictGetEntry(dictionary, 2), nullptr);
    // The entries have a build number in their headers and the dictionary has none; writing has to
    // give back both.
    EXPECT_EQ(Written([&](RwStream* out) { return RtDictStreamWrite(dictionary, out); }), bytes);

    for (size_t length = 12; length < bytes.size(); ++length) {
        EXPECT_EQ(ReadContent<RtDict>(bytes.substr(0, length), read), nullptr) << length;
    }
    RtDictSchemaSetCurrentDict(&schema, dictionary);
    // Room for one dictionary, which is the one still alive, so the next read must fail.
    RtDictSchemaReserve(&schema, 1);
    EXPECT_EQ(ReadContent<RtDict>(bytes, read), nullptr) << "there is no room";
    RtDictDestroy(dictionary);
    // A destroyed dictionary may not stay the current one, and its place is free for the read
    // below.
    EXPECT_EQ(RtDictSchemaGetCurrentDict(&schema), nullptr);
    EXPECT_TRUE(ReadContent<RtDict>(bytes, read));
    RtDictSchemaDestruct(&schema);
}

TEST(RwRaster, GivesItsPixelsWhateverItsFormat) {
    // Red and black with steps between; equal colours with a transparent fourth.
    RwRaster* blocks = RwRasterCreate(5, 4, 4, rwRASTERTYPETEXTURE);
    blocks->platformFormat = rwPLATFORMFORMATBLOCKS;
    RwUInt8* bytes = RwRasterLock(blocks, 0, rwRASTERLOCKWRITE | rwRASTERLOCKRAW);
    std::memcpy(bytes,
                "\x00\xF8\x00\x00\xE4\x00\x00\x00"
                "\x00\x00\x00\xF8\xFF\xFF\xFF\xFF",
                16);
    const std::vector<RwRGBA> pixels = RwRasterGetPixels(blocks, 0);
    // 5 by 4, without the three columns that only fill up the second block.
    ASSERT_EQ(pixels.size(), 20u);
    // The steps lie at two thirds and one third of 255. The fifth pixel is the first of the second
    // block, whose fourth colour is transparent.
    const RwRGBA expected[] = {{255, 0, 0, 255}, {0, 0, 0, 255}, {170, 0, 0, 255}, {85, 0, 0, 255}, {0, 0, 0, 0}};
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(pixels[i], expected[i]) << i;
    }
    RwRasterDestroy(blocks);

    RwRaster* ramp = RwRasterCreate(256, 2, 8, rwRASTERTYPETEXTURE);
    // Third step into the second row of 256. A raster of 8 bits has one value, which all four
    // channels get.
    RwRasterLock(ramp, 0, rwRASTERLOCKWRITE)[256 + 3] = 9;
    EXPECT_EQ(RwRasterGetPixels(ramp, 0)[259], (RwRGBA{9, 9, 9, 9}));
    RwRasterDestroy(ramp);

    RwRaster* shadow = RwRasterCreate(2, 2, 0, rwRASTERFORMATPAL4 | rwRASTERFORMAT8888 | rwRASTERTYPECAMERATEXTURE);
    RwRasterLockPalette(shadow, rwRASTERLOCKWRITE)[1] = {1, 2, 3, 4};
    // One byte for each pixel. The last index lies past the 16 colours of a 4-bit palette, so
    // reading the pixels must cope with it.
    std::memcpy(RwRasterLock(shadow, 0, rwRASTERLOCKWRITE), "\0\1\0\xFF", 4);
    EXPECT_EQ(RwRasterGetPixels(shadow, 0)[1], (RwRGBA{1, 2, 3, 4}));
    // There is just the one level.
    EXPECT_EQ(RwRasterLock(shadow, 1, rwRASTERLOCKREAD), nullptr);
    RwRasterDestroy(shadow);

    // No width, too great a height and a depth that doesn't exist.
    for (const auto& [width, height, depth] : {std::tuple{0, 1, 32}, {1, 5000, 32}, {1, 1, 7}}) {
        EXPECT_EQ(RwRasterCreate(width, height, depth, rwRASTERTYPETEXTURE), nullptr);
    }
}

TEST(RwTexDictionary, HoldsAReferenceToEachTexture) {
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    for (const char* name : {"kept", "purged"}) {
        RwTexture* texture = RwTextureCreate(RwRasterCreate(1, 1, 32, rwRASTERTYPETEXTURE));
        RwTextureSetName(texture, name);
        // The dictionary takes over the reference that the texture was created with.
        RwTexDictionaryAddTexture(dictionary, texture);
    }
    // Now counted twice, once for the dictionary and once for the test.
    RwTexture* kept = RwTextureAddRef(RwTexDictionaryFindNamedTexture(dictionary, "KEPT"));
    RwTexDictionaryForAllTextures(
        dictionary,
        [](RwTexture* texture, void*) {
            // A count of 1 means that only the dictionary holds it. Destroying it takes it out of
            // the list being walked, which the walk has to bear.
            if (texture->refCount == 1) {
                RwTextureDestroy(texture);
            }
            return texture;
        },
        nullptr);
    EXPECT_EQ(dictionary->textures, std::vector{kept});
    RwTexDictionaryDestroy(dictionary);
    // The texture lives on, so its link back has to be cleared or it would point at a dictionary
    // that is gone.
    EXPECT_EQ(kept->dictionary, nullptr);
    EXPECT_EQ(kept->refCount, 1);
    RwTextureDestroy(kept);
}
