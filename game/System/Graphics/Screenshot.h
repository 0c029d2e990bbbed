// Hands the picture to a developer's computer, 8192 bytes for each request (platform/console/hio2.h). Only game_debug
// has it.
//
// A request is one mailbox word: the command in bits 16 to 23 and the piece's number in the low 16 bits. The answer
// lies at the beginning of the shared memory when the word comes back. The game waits while a picture is being fetched.
#pragma once

#include <cstdint>

enum eScreenshotCommand : uint32_t {
    eSC_Echo = 1,
    eSC_FrameBuffer = 2,  // as it was shown: 640 x 480 pixels of 2 bytes, 75 pieces
    eSC_Image = 3,        // as it was drawn: 640 x 480 pixels of red, green and blue, 113 pieces
    eSC_Sizes = 4,        // width and height of the image, then of the frame buffer: 16 bits each, big-endian
};

void StartScreenshotService();
void SCREENSHOTService(void* frameBuffer, void* workingBuffer, uint32_t workingBufferSize);  // before each show
