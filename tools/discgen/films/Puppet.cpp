/*
 * Reads a "put" statement into a tree of puppets and draws that tree as it stands at a given
 * second. The constructor takes the first pose from the statement's own words and moves, rhythms
 * and pinned puppets from its block. Drawing changes none of this and works the pose out from the
 * time alone, so pictures can be made in any order. Each puppet hands its finished lay down to
 * those pinned to it.
 */
#include "tools/discgen/films/Puppet.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace discgen {

Puppet::Puppet(const Statement& statement, const std::map<std::string, Piece>& pieces) {
    Words words(statement);
    if (!words.Takes("nothing")) {
        const std::string& name = words.Text("a piece");
        if (!pieces.contains(name)) statement.Fail("there is no piece \"" + name + "\"");
        m_piece = &pieces.at(name);
    }
    // A span that is over at second 0 makes this the starting pose. It also means that m_moves is
    // never empty, which Add counts on.
    m_moves.push_back(TakeMove(words, {0, 0}));
    for (const Statement& line : statement.block) Add(line, pieces);
}

Puppet::Span Puppet::TakeSpan(Words& words) {
    constexpr float kLatest = 1000;
    const float from = words.Real(0, kLatest);
    return {from, words.Real(from, kLatest)};
}

Puppet::Move Puppet::TakeMove(Words& words, Span span) {
    constexpr float kFar = 10000, kLargest = 16;
    Move move{span};
    while (!words.IsFinished()) {
        if (words.Takes("at")) {
            move.goal[kX] = words.Real(-kFar, kFar);
            move.goal[kY] = words.Real(-kFar, kFar);
        } else if (words.Takes("turn")) {
            move.goal[kTurn] = words.Real(-10 * kFar, 10 * kFar);
        } else if (words.Takes("size")) {
            move.goal[kSize] = words.Real(0, kLargest);
        } else if (words.Takes("wide")) {
            move.goal[kWide] = words.Real(-kLargest, kLargest);
        } else if (words.Takes("opacity")) {
            move.goal[kOpacity] = words.Real(0, 1);
        } else if (words.Takes("evenly")) {
            move.evenly = true;
        } else {
            words.Refuse();
        }
    }
    return move;
}

void Puppet::Add(const Statement& statement, const std::map<std::string, Piece>& pieces) {
    const std::string& kind = statement.Head();
    Words words(statement);
    if (kind == "put") {
        m_pinned.emplace_back(statement, pieces);
    } else if (kind == "move") {
        const Span span = TakeSpan(words);
        // GetPose stops at the first move that hasn't begun, so a later one with an earlier
        // beginning would be missed.
        if (span.from < m_moves.back().span.from) statement.Fail("it begins before the move above it");
        m_moves.push_back(TakeMove(words, span));
    } else if (kind == "hop" || kind == "sway") {
        // Braces evaluate from left to right, which the order of the words needs. The lower limit
        // of the period keeps GetPose from dividing by 0.
        m_rhythms.push_back({TakeSpan(words), kind == "hop", words.Real(-1000, 1000), words.Real(0.05f, 1000)});
        words.End();
    } else {
        statement.Fail("a piece can't \"" + kind + "\"");
    }
}

bool Puppet::StandsStill() const {
    return m_moves.size() == 1 && m_rhythms.empty() && std::ranges::all_of(m_pinned, &Puppet::StandsStill);
}

Puppet::Pose Puppet::GetPose(float seconds) const {
    Pose pose{0, 0, 0, 1, 1, 1};
    for (const auto& [span, goal, evenly] : m_moves) {
        if (seconds < span.from) break;
        // A move of no length jumps to its goal, as the first test spares it the division. Moves
        // that overlap build on each other: this one starts from what those before it give at this
        // same second.
        float share = seconds >= span.to ? 1 : (seconds - span.from) / (span.to - span.from);
        // Eases in and out: a quarter of the time gives 0.25 * 0.25 * 2.5, about 0.16 of the way.
        if (!evenly) share *= share * (3 - 2 * share);
        for (int trait = 0; trait < kTraits; ++trait) {
            if (goal[trait]) pose[trait] = std::lerp(pose[trait], *goal[trait], share);
        }
    }
    for (const auto& [span, hops, reach, period] : m_rhythms) {
        if (seconds < span.from || seconds >= span.to) continue;
        const float phase = std::fmod((seconds - span.from) / period, 1.0f);
        if (hops) {
            // A parabola that peaks halfway through the period; y grows downwards, so a hop
            // subtracts. With a reach of 14, phase 0.25 lifts by 10.5.
            pose[kY] -= reach * 4 * phase * (1 - phase);
        } else {
            pose[kTurn] += reach * std::sin(2 * std::numbers::pi_v<float> * phase);
        }
    }
    return pose;
}

void Puppet::Draw(Picture& picture, float seconds, const Lay& below) const {
    const Pose pose = GetPose(seconds);
    const float angle = pose[kTurn] * std::numbers::pi_v<float> / 180;
    const float cosine = pose[kSize] * std::cos(angle), sine = pose[kSize] * std::sin(angle);
    // `wide` scales the piece's own x axis before the turn, so -1 mirrors it wherever it points.
    const Lay own{{pose[kX], pose[kY]}, {cosine * pose[kWide], sine * pose[kWide]}, {-sine, cosine}, pose[kOpacity]};
    const Lay lay = own.On(below);
    if (m_piece) picture.Draw(*m_piece, lay);
    for (const Puppet& pinned : m_pinned) pinned.Draw(picture, seconds, lay);
}

}  // namespace discgen
