/*
 * Sums the playing voices into stereo in blocks of kBlock frames, however many frames a call asks
 * for. For a new block the voices are planned, the surplus is muted, the rest are rendered and
 * moved on, and the room bus goes through the reverb. Voices that are stopped or moved leave their
 * ends in a ring of coming blocks, and a new block starts out from the next of these.
 */
#include "platform/sound/Mixer.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

namespace sound {

// When several blows fall together their peaks are rounded, not cut off.
static float pressBelowFullScale(float sample) {
    // Above the knee the curve nears 1 without reaching it: 1.0 becomes 0.75 + 0.25 * 0.25 / 0.5 =
    // 0.875. The cap at 100 keeps an infinite sample from giving infinity over infinity.
    constexpr float kKnee = 0.75f, kRest = 1 - kKnee;
    if (std::abs(sample) <= kKnee) return sample;
    const float over = limit(std::abs(sample) - kKnee, 0, 100);
    return std::copysign(kKnee + kRest * over / (kRest + over), sample);
}

void Mixer::start(Voice& voice) {
    voice.playing = true;
    m_voices.push_back(&voice);
    m_ranking.reserve(m_voices.capacity());  // the mix allocates nothing
}

void Mixer::stop(Voice& voice) {
    if (!voice.playing) return;
    // Its wave may be gone in the next moment, so all that is still to be heard is made now.
    const Playhead here = voice.playhead;
    // More blocks than the ring has would wrap round into ones already filled.
    const int blocks = std::clamp(voice.blocksToDie, 1, kMostBlocksToDie);
    for (int block = 0; block < blocks; ++block) voice.renderEnd(endAt(block), blocks - block);
    voice.playhead = here;
    voice.playing = false;
    std::erase(m_voices, &voice);
}

void Mixer::seek(Voice& voice, int64_t frame) {
    voice.renderEnd(endAt(0));
    voice.playhead.seek(frame);
}

void Mixer::mix(float* stereo, int frames) {
    while (frames > 0) {
        if (m_framesUsed == kBlock) nextBlock(stereo != nullptr);
        const int count = std::min(frames, kBlock - m_framesUsed);
        for (int i = m_framesUsed; stereo && i < m_framesUsed + count; ++i) {
            *stereo++ = pressBelowFullScale(m_block[kLeft][i]);
            *stereo++ = pressBelowFullScale(m_block[kRight][i]);
        }
        m_framesUsed += count;
        frames -= count;
    }
}

void Mixer::nextBlock(bool heard) {
    // The emptied slot becomes the farthest block of the ring.
    m_block = std::exchange(m_ends[m_nextEnd], {});
    m_nextEnd = (m_nextEnd + 1) % kMostBlocksToDie;
    m_framesUsed = 0;
    for (Voice* voice : m_voices) voice->plan(surroundings);
    muteSurplus();
    for (Voice* voice : m_voices) {
        if (heard) voice->render(m_block);
        voice->advance();
        voice->playing = !voice->hasEnded();
    }
    std::erase_if(m_voices, [](const Voice* voice) { return !voice->playing; });
    if (heard) reverb.addBlock(m_block[kRoom].data(), m_block[kLeft].data(), m_block[kRight].data());
}

void Mixer::muteSurplus() {
    m_ranking.clear();
    for (size_t i = 0; i < m_voices.size(); ++i)
        if (m_voices[i]->loudness() > 0) m_ranking.push_back(i);
    if (m_ranking.size() <= maxHeard) return;
    // Lower priority numbers win, then louder voices, then older ones.
    const auto rank = [&](size_t i) { return std::tuple(m_voices[i]->priority, -m_voices[i]->loudness(), i); };
    std::ranges::nth_element(m_ranking, m_ranking.begin() + ptrdiff_t(maxHeard), {}, rank);
    for (size_t i = maxHeard; i < m_ranking.size(); ++i) m_voices[m_ranking[i]]->mute();
}

}  // namespace sound
