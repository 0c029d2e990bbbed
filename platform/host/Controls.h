// Everything that a device or the input script can do to one remote with its nunchuk, as one bit each.
//
// The low 16 bits are the remote's own buttons. The rest becomes its stick and its acceleration.
#pragma once

#include <cstdint>
#include <string_view>

namespace host::control {

enum : uint32_t {
    Left = 0x1,
    Right = 0x2,
    Down = 0x4,
    Up = 0x8,
    Plus = 0x10,
    Escape = 0x20,  // the key, beside the Plus that it presses as well
    Two = 0x100,
    One = 0x200,
    B = 0x400,
    A = 0x800,
    Minus = 0x1000,
    Z = 0x2000,
    C = 0x4000,
    Home = 0x8000,
    Buttons = 0xFFFF,

    Shake = 0x10000,
    WalkLeft = 0x20000,
    WalkRight = 0x40000,
    WalkBack = 0x80000,
    WalkForward = 0x100000,
    Slowly = 0x200000,
};

}  // namespace host::control

namespace host {

constexpr int kControls = 22;
constexpr int kFullStick = 96;

void connectRemote(int channel, bool connected);
// The controls held now and, where none of them walks, the stick. Writes the record's fields only when something
// changed, so that a test may write them without a device undoing it.
void setControls(int channel, uint32_t controls, int stickX = 0, int stickY = 0);
uint32_t controls(int channel);
uint32_t controlNamed(std::string_view name);  // as input scripts call it; 0 without one

}  // namespace host
