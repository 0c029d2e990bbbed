/*
 * Pins the string hashes to fixed numbers, because data written earlier is looked up by them and a
 * changed result would no longer match. Limits, null and bytes above 127 are covered too, as is
 * the report of two names that share a hash.
 */
#include "game/misc/StringHash.h"

#include <string>

#include <gtest/gtest.h>

// Archives, string tables and saved games hold these numbers.
TEST(StringHash, ValuesOfFiles) {
    EXPECT_EQ(UTILS::GetStringHashCI("Root"), 0x002E2C26u);
    EXPECT_EQ(UTILS::GetStringHashCI("DataTriggers"), 0x3F65249Bu);
    EXPECT_EQ(UTILS::GetStringHash("Root"), 0x7C8BED89u);
    EXPECT_EQ(Locale::GenerateHash("remote_disconnected"), 0x99F12B7Au);
    EXPECT_EQ(Locale::GenerateHash("Nunchuk_Disconnected"), 0x7205BA9Eu);
    EXPECT_EQ(RWS::GenerateUIntIdFromString("ab"), (0x61u << 1) ^ 0x62u);
}

TEST(StringHash, LimitsAndSignedBytes) {
    EXPECT_EQ(UTILS::GetStringHash("Root.more", 4), UTILS::GetStringHash(UTILS::hsPlova, "Root"));
    EXPECT_EQ(UTILS::GetStringHashCI("rOOTs", 4), UTILS::GetStringHashCI("Root"));
    // The byte counts as signed: 0xE9 is -23, added to the start value 5381 times 33.
    EXPECT_EQ(UTILS::GetStringHash("\xE9"), 5381u * 33 - 23);
    EXPECT_EQ(Locale::GenerateHash("\xE9"), 0xFFFFFFE9u);
    // Ignoring case clears bit 0x20, which turns 0xE9 into 0xC9 before the sign is extended.
    EXPECT_EQ(UTILS::GetStringHashCI("\xE9"), 0xFFFFFFC9u);
    // Null gives 0, while an empty string gives the start value, so the two stay distinct.
    EXPECT_EQ(UTILS::GetStringHash(nullptr), 0u);
    EXPECT_EQ(UTILS::GetStringHash(""), 5381u);
}

TEST(StringHash, Comparison) {
    EXPECT_TRUE(UTILS::StringsEqualCI("SmallFont", "Smallfont"));
    EXPECT_FALSE(UTILS::StringsEqual("SmallFont", "Smallfont"));
    EXPECT_FALSE(UTILS::StringsEqualCI("Small", "SmallFont"));
    // The limit of 5 ends the comparison before the longer name goes on.
    EXPECT_TRUE(UTILS::StringsEqualCI("SMALL", "SmallFont", 5));
    EXPECT_TRUE(UTILS::StringsEqual(nullptr, nullptr));
    EXPECT_FALSE(UTILS::StringsEqual("", nullptr));
}

TEST(StringHash, TwoNamesWithOneHashAreReportedWithinTheirFamily) {
    testing::internal::CaptureStderr();
    const std::string first = "ButtonAz";  // not known at compile time
    const uint32_t hash = UTILS::GetStringHash(UTILS::hsPlova, first.c_str());
    // Both endings add the same: 'A' * 33 + 'z' is 2267, and so is 'B' * 33 + 'Y'. No family is
    // given here, so nothing is reported yet.
    EXPECT_EQ(UTILS::GetStringHash("ButtonBY"), hash);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    // Fetching the captured text ended the capture, so it has to be started again.
    testing::internal::CaptureStderr();
    UTILS::GetStringHash(UTILS::hsPlova, "ButtonBY");
    EXPECT_NE(testing::internal::GetCapturedStderr().find("\"ButtonBY\" and \"ButtonAz\""), std::string::npos);
}
