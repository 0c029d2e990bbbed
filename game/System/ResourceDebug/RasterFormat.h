// What a raster's format is called, and how much room it takes.
#pragma once

struct RwRaster;

namespace ResourceDebug {

// Names are null where there is none.
struct RasterFormat {
    explicit RasterFormat(const RwRaster& raster);

    const char* image = nullptr;
    const char* palette = nullptr;
    const char* platform = nullptr;
    const char* shortName = nullptr;  // the one that says most
    int bytes = 0, paletteBytes = 0;  // with all levels
};

inline int ToKilobytes(int bytes) { return (bytes + 1023) / 1024; }

}  // namespace ResourceDebug
