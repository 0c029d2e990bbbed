/*
 * Checks how arguments become options, an error text or a call for help. The arguments are read
 * together with --zone, an option that the program adds to those of the host. An error is returned
 * as text and does not end the program; an empty text means that everything was understood.
 */
#include "platform/host/Options.h"

#include <gtest/gtest.h>

namespace {

host::CommandLine read(const std::vector<std::string>& arguments) {
    // Static because the entry below holds its address, which has to outlive the call.
    static std::string zone;
    return host::readCommandLine(arguments, {{"--zone", "NAME", "begins in this zone", &zone}});
}

TEST(OptionsOfTheCommandLine, SetWhatTheySay) {
    // The name has a colon of its own, so the argument must be split at its first one: 59 is the
    // frame and all the rest is the file.
    const std::string picture = testing::TempDir() + "a:b.png";
    const host::CommandLine line = read({"--disc", "/", "--language", "dutch", "--aspect", "4:3", "--lines", "528",
                                         "--pad1-player", "2", "--frames", "60", "--virtual-time", "--screenshot",
                                         "0:" + picture, "--screenshot", "59:" + picture, "--no-draw"});
    EXPECT_EQ(line.error, "");
    const host::Options& options = line.options;
    EXPECT_EQ(options.disc, "/");
    EXPECT_EQ(options.language, host::Language::Dutch);
    EXPECT_TRUE(!options.wide && options.lines == 528 && options.pad1Player == 2 && options.frames == 60);
    EXPECT_TRUE(options.virtualTime && !options.draw && !options.fullscreen);
    ASSERT_EQ(options.screenshots.size(), 2);
    EXPECT_EQ(options.screenshots[1].frame, 59);
    EXPECT_EQ(options.screenshots[1].file, picture);
}

TEST(OptionsOfTheCommandLine, SayInOneLineWhatIsWrong) {
    // The cases cover unknown words, a missing value, values outside their set, trailing letters
    // as in 9x, and paths that can't be opened. Where a value is refused, the text names the
    // option and quotes the value as it was given.
    const struct {
        std::vector<std::string> arguments;
        std::string error;
    } cases[] = {
        {{"--zones", "A"}, "Unknown option --zones (--help lists them)"},
        {{"level.xml"}, "Unknown option level.xml (--help lists them)"},
        {{"--no-draw", "--zone"}, "--zone needs NAME"},
        {{"--lines", "500"}, "--lines: \"500\" is neither 480 nor 528"},
        {{"--frames", "0"}, "--frames: \"0\" is not a number of frames"},
        {{"--frames", "9x"}, "--frames: \"9x\" is not a number of frames"},
        {{"--language", "latin"}, "--language: \"latin\" is not english, french, italian, german, spanish or dutch"},
        {{"--disc", "/nowhere"}, "--disc: \"/nowhere\" is not a folder that can be read"},
        {{"--input", "/"}, "--input: \"/\" cannot be read"},
        {{"--trace", "/nowhere/trace"}, "--trace: \"/nowhere/trace\" cannot be written"},
        {{"--screenshot", "shot.png"}, "--screenshot: \"shot.png\" is not N:FILE.png"},
        {{"--screenshot", "5:"}, "--screenshot: \"5:\" cannot be written"},
    };
    for (const auto& [arguments, error] : cases) EXPECT_EQ(read(arguments).error, error);
}

TEST(OptionsOfTheCommandLine, HelpListsThoseOfTheProgramToo) {
    EXPECT_TRUE(read({"--no-draw", "--help"}).help);
    // The entry needs no place for its value, as the help only prints it.
    const std::string text = host::helpText({{"--zone", "NAME", "begins in this zone", nullptr}});
    EXPECT_NE(text.find("\n  --zone NAME           begins in this zone\n"), std::string::npos);
}

}  // namespace
