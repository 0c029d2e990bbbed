// Pictures as files: what a test draws is compared with one that somebody has looked at.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Picture {
    int width = 0, height = 0;
    std::vector<uint8_t> rgb;  // rows from the top

    static Picture ofFrameBuffer(int width, int height);
    static Picture read(const std::string& file);  // empty when it isn't there
    void write(const std::string& file) const;
};

// Compares what has been drawn with tests/pictures/NAME.png: at most one pixel in a thousand may differ by more than 8.
// Otherwise the new picture is written to the temporary folder; after a look at it, copy it over the old one.
void expectPicture(const std::string& name, int width = 640, int height = 480);
