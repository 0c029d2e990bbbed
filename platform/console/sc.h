// The player's system settings, as the command line gives them.
#pragma once

#include <cstdint>

namespace host {
enum class Language;
}

uint32_t SCGetAspectRatio();      // 1: 16:9
uint32_t SCGetProgressiveMode();  // 1: on
uint32_t SCGetEuRgb60Mode();      // 1: on
host::Language SCGetLanguage();
