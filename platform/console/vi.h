// The video output: television format, black picture, vertical retrace and the render modes that the game chooses from.
//
// The answers follow the command line: 480 lines are NTSC over a component cable, 528 lines are interlaced PAL.
// Main thread only.
#pragma once

#include <cstdint>

enum VITvFormat : uint32_t { VI_NTSC = 0, VI_PAL = 1, VI_MPAL = 2, VI_EURGB60 = 5 };

uint32_t VIGetTvFormat();
uint32_t VIGetDTVStatus();  // 1: component cable

void VISetBlack(bool black);
void VIFlush();
void VIWaitForRetrace();  // until the clock's next 60th of a second, or 50th with 528 lines

struct _GXRenderModeObj {
    uint16_t efbHeight;  // lines that are drawn
    uint16_t viWidth, viHeight;
};

inline constexpr _GXRenderModeObj GXNtsc480Prog{480, 640, 480};
inline constexpr _GXRenderModeObj GXNtsc480IntDf{480, 640, 480};
inline constexpr _GXRenderModeObj GXMpal480Prog{480, 640, 480};
inline constexpr _GXRenderModeObj GXMpal480IntDf{480, 640, 480};
inline constexpr _GXRenderModeObj GXEurgb60Hz480Prog{480, 640, 480};
inline constexpr _GXRenderModeObj GXEurgb60Hz480IntDf{480, 640, 480};
inline constexpr _GXRenderModeObj GXPal528IntDf{528, 640, 574};
