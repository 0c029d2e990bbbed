/*
 * Turns one sample per frame into its echo on both sides: three scatterers in a row blur it, then
 * four walls pass it round. The lines remember, so Answer wants the samples in order.
 */
#include "tools/discgen/sounds/Room.h"

#include <cmath>

namespace discgen {

Room::Room(float seconds) {
    // Primes, so that echoes seldom meet.
    constexpr size_t kScattererFrames[] = {151, 227, 373}, kWallFrames[] = {1051, 1361, 1709, 2129};
    for (size_t i = 0; i < m_scatterers.size(); ++i) m_scatterers[i].samples.resize(kScattererFrames[i]);
    for (size_t i = 0; i < m_walls.size(); ++i) {
        m_walls[i].samples.resize(kWallFrames[i]);
        // Down to 2^-10, about a thousandth, after these seconds: with 0.9, the shortest wall
        // keeps 0.78 each time round.
        m_walls[i].kept = std::exp2(-10 * static_cast<float>(kWallFrames[i]) / (seconds * kSoundRate));
    }
}

void Room::Line::Write(float sample) {
    samples[next] = sample;
    if (++next == samples.size()) next = 0;
}

Room::Echo Room::Answer(float sample) {
    constexpr float kScattered = 0.6f, kBright = 0.6f;
    constexpr float kFloor = 1e-12f;  // processors are slow with the tiny numbers that silence would end in
    sample = sample / 4 + kFloor;
    for (Line& line : m_scatterers) {
        const float old = line.Read(), fresh = sample + kScattered * old;
        line.Write(fresh);
        sample = old - kScattered * fresh;
    }
    float sum = 0;
    for (Line& wall : m_walls) sum += wall.dull += kBright * (wall.kept * wall.Read() - wall.dull);
    // A loop of its own, as sum needs all four walls first. Taking off half of it mixes them
    // without adding energy.
    for (Line& wall : m_walls) wall.Write(sample + wall.dull - sum / 2);
    return {m_walls[0].dull - m_walls[2].dull, m_walls[1].dull - m_walls[3].dull};
}

}  // namespace discgen
