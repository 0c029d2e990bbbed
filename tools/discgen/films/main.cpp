// filmgen SOURCES FOLDER: makes the films of the disc's sources. The folder is the disc's "FMV".
#include <cstdio>

#include "tools/discgen/films/FilmLibrary.h"
#include "tools/discgen/source/Output.h"
#include "tools/discgen/source/Sources.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "filmgen SOURCES FOLDER\n");
        return 2;
    }
    discgen::Sources sources(argv[1]);
    const discgen::FilmLibrary library(sources);
    if (discgen::ReportErrors(argv[1], sources.GetErrors())) return 1;
    return discgen::WriteFiles(argv[2], library.Write()) ? 0 : 1;
}
