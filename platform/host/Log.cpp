#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

void (*s_fatalHandler)(const std::string&) = nullptr;
void (*s_tellHandler)(const std::string&) = nullptr;

}  // namespace

void log(const std::string& line) {
    // In one piece, so that lines of several threads don't mix.
    const std::string text = line + "\n";
    if (write(STDERR_FILENO, text.data(), text.size()) < 0) return;
}

void fatal(const std::string& message) {
    if (s_fatalHandler) s_fatalHandler(message);
    log(message);
    if (onMainThread()) {
        stop();  // no sound, rumble or watchdog while the message is being read
        onSuddenEnd(nullptr);
        waitForReader(message);
    }
    // Nothing above this layer is in a state to be taken down in order.
    std::fflush(nullptr);
    std::_Exit(EXIT_FAILURE);
}

void onFatal(void (*handler)(const std::string&)) { s_fatalHandler = handler; }

void tell(const std::string& message) {
    if (s_tellHandler) s_tellHandler(message);
    log(message);
    stop();
    waitForReader(message);
}

void onTell(void (*handler)(const std::string&)) { s_tellHandler = handler; }

}  // namespace host
