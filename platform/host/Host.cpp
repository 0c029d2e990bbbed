#include <SDL_hints.h>
#include <pwd.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "platform/host/Modules.h"
#include "platform/host/Options.h"
#include "platform/host/host.h"

namespace host {
namespace {

constinit Options s_options;  // others may ask the clock before the start

std::atomic<bool> s_outputLost = false;

std::string homeFolder() {
    const char* home = std::getenv("HOME");
    if (home && *home == '/') return home;
    const passwd* user = getpwuid(getuid());
    return user ? user->pw_dir : "";
}

std::string defaultNand() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const std::string base = data && *data == '/' ? data : homeFolder() + "/.local/share";
    return base + "/Five Domains/nand";
}

// The console's own settings outlast the program: there is one, and a file that stands for "off".
std::string noRumbleFile() { return path(Folder::Nand) + "/.no_rumble"; }

void loadSettings() {
    std::error_code ignored;
    rumbleEnabled() = !std::filesystem::exists(noRumbleFile(), ignored);
}

void saveSettings() {
    std::error_code ignored;
    if (rumbleEnabled()) {
        std::filesystem::remove(noRumbleFile(), ignored);
    } else {
        std::ofstream{noRumbleFile()};
    }
}

std::string withoutSlash(std::string folder) {
    while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
    return folder;
}

}  // namespace

void refuse(const std::string& why) {
    log(why);
    std::exit(2);
}

void start(int argc, char** argv, const std::vector<ExtraOption>& extra) {
    const CommandLine line = readCommandLine({argv + std::min(argc, 1), argv + argc}, extra);
    if (line.help) {
        std::fputs(helpText(extra).c_str(), stdout);
        std::exit(0);
    }
    if (!line.error.empty()) refuse(line.error);
    if (!line.options.message.empty()) showMessage(line.options.message);
    keepArguments(argv);
    catchSignals();
    start(line.options);
}

void start(const Options& options) {
    s_options = options;
    s_outputLost = false;
    // Otherwise signals and the window's button would look like the end of the desktop.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
    // What taskbars and mixers call it.
    SDL_SetHint(SDL_HINT_APP_NAME, "Five Domains");
    SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, "Five Domains");
    for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) setenv(name, "Five Domains", 0);
    if (s_options.disc.empty())
        s_options.disc = (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "disc").string();
    if (s_options.nand.empty()) s_options.nand = defaultNand();
    std::error_code error;
    std::filesystem::create_directories(s_options.nand, error);
    if (!error && access(s_options.nand.c_str(), R_OK | W_OK | X_OK) != 0) error = {errno, std::generic_category()};
    if (error) {
        const std::string why = "Games cannot be saved in " + s_options.nand + ": " + error.message();
        options.nand.empty() ? log(why) : refuse(why);
    }
    startClock();
    startCallbacks();
    startWindow();
    startDevices();
    loadSettings();
    startScript(s_options.input);
    startSound();
    startScreenshots();
}

void stop() {
    saveSettings();
    stopSound();
    stopDevices();
    stopWatchdog();
    reportMissingScreenshots();
}

void outputFailed(const std::string& file) {
    if (!s_outputLost.exchange(true)) log(file + " could not be written whole: is the disk full?");
    request(Request::Power);
}

int exitStatus() { return s_outputLost ? EXIT_FAILURE : EXIT_SUCCESS; }

const Options& options() { return s_options; }

std::string path(Folder folder) { return withoutSlash(folder == Folder::Disc ? s_options.disc : s_options.nand); }

}  // namespace host
