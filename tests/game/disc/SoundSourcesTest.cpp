/*
 * Writes small sound sources, builds them and listens to the result: pitch, loudness, seams and
 * reported mistakes are measured on the samples themselves. Make turns a text into files and keeps
 * the first mistake, and Hear takes the samples out of a plain wave for the tests to measure. The
 * last test goes further and makes a disc, to see which sounds end up inside a zone and which stay
 * files of their own.
 */
#include <algorithm>
#include <cmath>
#include <fstream>

#include "tests/Machine.h"
#include "tools/discgen/Disc.h"
#include "tools/discgen/sounds/SoundLibrary.h"
#include "tools/discgen/source/Output.h"
#include "tools/discgen/source/Sources.h"

namespace {

using discgen::kSoundRate;

class SoundSources : public Machine {
protected:
    void Put(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(discPath("sources/" + name).parent_path());
        std::ofstream(discPath("sources/" + name), std::ios::binary) << text;
    }

    // Keeps the first mistake.
    discgen::SoundLibrary::Files Make(const std::string& text, bool plain) {
        // Makers and a phrase that the texts of the tests can use without defining them. They have
        // a file of their own, so the line numbers in all.sound are those of the test's text.
        Put("sounds/band.sound",
            "maker bar { ring 1 1 0.4 }\nmaker long { ring 1 1 2 }\nmaker knock { hit 1 0.01 900 0.004 }\n"
            "phrase up \"a4 . a5 .\"");
        Put("sounds/all.sound", text);
        discgen::Sources sources(discPath("sources"));
        const discgen::SoundLibrary library(sources);
        // Read only after the library is built, since building it is what finds the mistakes.
        m_mistake = sources.GetErrors().empty() ? "" : sources.GetErrors().front();
        return plain ? library.WriteWaves() : library.WriteProjects();
    }

    // One side of the wave, from -1 to 1.
    std::vector<float> Hear(const std::string& text, const std::string& name, size_t channels) {
        constexpr size_t kHeader = 44;
        const std::vector<uint8_t> file = Make(text, true).at(name + ".wav");
        std::vector<float> samples;
        // Steps over whole frames and takes the first channel of each, two bytes with the low one
        // first. The bytes 00 C0 become -16384, which is -0.5. The cast to 16 bits gives the sign.
        for (size_t i = kHeader; i < file.size(); i += 2 * channels)
            samples.push_back(float(int16_t(file[i] | file[i + 1] << 8)) / 32768);
        return samples;
    }

    std::string m_mistake;
};

// Counts how often the wave rises through zero within 0.2 s; times 5 that is hertz. A tone of 440
// rises 88 times. One rise more or less makes 5 Hz, which is why the tests allow 6. The samples
// must reach beyond the end of that span.
float HertzAt(const std::vector<float>& samples, double seconds) {
    int rises = 0;
    for (size_t i = discgen::FramesOf(seconds); i < discgen::FramesOf(seconds + 0.2); ++i)
        rises += samples[i] < 0 && samples[i + 1] >= 0;
    return float(rises) * 5;
}

}  // namespace

TEST_F(SoundSources, NotesComeAtTheirTimeAndPitch) {
    // The tune is one bar of a second, so its third step begins at 0.5 s. "key 2" with "up -12"
    // moves a4 by -10 semitones, from 440 to 247. In Am-G the "3" is first c5 and then b4, 523 and
    // 494. "key 5" makes the chords Dm and C, so root and fifth are d4 and g4, 294 and 392.
    const struct {
        const char *words, *part;
        float first, second;  // at 0 and 0.5 s
    } cases[] = {{"", "{ play up }", 440, 880},
                 {"key 2", "up -12 { play up }", 247, 494},
                 {"", "low 4 { each \"3 . 3 .\" }", 523, 494},
                 {"key 5", "low 4 { play \"1 . 5, .\" }", 294, 392},
                 {"key 5", "close 4 { play \"1 . 5, .\" }", 440, 659},
                 {"takes 2", "{ either up \"c5 . e5! .\" }", 523, 659}};
    for (const auto& [words, part, first, second] : cases) {
        const std::string tune =
            std::string("music m steps 4 once 0 room 0 1 ") + words + " { chords Am-G; part bar 1 ";
        // With takes each one gets its own file, and the second take plays the second phrase of
        // "either".
        const std::vector<float> samples =
            Hear(tune + part + " }", tune.find("takes") == tune.npos ? "m/m" : "m/m.2", 2);
        ASSERT_EQ(samples.size(), size_t{kSoundRate}) << part;
        EXPECT_NEAR(HertzAt(samples, 0.01), first, 6) << part;
        EXPECT_NEAR(HertzAt(samples, 0.51), second, 6) << part;
    }
}

