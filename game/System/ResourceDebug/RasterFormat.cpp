#include "game/System/ResourceDebug/RasterFormat.h"

#include <algorithm>
#include <span>

#include "platform/rw/materials/RwRaster.h"

namespace ResourceDebug {

namespace {

struct FormatRow {
    int id;
    const char* name;
    int bits;  // of a pixel
    const char* shortName = nullptr;
};

constexpr FormatRow kPixelFormats[] = {
    {rwRASTERFORMAT1555, "ARGB1555", 16}, {rwRASTERFORMAT565, "RGB565", 16},    {rwRASTERFORMAT4444, "RGBA4444", 16},
    {rwRASTERFORMATLUM8, "LUM8", 8},      {rwRASTERFORMAT8888, "RGBA8888", 32}, {rwRASTERFORMAT888, "RGB888", 24},
    {rwRASTERFORMAT16, "16", 16},         {rwRASTERFORMAT24, "24", 24},         {rwRASTERFORMAT555, "RGB555", 16},
};
constexpr FormatRow kPaletteFormats[] = {{rwRASTERFORMATPAL8, "PAL8", 8}, {rwRASTERFORMATPAL4, "PAL4", 4}};
constexpr FormatRow GCNTexFormatTable[] = {
    {0, "GX_TF_I4", 4},      {1, "GX_TF_I8", 8},
    {2, "GX_TF_IA4", 8},     {3, "GX_TF_IA8", 16},
    {4, "GX_TF_RGB565", 16}, {5, "GX_TF_RGB5A3", 16, "RGB5A3"},
    {6, "GX_TF_RGBA8", 32},  {14, "GX_TF_CMPR", 4, "CMPR"},
    {39, "GX_TF_A8", 8},     {17, "GX_TF_Z8", 8},
    {19, "GX_TF_Z16", 16},   {22, "GX_TF_Z24X8", 32},
};

const FormatRow* FindFormat(std::span<const FormatRow> table, int id) {
    const auto row = std::ranges::find(table, id, &FormatRow::id);
    return row == table.end() ? nullptr : &*row;
}

}  // namespace

RasterFormat::RasterFormat(const RwRaster& raster) {
    int bits = 0;
    if (const FormatRow* pixels = FindFormat(kPixelFormats, raster.flags & rwRASTERFORMATMASK)) {
        shortName = image = pixels->name;
        bits = pixels->bits;
    }
    if (raster.flags & rwRASTERPALETTEMASK) {
        palette = image;
        image = "Unknown";
    }
    if (const FormatRow* indices = FindFormat(kPaletteFormats, raster.flags & rwRASTERPALETTEMASK)) {
        shortName = image = indices->name;
        bits = indices->bits;
        paletteBytes = static_cast<int>(sizeof(RwRGBA)) << bits;
    }
    if (const FormatRow* chips = FindFormat(GCNTexFormatTable, static_cast<int>(raster.platformFormat))) {
        platform = chips->name;
        bits = chips->bits;
        if (chips->shortName) shortName = chips->shortName;
    }
    const int first = bits * raster.width * raster.height / 8;
    for (int level = 0; level < RwRasterGetNumLevels(&raster); ++level) bytes += first >> 2 * level;
}

}  // namespace ResourceDebug
