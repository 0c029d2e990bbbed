/*
 * Reads host::options at each call; any line count but 528 counts as progressive.
 */
#include "platform/console/sc.h"

#include "platform/host/host.h"

uint32_t SCGetAspectRatio() { return host::options().wide; }
uint32_t SCGetProgressiveMode() { return host::options().lines != 528; }
uint32_t SCGetEuRgb60Mode() { return 0; }
host::Language SCGetLanguage() { return host::options().language; }
