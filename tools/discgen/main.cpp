// discgen SOURCES SOUNDS DISC: makes the disc in the folder DISC. SOUNDS is the folder that soundgen has filled.
#include <cstdio>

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
#include "tools/discgen/source/Output.h"

// Returns 2 for a wrong number of arguments, 1 when the sources have errors or the files can't be
// written, and 0 otherwise.
int main(int argc, char** argv) {
    if (argc != 4) {
        std::fprintf(stderr, "discgen SOURCES SOUNDS DISC\n");
        return 2;
    }
    // RenderWare plugins reserve room in the objects they extend, so all must be attached before
    // MakeDisc can create or read the first of these.
    RpHAnimPluginAttach();
    RpSkinPluginAttach();
    RpDMorphPluginAttach();
    RpUserDataPluginAttach();
    RpMatFXPluginAttach();
    RpUVAnimPluginAttach();
    BravelT1EffectPluginAttach();
    BravelTrailEffectPluginAttach();
    BravelP1AtomicPluginAttach();
    const discgen::Disc disc = discgen::MakeDisc(argv[1], argv[2]);
    // Errors end the program before anything is written to the folder of the disc.
    if (discgen::ReportErrors(argv[1], disc.errors)) return 1;
    return discgen::WriteFiles(argv[3], disc.files) ? 0 : 1;
}
