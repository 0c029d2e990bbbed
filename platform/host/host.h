// The machine that the game runs on: its clock, window, input devices, sound output, folders and log.
//
// Everything that tells or waits for time goes through the one clock here. In virtual time a wait only moves the clock,
// no thread runs and the date begins at a fixed one, so that a whole run is repeatable and as fast as the processor.
// Callbacks of devices, disc, saved files and alarms are queued and delivered on the main thread by RunCallbacks.
// Only this folder knows SDL. Unless it says otherwise, a function belongs to the main thread.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace host {

enum class Language { English, French, Italian, German, Spanish, Dutch };

struct Screenshot {
    int frame;
    std::string file;
};

// What the command line says. Options that only the game knows are handed in as Extra records.
struct Options {
    static constexpr int kFinest = 3;  // of the scales
    std::string disc, nand;
    Language language = Language::English;
    bool wide = true;  // 16:9, else 4:3
    int lines = 480;   // or 528
    int scale = 0;     // how many times finer than that the picture is drawn; 0: as the window wants it
    bool fullscreen = false;
    int pad1Player = 1;  // the player whom the first gamepad belongs to
    std::string input, trace, wav;
    bool virtualTime = false, draw = true;
    int frames = 0;  // 0: until somebody ends the program
    std::vector<Screenshot> screenshots;
    int drawLast = 0;     // only so many frames before each screenshot are drawn; 0: all
    std::string message;  // the program only shows this
};

// An option of the program above: "--name VALUE" goes into value.
struct ExtraOption {
    const char* name;
    const char* argument;
    const char* help;
    std::string* value;
};

// Reads the options, starts clock, window and devices, and applies the input script's lines for frame 0. An unknown
// option or an unreadable file ends the program with one line on standard error and status 2, --help with status 0.
void start(int argc, char** argv, const std::vector<ExtraOption>& extra = {});
// Starts without a command line, for tests. May be called again; the clock, alarms and remotes begin anew.
void start(const Options& options);
void stop();
const Options& options();
// A file that an option asked for takes no more: says so, asks for the end, and the status isn't 0. Any thread.
void outputFailed(const std::string& file);
int exitStatus();  // after stop

// The clock, in nanoseconds since the start. Any thread may ask and sleep; on the main thread sleep delivers callbacks.
int64_t now();
void sleep(int64_t nanoseconds);
// The date at the start, in seconds since 2000-01-01 UTC; in virtual time always the same one.
int64_t startDate();

// One frame is one pass of the main loop, counted from 0. nextFrame ends it: it waits for the frame's deadline (1/30 s
// after the last one when the rate is fixed), runs the idle function, applies the script's lines for the new frame and
// asks for the end when the frames of --frames are over.
int frame();
void nextFrame(bool fixedRate);
void setIdleFunction(std::function<void()> function);

// Any thread posts; the main thread delivers, also polling the devices. A call from within a callback does nothing.
void post(std::function<void()> callback);
void RunCallbacks();

// Alarms, delivered on the main thread, as many calls as periods have passed.
int every(int64_t nanoseconds, std::function<void()> callback);
void cancel(int alarm);
// Calls fired, on a thread of its own, when it is not armed anew within the time. 0 disarms it. Silent in virtual time.
void watchdog(int64_t nanoseconds, void (*fired)());

// Somebody wants the program to end or to begin anew. Close and Reset come from a player, who may still be told
// something: from the window and the HOME menu. Power comes from signals, --frames and the like, and doesn't wait for
// anybody.
enum class Request { Reset, Close, Power };
constexpr int kRequests = 3;
void onRequest(void (*handler)(Request));
void request(Request request);
// For an end that doesn't wait for the next frame, as when the X server goes: the program ends once this returns.
void onSuddenEnd(void (*handler)());
[[noreturn]] void restart();
void reportExceptions();  // a stack trace on standard error before a crash ends the program

// One remote with its nunchuk as the devices, or a test, have it now. The buttons are those of platform/console/pad.h.
struct Remote {
    bool connected = false, nunchuk = false;
    uint16_t buttons = 0;
    bool pointing = false;
    float x = 0, y = 0;    // -1 to 1 each, y down; the middle 1/1.4 covers the picture
    bool clicked = false;  // the mouse pressed the last button
    int8_t stickX = 0, stickY = 0;
    int16_t acc[3] = {}, nunAcc[3] = {};  // 512 is one g, rest is 0; of a shaken remote acc[0] turns round every frame
    uint8_t battery = 4;
    bool motor = false, speaker = false;
};
Remote& remote(int channel);
void pollDevices();
bool& rumbleEnabled();
// While somebody types, the keys of letters and digits and Backspace press nothing, nor does Space until he goes to a
// button.
void setTyping(bool typing);
std::u16string takeTyped();          // since the last call; Backspace is '\b'
void setMousePushing(bool pushing);  // whether dragging with the left button pushes the first remote's stick
bool isForsaken();                   // the window has lost the focus; false for one that never had it

struct Rect {
    int x, y, width, height;
};

// The window with its OpenGL context, or the same off screen. platform/gx draws into it.
struct Window {
    void* gl = nullptr;         // the context; null with --no-draw
    int width = 0, height = 0;  // in pixels
    Rect picture{};             // the largest centred rectangle of the chosen aspect
    bool black = false;         // the picture is to stay black
    void show();                // swaps, after gx has drawn
    void setIcon(const uint8_t* rgba, int width, int height);
};
Window& window();

// Whether a screenshot is due; gx then reads the picture and hands it over (rows from the top, 3 bytes a pixel).
bool pictureWanted();
void savePicture(const uint8_t* rgb, int width, int height);
void addScreenshot(const Screenshot& picture);
void nextPicture(int64_t shown);  // begins behind the last one, which took so many nanoseconds to be shown
bool frameIsSeen();               // false where --draw-last spares the work, and while the game is behind its time

// Who makes the sound: interleaved stereo, 48,000 frames a second. Called by the device's thread, or, without a device
// and in virtual time, by the clock. Null removes it; after the call it is not running any more.
void soundOutput(void (*pull)(float* stereo, int frames));

// Where saved files lie ("nand") and where the disc is; both end without a slash.
enum class Folder { Disc, Nand };
std::string path(Folder folder);

void log(const std::string& line);  // one line on standard error; any thread
// Ends the program with a message box and a line on standard error. Tests set a handler that throws.
[[noreturn]] void fatal(const std::string& message);
void onFatal(void (*handler)(const std::string& message));
// Tells the player something in a message box and on standard error before the program ends. That must be soon: sound,
// devices and window are gone. Returns when he has closed the box or the end can't wait. Tests hear it in his place.
void tell(const std::string& message);
void onTell(void (*handler)(const std::string& message));

}  // namespace host
