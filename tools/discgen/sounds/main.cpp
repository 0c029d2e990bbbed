// soundgen SOURCES FOLDER: makes the sounds of the disc's sources, for the disc tool to take from that folder.
// With --wav behind it writes each take and layer as a plain sound file instead.
#include <malloc.h>

#include <cstdio>

#include "tools/discgen/sounds/SoundLibrary.h"
#include "tools/discgen/source/Output.h"
#include "tools/discgen/source/Sources.h"

int main(int argc, char** argv) {
    const bool plain = argc == 4 && std::string_view(argv[3]) == "--wav";
    if (argc != 3 && !plain) {
        std::fprintf(stderr, "soundgen SOURCES FOLDER [--wav]\n");
        return 2;
    }
    // Waves are large and short-lived, and getting their memory anew from the system would cost a third of the time.
    constexpr int kKeptBytes = 32 << 20;
    mallopt(M_MMAP_THRESHOLD, kKeptBytes);
    mallopt(M_TOP_PAD, kKeptBytes);
    discgen::Sources sources(argv[1]);
    const discgen::SoundLibrary library(sources);
    if (discgen::ReportErrors(argv[1], sources.GetErrors())) return 1;
    return discgen::WriteFiles(argv[2], plain ? library.WriteWaves() : library.WriteProjects()) ? 0 : 1;
}
