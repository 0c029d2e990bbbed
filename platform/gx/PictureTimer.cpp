/*
 * Measures how long the graphics processor takes for a picture, with a time stamp at each end, and
 * never waits for a result. isTooSlow judges the mean of what was gathered.
 */
#include "platform/gx/PictureTimer.h"

#include "platform/host/host.h"

namespace gx {

// Not every picture is measured: the last result may still be on its way.
void PictureTimer::begin() {
    if (!m_begin) {
        glGenQueries(1, &m_begin);
        glGenQueries(1, &m_end);
    }
    // While the last result is pending, m_ended stays true and this picture goes unmeasured.
    m_running = !m_ended || readLast();
    if (!m_running) return;
    m_ended = false;
    glQueryCounter(m_begin, GL_TIMESTAMP);
}

void PictureTimer::end() {
    if (!m_running) return;
    m_ended = true;
    glQueryCounter(m_end, GL_TIMESTAMP);
}

bool PictureTimer::readLast() {
    GLuint known = 0;
    // The end stamp was asked for last, so once it is known the begin stamp is too.
    glGetQueryObjectuiv(m_end, GL_QUERY_RESULT_AVAILABLE, &known);
    if (!known) return false;
    GLuint64 begin = 0, end = 0;
    glGetQueryObjectui64v(m_begin, GL_QUERY_RESULT, &begin);
    glGetQueryObjectui64v(m_end, GL_QUERY_RESULT, &end);
    m_sum += int64_t(end - begin);
    ++m_count;
    return true;
}

bool PictureTimer::isTooSlow() {
    constexpr int64_t kSecond = 1'000'000'000, kFrame = kSecond / 30;
    constexpr int kFewest = 15;
    if (host::now() < m_since + 2 * kSecond || m_count < kFewest) return false;
    // Compares sums instead of dividing: 15 pictures are too slow above half a second together.
    // Either verdict starts a new period.
    const bool slow = m_sum > m_count * kFrame;
    m_since = host::now();
    m_sum = m_count = 0;
    return slow;
}

}  // namespace gx
