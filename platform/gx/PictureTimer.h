// How long the card takes for a picture, by its own clock: neither the display nor the processor has a part in it.
#pragma once

#include <epoxy/gl.h>

#include <cstdint>

namespace gx {

class PictureTimer {
public:
    void begin();      // a picture
    void end();        // what has been drawn belongs to it; the last call counts
    bool isTooSlow();  // true once, when the last two seconds' pictures took longer than the game has for them

private:
    bool readLast();

    GLuint m_begin = 0, m_end = 0;
    bool m_running = false, m_ended = false;
    int64_t m_since = 0, m_sum = 0;
    int m_count = 0;
};

}  // namespace gx
