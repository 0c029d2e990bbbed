// The makers and phrases that all sounds and tunes share.
#pragma once

#include <map>

#include "tools/discgen/sounds/Instrument.h"

namespace discgen {

struct Band {
    static constexpr char kFile[] = "sounds/band.sound";

    bool Add(const Statement& statement);  // false: it is neither a maker nor a phrase
    const Instrument& Find(const std::string& maker, const Statement& user) const {
        if (!instruments.contains(maker)) user.Fail("there is no maker \"" + maker + "\"");
        return instruments.at(maker);
    }

    std::map<std::string, Instrument> instruments;
    std::map<std::string, std::vector<std::string>> phrases;  // steps or chords
};

}  // namespace discgen
