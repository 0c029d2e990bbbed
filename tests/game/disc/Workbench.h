// What the disc tool makes of a folder of sources.
#pragma once

#include "tools/discgen/entities/Assets.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"

struct Workbench {
    explicit Workbench(const std::filesystem::path& folder)
        : sources(folder), palette(discgen::Palette::Read(sources)), assets(sources, palette) {}
    const discgen::Asset& Find(const std::string& name) { return assets.Find(name, {{}, {name}, {}}); }
    const std::vector<uint8_t>& operator[](const std::string& name) { return Find(name).data; }

    discgen::Sources sources;
    discgen::Palette palette;
    discgen::Assets assets;
};
