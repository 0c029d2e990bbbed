#include <SDL.h>
#include <execinfo.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <charconv>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <iterator>
#include <thread>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

char** s_arguments = nullptr;
volatile pid_t s_box = 0;  // the process that shows a message, and leads a group of its own

void reportSignal(int signal, siginfo_t* information, void*) {
    const char* name = sigabbrev_np(signal);
    char address[20]{};
    std::to_chars(address, std::end(address) - 1, reinterpret_cast<uintptr_t>(information->si_addr), 16);
    const auto put = [](const char* text) { return write(STDERR_FILENO, text, std::strlen(text)) >= 0; };
    put("\nThe program crashed (SIG") && put(name ? name : "?");
    const bool hasPlace = information->si_code > 0;  // otherwise somebody sent it
    if (hasPlace) put(" at 0x") && put(address);
    put("):\n");
    void* stack[64];
    backtrace_symbols_fd(stack, backtrace(stack, 64), STDERR_FILENO);
    raise(signal);  // the default action, which SA_RESETHAND brought back
}

}  // namespace

void keepArguments(char** arguments) { s_arguments = arguments; }

void catchSignals() {
    struct sigaction action {};
    action.sa_handler = [](int) {
        request(Request::Power);
        if (s_box > 0) kill(-s_box, SIGKILL);  // the next signal may end the program before it could do so
    };
    action.sa_flags = SA_RESETHAND | SA_RESTART;  // who asks twice doesn't want to wait any longer
    sigaction(SIGINT, &action, nullptr);
    sigaction(SIGTERM, &action, nullptr);
    // A terminal that is closed sends it twice, once through its shell.
    struct sigaction hangup {};
    sigaction(SIGHUP, nullptr, &hangup);
    if (hangup.sa_handler == SIG_IGN) return;  // nohup
    action.sa_flags = SA_RESTART;
    sigaction(SIGHUP, &action, nullptr);
}

void restart() {
    stop();
    if (s_arguments) execv("/proc/self/exe", s_arguments);
    fatal("The program cannot be started again");
}

void showMessage(const std::string& message) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    setenv("LC_ALL", "C.UTF-8", 1);     // X knows an "ß" only where the locale does
    SDL_InitSubSystem(SDL_INIT_VIDEO);  // for the middle of the first screen
    if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Five Domains", message.c_str(), nullptr) != 0) {
        refuse(std::string("No message box can be shown: ") + SDL_GetError());
    }
    std::_Exit(EXIT_SUCCESS);
}

// The program, begun once more, shows the box: SDL would wait for the reader whatever else asks for the end, and what
// it leaves of the box would keep the saved games locked.
void waitForReader(const std::string& message) {
    if (!s_arguments || !onScreen() || options().virtualTime) return;
    hideWindow();  // it doesn't answer any more, and might cover the box
    s_box = fork();
    if (s_box == 0) {
        setpgid(0, 0);  // SDL begins further processes: they all end together
        execl("/proc/self/exe", s_arguments[0], "--message", message.c_str(), nullptr);
        _exit(EXIT_FAILURE);
    }
    while (waitpid(s_box, nullptr, WNOHANG) == 0) {
        if (endCannotWait()) kill(-s_box, SIGKILL);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    s_box = 0;
}

void reportExceptions() {
    static char stack[64 << 10];  // a stack that overflowed can't hold the report
    const stack_t alternate{stack, 0, sizeof stack};
    stack_t current{};
    sigaltstack(nullptr, &current);
    if (current.ss_flags & SS_DISABLE) sigaltstack(&alternate, nullptr);
    void* first;
    backtrace(&first, 1);  // loads what it needs while that is still safe
    for (const int signal : {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT}) {
        struct sigaction present {};
        sigaction(signal, nullptr, &present);
        if (present.sa_handler != SIG_DFL) continue;  // a sanitizer's report says more
        struct sigaction action {};
        action.sa_sigaction = reportSignal;
        action.sa_flags = SA_SIGINFO | SA_RESETHAND | SA_ONSTACK | SA_NODEFER;
        sigaction(signal, &action, nullptr);
    }
}

}  // namespace host
