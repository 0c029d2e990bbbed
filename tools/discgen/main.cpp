// discgen SOURCES DISC: makes the disc in the folder DISC.
#include <cstdio>
#include <fstream>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1EffectPlugin.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelTrailKeyFrame.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"
#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/materials/RpMatFX.h"
#include "tools/discgen/Disc.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "discgen SOURCES DISC\n");
        return 2;
    }
    RpHAnimPluginAttach();
    RpSkinPluginAttach();
    RpDMorphPluginAttach();
    RpUserDataPluginAttach();
    RpMatFXPluginAttach();
    RpUVAnimPluginAttach();
    BravelT1EffectPluginAttach();
    BravelTrailEffectPluginAttach();
    BravelP1AtomicPluginAttach();
    const discgen::Disc disc = discgen::MakeDisc(argv[1]);
    for (const std::string& error : disc.errors) std::fprintf(stderr, "%s/%s\n", argv[1], error.c_str());
    if (!disc.errors.empty()) return 1;
    for (const auto& [name, bytes] : disc.files) {
        const std::filesystem::path path = std::filesystem::path(argv[2]) / name;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream file(path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        if (!file.flush()) {
            std::fprintf(stderr, "%s can't be written\n", path.c_str());
            return 1;
        }
    }
}
