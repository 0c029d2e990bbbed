/*
 * Reads a small table through the line reader and converts single cells, mostly with input that is
 * empty, malformed or too large. A line has to be read before its columns hold anything.
 */
#include <gtest/gtest.h>

#include <string>

#include "game/QuorveFrameWork/Files/CReader.h"
#include "game/misc/cCsvReader.h"

TEST(Csv, LinesAndColumns) {
    const std::string text = "Name,Volume,Count\r\nWater,0.5,3\n,,\n\nlast,1e9,99999999999";
    const std::vector<char> buffer(text.begin(), text.end());  // without a terminator
    CSV::CReader csv(buffer.data(), static_cast<uint32_t>(buffer.size()));
    const char* name;
    float volume;
    int count;
    // Before the first ReadLine a column gives an empty string, not a null pointer.
    csv.Get(0, name);
    EXPECT_STREQ(name, "");

    const struct {
        int columns;
        const char* name;
        float volume;
        // An empty line counts as one empty column, and columns it lacks read as "" or 0. Text in
        // a number column gives 0, and 99999999999 is held at INT32_MAX.
        int count;
    } lines[] = {{3, "Name", 0, 0}, {3, "Water", 0.5f, 3}, {3, "", 0, 0}, {1, "", 0, 0}, {3, "last", 1e9f, INT32_MAX}};
    for (const auto& line : lines) {
        EXPECT_EQ(csv.ReadLine(), line.columns);
        csv.Get(0, name);
        csv.Get(1, volume);
        csv.Get(2, count);
        EXPECT_STREQ(name, line.name);
        EXPECT_EQ(volume, line.volume);
        EXPECT_EQ(count, line.count);
    }
    EXPECT_EQ(csv.ReadLine(), -1);
    EXPECT_EQ(csv.ReadLine(), -1);
}

TEST(Csv, Cells) {
    EXPECT_TRUE(cCsvReader::ReadBool("yes") && cCsvReader::ReadBool("1"));
    // The match is exact and minds the case; null counts as false.
    EXPECT_FALSE(cCsvReader::ReadBool("Yes") || cCsvReader::ReadBool("true") || cCsvReader::ReadBool(nullptr));
    EXPECT_EQ(cCsvReader::ReadFloat("2.5x"), 2.5f);
    EXPECT_EQ(cCsvReader::ReadFloat("x"), 0);
}
