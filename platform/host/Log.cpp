#include <SDL_messagebox.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

void (*s_fatalHandler)(const std::string&) = nullptr;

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
        if (onScreen() && !options().virtualTime)
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Five Domains", message.c_str(), nullptr);
    }
    // Nothing above this layer is in a state to be taken down in order.
    std::fflush(nullptr);
    std::_Exit(EXIT_FAILURE);
}

void onFatal(void (*handler)(const std::string&)) { s_fatalHandler = handler; }

}  // namespace host
