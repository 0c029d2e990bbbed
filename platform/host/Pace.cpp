#include "platform/host/Pace.h"

#include "platform/host/Modules.h"

namespace host {
namespace {

constexpr int64_t kFramesPerSecond = 30;
constexpr int64_t kSpread = 500;  // when pictures are spread, one step in so many has none
// What is later than this is not caught up, nor what is still late without so many pictures: there the steps are slow.
constexpr int64_t kStall = kSecond / 4;
constexpr int kMostLeftOut = 6;

}  // namespace

int64_t Pace::beat(int64_t number) const {
    const int64_t later = spread ? number % kSpread * (kSecond / kFramesPerSecond) / kSpread : 0;
    return m_origin + number * kSecond / kFramesPerSecond + later;
}

void Pace::begin(int64_t time) {
    if (time > deadline() + kStall || m_leftOut > kMostLeftOut) return restart(time);
    ++m_beats;
    m_begun = time;
}

void Pace::restart(int64_t time) {
    m_origin = m_begun = time;
    m_beats = m_leftOut = 0;
}

bool Pace::takesPicture(int64_t shown) {
    const bool isLate = m_begun + shown >= beat(m_beats + 2);  // the next one is due already
    const bool isSpare = spread && m_beats % kSpread == kSpread - 1;
    m_leftOut = isLate ? m_leftOut + 1 : 0;
    return !isLate && !isSpare;
}

}  // namespace host
