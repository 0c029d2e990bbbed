#include <execinfo.h>
#include <signal.h>
#include <unistd.h>

#include <charconv>
#include <cstring>
#include <iterator>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

char** s_arguments = nullptr;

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
    action.sa_handler = [](int) { request(Request::Power); };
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