TEST_F(SoundSources, AKnockIsAsLoudAsItIsAskedToBeAndLeavesRoom) {
    const std::vector<float> samples = Hear("group g { sound s loud 0 { knock 0 c5 0.1; bar 0 c5 0.01 } }", "g/s", 1);
    double power = 0;
    // The mean of the squares over the first tenth of a second, where the knock is.
    for (size_t i = 0; i < kSoundRate / 10; ++i) power += samples.at(i) * samples[i] * 10 / kSoundRate;
    EXPECT_NEAR(10 * std::log10(power), -21, 0.5);
    EXPECT_LE(std::ranges::max(samples), 0.5f);
    // A wave that ended on another value would click.
    EXPECT_EQ(samples.back(), 0);
}

TEST_F(SoundSources, ALoopRingsOnOverItsSeam) {
    const std::vector<float> samples = Hear("group g { sound s loops 0.5 { long 0.3 a3 1 } }", "g/s", 1);
    // The note starts at 0.3 and rings on past the loop's end at 0.5. What is left of it must
    // sound at the beginning, so 220 Hz is heard at 0.05 s, before the note itself starts. The
    // wave goes on behind the seam, which lets the steps be measured across it.
    const size_t end = kSoundRate / 2;
    float step = 0;
    for (size_t i = end - 200; i < end + 200; ++i) step = std::max(step, std::abs(samples[i + 1] - samples[i]));
    EXPECT_NEAR(HertzAt(samples, 0.05), 220, 6);
    EXPECT_LT(step, 0.005f);
    EXPECT_EQ(samples.front(), 0);
}

TEST_F(SoundSources, SameSourcesSameBytesAlsoWhenPacked) {
    // Scattered knocks are the hard case: their places must come out the same each time.
    const std::string text = "streamed g { sound s loops 11 { scatter 5 knock \"c5\" 0 11 1 1 } }";
    EXPECT_TRUE(Make(text, false) == Make(text, false));
}

TEST_F(SoundSources, MistakesAreNamedWithTheirPlace) {
    const struct {
        const char *text, *mistake;
    } cases[] = {
        {"maker m { ring 1 1 0 }", "1: \"0\" is too small"},
        {"maker bar { ring 1 1 1 }", "1: \"bar\" is there twice"},
        {"group g { sound s { drum 0 c5 1 } }", "1: there is no maker \"drum\""},
        {"group g { sound s {\nbar 0 h5 1 } }", "2: \"h5\" is no note, chord or phrase"},
        {"group g { sound s {} }", "1: nobody plays in \"s\""},
        {"group g { sound s like t }", "1: \"t\" must stand above, in the same group"},
        {"group g category Loud {}", "1: \"group\" doesn't know \"Loud\""},
        {"music m { chords C7 }", "1: \"C7\" is no chord"},
        {"music m { chords C\npart bar 1 { play up } }", "2: the part has 4 steps, and the tune 8"},
        {"music m { chords C; part bar 1 { each \"\" } }", "1: \"each\" wants the steps of one bar"},
    };
    for (const auto& [text, mistake] : cases) {
        Make(text, true);
        EXPECT_EQ(m_mistake, std::string("sounds/all.sound:") + mistake);
    }
}

TEST_F(SoundSources, AStreamGetsTheGroupsThatItNames) {
    const std::string made = discPath("made").string();
    // The sounds are built beforehand into a folder, from which MakeDisc takes them.
    discgen::WriteFiles(made.c_str(), Make("group Doors { sound slam { knock 0 c5 1 } }\n"
                                           "streamed Far { sound bell { long 0 c5 1 } }",
                                           false));
    Put("disc.txt", "loose { streams zones; sounds streamed }");
    Put("palette.txt", "");
    Put("messages.txt", "");
    Put("data/bootmenu.xml", "<bootmenu/>");
    Put("schema/all.txt", "class Door { 0 slams sound; 1 plays music }");
    // Doors is a plain group, so its sound is embedded in the zone that names it. Far is streamed
    // and stays outside, whether one of its sounds or the whole group is named.
    const struct {
        const char *attributes, *mistake;
        bool embeds;
    } cases[] = {{"slams Doors/slam", "", true},
                 {"slams Far/bell; plays Far.snd", "", false},
                 {"slams Doors/slum", "zones/Air.ent:1: the disc has no sound \"Doors/slum\"", false},
                 {"plays Doors.snd", "zones/Air.ent:1: the disc has no music \"doors.snd\"", false}};
    for (const auto& [attributes, mistake, embeds] : cases) {
        Put("zones/Air.ent", std::string("Door door { ") + attributes + " }");
        discgen::Disc disc = discgen::MakeDisc(discPath("sources"), made);
        EXPECT_EQ(disc.errors.empty() ? "" : disc.errors.front(), mistake);
        // Built from a range, the string keeps zero bytes, so the search covers the whole stream.
        // If a mistake left no stream, the lookup gives an empty one, in which nothing is found.
        const std::string stream(disc.files["Air"].begin(), disc.files["Air"].end());
        EXPECT_EQ(stream.find("rwID_AUDIODATA") != stream.npos, embeds) << attributes;
        EXPECT_TRUE(disc.files.contains("Far.snd"));
    }
}
