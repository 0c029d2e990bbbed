// How long it takes to get into a zone of the size of the game's, next to reading and unpacking the same bytes: at most
// three times as long; and whether the twentieth time takes as long as the second: at most 1.2 times.
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <random>
#include <string>

#include "bench/Timing.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpWorld.h"
#include "tools/assets/ArchiveWriter.h"
#include "tools/assets/EngineObject.h"
#include "tools/assets/StreamWriter.h"

namespace {

// The 300 entities share 40 models: the first 20 models are used eight times, the others seven.
constexpr int kTextures = 24, kModels = 40, kEntities = 300;

// Hills of cells by cells squares.
RpMesh Hills(int cells, float size, float x, float z, bool seen) {
    // The result has (cells + 1) squared vertices and twice cells squared triangles: 625 and 1152
    // for 24 cells. Vertex numbers are 16 bits wide, so cells may be 255 at most. A mesh that
    // isn't seen gets positions and triangles only.
    RpMesh mesh;
    if (seen) mesh.texCoords.resize(1);
    for (int i = 0; i <= cells; ++i) {
        for (int j = 0; j <= cells; ++j) {
            // Heights depend on the place in the world and not on the cell, so neighbouring
            // sectors meet without a step. They stay between -3 and 3, within the box that World
            // declares.
            const float px = x + size * static_cast<float>(i) / static_cast<float>(cells);
            const float pz = z + size * static_cast<float>(j) / static_cast<float>(cells);
            mesh.vertices.push_back({px, std::sin(px * 0.1f) * std::cos(pz * 0.13f) * 3, pz});
            if (!seen) continue;
            mesh.normals.push_back({0, 1, 0});
            // The casts would wrap above 255. With the 24 cells of the scenery the largest values
            // are 168 and 120.
            mesh.prelights.push_back({static_cast<RwUInt8>(i * 7), static_cast<RwUInt8>(j * 5), 128, 255});
            mesh.texCoords[0].push_back({px, pz});
        }
    }
    // The inner loop above runs over j, so a step in i skips a whole row of cells + 1 vertices:
    // with 24 cells, corner(1, 0) is 25.
    const auto corner = [&](int i, int j) { return static_cast<RwUInt16>(i * (cells + 1) + j); };
    for (int i = 0; i < cells; ++i) {
        for (int j = 0; j < cells; ++j) {
            // The two triangles share the diagonal from (i, j + 1) to (i + 1, j). Both are wound
            // so that they face up, like the normals.
            mesh.triangles.push_back({{corner(i, j), corner(i, j + 1), corner(i + 1, j)}, 0});
            mesh.triangles.push_back({{corner(i + 1, j), corner(i, j + 1), corner(i + 1, j + 1)}, 0});
        }
    }
    return mesh;
}

// Builds a square of 256 by 256 out of 64 sectors and returns it as a stream. At 24 cells that is
// 73728 triangles, at 10 cells 12800.
std::vector<uint8_t> World(int cells, bool seen) {
    constexpr float kSector = 32;
    const RwBBox box{{128, 10, 128}, {-128, -10, -128}};
    RpWorld* world = RpWorldCreate(&box);
    RpMaterial* material = RpMaterialCreate();
    RpWorldAddMaterial(world, material);
    // The world holds a reference of its own to the material, so this gives up only the one from
    // its creation.
    RpMaterialDestroy(material);
    for (float x = -128; x < 128; x += kSector) {
        for (float z = -128; z < 128; z += kSector) RpWorldAddSector(world, Hills(cells, kSector, x, z, seen));
    }
    const auto bytes = assets::WriteObject([&](RwStream* stream) { return RpWorldStreamWrite(world, stream); });
    RpWorldDestroy(world);
    return bytes;
}

std::vector<uint8_t> Model(int number) {
    RpGeometry* geometry = RpGeometryCreate(0, 0, rpGEOMETRYTEXTURED | rpGEOMETRYNORMALS | rpGEOMETRYLIGHT);
    RpMaterial* material = RpMaterialCreate();
    RpGeometryAddMaterial(geometry, material);
    RpMaterialDestroy(material);
    // The mesh is replaced between lock and unlock, since the geometry was created empty, with no
    // vertices or triangles.
    RpGeometryLock(geometry, rpGEOMETRYLOCKALL);
    // Each model starts at another x, so its hills differ from those of the other models and the
    // forty streams aren't copies of one.
    geometry->mesh = Hills(16, 4, static_cast<float>(number), 0, true);
    // The geometry was created without the flag for prelit colours, so the ones that Hills made
    // are taken out again.
    geometry->mesh.prelights.clear();
    RpGeometryUnlock(geometry);
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, RwFrameCreate());
    RpAtomic* atomic = RpAtomicCreate();
    RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
    RpAtomicSetGeometry(atomic, geometry);
    // The atomic keeps the geometry alive from here on. Destroying the clump after it is written
    // then releases the atomic and, with it, the geometry.
    RpGeometryDestroy(geometry);
    RpClumpAddAtomic(clump, atomic);
    const auto bytes = assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
    RpClumpDestroy(clump);
    return bytes;
}

