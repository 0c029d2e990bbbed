// When frames begin in real time, and which of them get a picture. It is told the time, and so can be tested.
//
// Steps are a thirtieth of a second by the clock, whatever a picture takes: behind one that came late, others are left
// out until the game has caught up.
#pragma once

#include <cstdint>

namespace host {

class Pace {
public:
    int64_t deadline() const { return beat(m_beats + 1); }  // when the frame ends that has begun last
    void begin(int64_t time);                               // the next frame, by its deadline or later
    void restart(int64_t time);                             // the next frame, whatever came before
    // Once a frame, after the last picture has been shown, which took a while: whether there is time for another one.
    bool takesPicture(int64_t shown);

    // The display shows each picture equally long, for as many refreshes as make a thirtieth of a second, or a hair
    // more. Pictures that came quicker would queue up and be seen ever later, so they keep a hair's distance.
    bool spread = false;

private:
    int64_t beat(int64_t number) const;

    int64_t m_origin = 0, m_beats = 0;  // the frame's time is so many steps behind the origin
    int64_t m_begun = 0;
    int m_leftOut = 0;  // pictures in a row
};

}  // namespace host
