// What the program says while it runs: warnings, assertions and debug lines. In game_final they are empty.
//
//     RWS_ASSERT(parent, "Failed PRE-condition: parent");   // reports once while it fails; the caller goes on
//     RWS_WARNING("door " << name << " has no model");      // one line on the log
//     RWS_FATAL_ASSERT(parent);                             // ends game_debug
//
// Never leave a failure to an assertion alone: behind it stands code that copes.
#pragma once

#include "game/System/Core/Build.h"
#include "game/System/Core/DebugText.h"

namespace RWS {

// "file.cpp(12): "
std::string FormatPlace(const char* file, int line);
void WriteWarning(const char* file, int line, const std::string& text);
// Also shown on the screen once somebody has set a hook for that.
void DoOnscreenAssert(const char* file, int line, const std::string& text);
void SetOnscreenAssertHook(void (*hook)(const char* text));
void SetAssertObserver(void (*observer)(const char* text));  // for the program's trace
[[noreturn]] void FailAssertion(const char* file, int line, const char* expression);

}  // namespace RWS

#define RWS_WARNING(text)                                           \
    do {                                                            \
        if constexpr (kDeveloper) {                                 \
            RWS::DebugText line_;                                   \
            line_ << text;                                          \
            RWS::WriteWarning(__FILE__, __LINE__, line_.GetText()); \
        }                                                           \
    } while (false)

// Writes to its memory only when the outcome changes: other threads assert as well.
#define RWS_ASSERT(condition, text)                                             \
    do {                                                                        \
        if constexpr (kDeveloper) {                                             \
            static bool failed_ = false;                                        \
            if (const bool fails_ = !(condition); fails_ != failed_) {          \
                failed_ = fails_;                                               \
                if (fails_) {                                                   \
                    RWS::DebugText line_;                                       \
                    line_ << text;                                              \
                    RWS::DoOnscreenAssert(__FILE__, __LINE__, line_.GetText()); \
                }                                                               \
            }                                                                   \
        }                                                                       \
    } while (false)

#define RWS_FATAL_ASSERT(condition)                                               \
    do {                                                                          \
        if constexpr (kDebug) {                                                   \
            if (!(condition)) RWS::FailAssertion(__FILE__, __LINE__, #condition); \
        }                                                                         \
    } while (false)