// Painted surfaces: soft colours with a little noise.
std::vector<uint8_t> Textures() {
    // The fixed seed gives the same noise on every run, so the sizes after packing can be compared
    // between runs.
    std::mt19937 random(1);
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    for (int i = 0; i < kTextures; ++i) {
        RwRaster* raster = RwRasterCreate(256, 256, 32, rwRASTERTYPETEXTURE | rwRASTERFORMAT8888);
        RwUInt8* pixels = RwRasterLock(raster, 0, rwRASTERLOCKWRITE);
        for (int at = 0; at < 256 * 256 * 4; ++at) {
            // Every fourth byte is the alpha, which stays opaque. The others can't overflow: at /
            // 4096 reaches 63, i * 8 reaches 184 and the noise 7, which makes 254 at most.
            pixels[at] = at % 4 == 3 ? 255 : static_cast<RwUInt8>(at / 4096 + i * 8 + static_cast<int>(random() % 8));
        }
        RwRasterUnlock(raster);
        RwTexture* texture = RwTextureCreate(raster);
        RwTextureSetName(texture, ("texture" + std::to_string(i)).c_str());
        RwTexDictionaryAddTexture(dictionary, texture);
    }
    const auto bytes =
        assets::WriteObject([&](RwStream* stream) { return RwTexDictionaryStreamWrite(dictionary, stream); });
    RwTexDictionaryDestroy(dictionary);
    return bytes;
}

// Puts together the whole zone: first the resources, each under a GUID made from its name, then
// the entities. An entity finds its resource because the same name gives the same GUID again, so
// the names must match on both sides.
std::vector<uint8_t> Zone() {
    using assets::NameGUID;
    assets::StreamWriter zone;
    zone.Embed(NameGUID("textures"), "textures", "rwID_TEXDICTIONARY", Textures());
    zone.Embed(NameGUID("scenery"), "scenery", "rwID_WORLD", World(24, true));
    zone.Embed(NameGUID("ground"), "ground", "rwID_WORLD", World(10, false));
    for (int i = 0; i < kModels; ++i) {
        const std::string name = "model" + std::to_string(i);
        zone.Embed(NameGUID(name), name, "rwID_CLUMP", Model(i));
    }
    zone.Create(assets::PacketWriter("CZone", NameGUID("zone")).Attach(NameGUID("scenery")));
    zone.Create(assets::PacketWriter("CZoneCollision", NameGUID("collision")).Attach(NameGUID("ground")));
    for (int i = 0; i < kEntities; ++i) {
        // Entities take their GUIDs from bare numbers, "0" to "299", which differ from the names
        // of the resources.
        assets::PacketWriter thing("CSimpleClumpBehaviour", NameGUID(std::to_string(i)));
        RwMatrix place;
        // Twenty to a row, ten apart. Entity 47 is number 7 in row 2 and stands at x = -30, z =
        // -60. The division i / 20 must stay one of integers, or the rows would slant.
        place.pos = {static_cast<float>(i % 20) * 10 - 100, 0, static_cast<float>(i / 20) * 10 - 80};
        zone.Create(thing.Attach(NameGUID("model" + std::to_string(i % kModels))).Place(place));
    }
    return zone.Write();
}

void Activate(const char* name) {
    CZoneManager::GetInstance()->Activate(name, nullptr, nullptr, nullptr);
    // This program runs no main loop, so it announces the end of the frame itself. The call is
    // inside Activate and thus counts towards the time of a load.
    RWS::SendMsg(RWS::iMsgFrameEnd);
}

}  // namespace

int main() {
    MemHandlerOpen();
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "bench_zones";
    std::filesystem::create_directories(folder);
    assets::ArchiveWriter archive;
    archive.Add("TestZone", Zone());
    const std::vector<uint8_t> bytes = archive.Write();
    // The stream is a temporary that closes at the end of this statement, so the archive is
    // complete on disk before the host starts.
    std::ofstream(folder / "sh.arc", std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), bytes.size());

    host::Options options;
    options.disc = folder;
    // Lies inside the bench's own folder, so the removal at the end takes it along.
    options.nand = folder / "nand";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();

    uint32_t size = 0;
    // The loaded file belongs to the caller, and the unique_ptr frees it within each run. The last
    // run also leaves the size that is printed below.
    const double reading =
        BestNanoseconds(10, [&] { std::unique_ptr<char[]>(RWS::FileSystem::LoadFile("TestZone", &size)); });
    double loads[21];
    for (double& load : loads) {
        // One run per measurement, because each load is kept by its number and the zone has to be
        // left before the next. Leaving isn't timed.
        load = BestNanoseconds(1, [] { Activate("TestZone"); });
        Activate(nullptr);
    }
    const double best = *std::ranges::min_element(loads);
    // Index 0 is the very first load and is left out here, as it may bear costs that don't return.
    // Each figure is the better of two neighbours, the second with the third and the twentieth
    // with the twenty-first, so that one disturbed load doesn't decide the ratio.
    const double second = std::min(loads[1], loads[2]), twentieth = std::min(loads[19], loads[20]);
    std::printf("a zone of %.1f MB: reading %.1f ms, loading %.1f ms: ratio %.2f (at most 3)\n", size / 1e6,
                reading / 1e6, best / 1e6, best / reading);
    std::printf("the second time %.1f ms, the twentieth %.1f ms: ratio %.2f (at most 1.2)\n", second / 1e6,
                twentieth / 1e6, twentieth / second);
    // The game and the host are closed before their folder is deleted.
    RWS::StartUp::Close();
    host::stop();
    std::filesystem::remove_all(folder);
}
