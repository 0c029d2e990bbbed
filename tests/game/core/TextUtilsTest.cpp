/*
 * Pins down the text helpers at their edges: copies cut to fit a small buffer, null input, one
 * cached address per distinct text, and exact values for printed GUIDs and random numbers.
 */
#include "game/misc/TextUtils.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "game/QuorveFrameWork/RWSGUID.h"
#include "game/misc/Rand.h"

TEST(TextUtils, CopiesStayInTheirBuffers) {
    using namespace RWS::Utils;
    char narrow[4];
    SafeStringCopy(narrow, "abcdef", sizeof narrow);
    EXPECT_STREQ(narrow, "abc");
    char16_t wide[4];
    Char2WCHAR("\xE9 cdef", wide, 4);
    EXPECT_EQ(std::u16string(wide), u"\u00E9 c");
    // U+4E00 doesn't fit in one narrow character and arrives as a question mark; with the c behind
    // it and the terminator, the four places are full.
    WCHAR2Char(u"a\u4E00cdef", narrow, 4);
    EXPECT_STREQ(narrow, "a?c");

    const std::unique_ptr<char16_t[]> whole(Char2WCHAR("whole", nullptr, 0));
    EXPECT_EQ(std::u16string(whole.get()), u"whole");
    EXPECT_TRUE(!Char2WCHAR(nullptr, nullptr, 0) && !CopyString(nullptr));
}

TEST(TextUtils, EqualTextsAreCachedOnce) {
    const std::string text = "a text that is long enough for the heap";
    const char* cached = RWS::SHUtils::CacheString(text.c_str());
    EXPECT_NE(cached, text.c_str());
    // The argument is a temporary copy at another address, so equal pointers show that the cache
    // compares contents.
    EXPECT_EQ(cached, RWS::SHUtils::CacheString(std::string(text).c_str()));
    EXPECT_EQ(RWS::SHUtils::CacheString(nullptr), nullptr);
}

// Both enter saved games or recorded runs.
TEST(TextUtils, StableValues) {
    char text[33];
    RWS::GUIDToStr(text, sizeof text, {{0xABCDEF, 1, 0xFFFFFFFF, 0x10}});
    EXPECT_STREQ(text, "00ABCDEF00000001FFFFFFFF00000010");

    RWS::g_randState = 1;
    EXPECT_EQ(RWS::Rand(), 16838);
    EXPECT_EQ(RWS::Rand(), 5758);
}
