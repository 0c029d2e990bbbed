// What the files of this folder tell each other. Everybody else includes host.h.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

union SDL_Event;

namespace host {

constexpr int64_t kSecond = 1'000'000'000;
constexpr int kRemotes = 4;  // the last two never connect

// Host.cpp
[[noreturn]] void refuse(const std::string& why);  // what the user must set otherwise: one line, status 2

// Clock.cpp
void startClock();
bool onMainThread();
bool pictureIsLeftOut();  // lest the game fall behind

// Callbacks.cpp
void startCallbacks();
bool deliveringCallbacks();
int64_t nextAlarm();  // the clock's time at which an alarm is due; far away without any
void waitForPost(int64_t nanoseconds);
bool endCannotWait();  // somebody has asked for it since the last delivery

// Process.cpp
void keepArguments(char** arguments);  // for restart
void catchSignals();
[[noreturn]] void showMessage(const std::string& message);  // in a box of the system's
void waitForReader(const std::string& message);             // until he has closed such a box, if there is a screen

// Watchdog.cpp
void stopWatchdog();

// Window.cpp
void startWindow();
void updateWindow();
void followDisplay();  // the window may have come to another one
void toggleFullscreen();
void hideWindow();
bool displayIsEven();                                  // it shows each picture for as many refreshes as the last one
std::pair<float, float> placeInPicture(int x, int y);  // of the system's pointer; 0 to 1 within the picture
bool onScreen();                                       // false also when there is a window, but off screen

// DisplayServer.cpp
void watchDisplayServer();   // once there is a window
bool displayServerIsGone();  // then nobody may ask SDL for pictures or events: it could wait for ever

// Devices.cpp
void startDevices();
void stopDevices();
void handleDeviceEvent(const SDL_Event& event);
void updateDevices();
void swingRemotes();           // once a frame: a shaken remote turns round
int keyFor(uint32_t control);  // its first key's place on the keyboard
bool mousePoints();            // it has moved the first remote's pointer last, and is over the picture

// Typing.cpp
bool handleTypingEvent(const SDL_Event& event);  // true: it is text, and no press

// SystemPointer.cpp
bool keepPointerPicture();  // false without one, and once the game has stopped asking for it
void dropPointerPicture();

// Script.cpp
void startScript(const std::string& file);
void runScript(int frame);
bool scriptRuns();

// Sound.cpp
void startSound();
void stopSound();
void advanceSound();  // without a device: makes the sound up to now

// Screenshots.cpp
void startScreenshots();
void reportMissingScreenshots();

}  // namespace host
