#include "game/System/Core/Debug.h"

#include <cstring>

#include "game/QuorveFrameWork/ThreadSync.h"
#include "platform/host/host.h"

namespace RWS {

namespace {

void (*onscreenHook)(const char* text) = nullptr;
void (*assertObserver)(const char* text) = nullptr;

}  // namespace

std::string FormatPlace(const char* file, int line) {
    const char* folder = std::strrchr(file, '/');
    return std::string(folder ? folder + 1 : file) + "(" + std::to_string(line) + "): ";
}

void WriteWarning(const char* file, int line, const std::string& text) {
    host::log("WARNING: " + FormatPlace(file, line) + text);
}

void DoOnscreenAssert(const char* file, int line, const std::string& text) {
    // Whoever shows or records an assertion may fail one itself.
    static thread_local bool inside = false;
    if (inside) return;
    inside = true;
    const std::string message = "ASSERT: " + FormatPlace(file, line) + text;
    host::log(message);
    const bool onMainThread = ThreadSync::IsMainThread();  // the only one where the hooks may be called
    if (onMainThread && assertObserver) assertObserver(text.c_str());
    if (onMainThread && onscreenHook) onscreenHook(message.c_str());
    inside = false;
}

void SetOnscreenAssertHook(void (*hook)(const char* text)) { onscreenHook = hook; }
void SetAssertObserver(void (*observer)(const char* text)) { assertObserver = observer; }

void FailAssertion(const char* file, int line, const char* expression) {
    host::fatal("Failed assertion " + std::string(expression) + " at " + FormatPlace(file, line));
}

}  // namespace RWS
