/*
 * Feeds short texts to the parser and checks what ParseTag answers, how attributes are read and
 * that reading ends. The parser works like a cursor: a call of ParseTag moves to the next tag, and
 * the questions about names and attributes then concern that tag until the next call. Reset takes
 * the cursor back to the start of the same text.
 */
#include "game/misc/XmlParser.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

namespace {

// The result of each call of ParseTag up to the first that isn't a tag.
std::string Results(const char* text, bool validate = true) {
    XmlParser xml(text, validate);
    std::string results;
    XmlParser::eResult result;
    do {
        result = xml.ParseTag();
        // The results become digits, so a whole run fits into one string: 0 is eTag, on which the
        // loop goes on, and the last digit is the result that ended it.
        results += static_cast<char>('0' + result);
    } while (result == XmlParser::eTag);
    return results;
}

}  // namespace

TEST(XmlParser, Results) {
    struct {
        const char* text;
        const char* results;
    } cases[] = {
        {"", "1"},
        {"no tags", "1"},
        {"<?xml version=\"1.0\"?><!-- <a> --><!DOCTYPE a><a>text<b x='1'/></a> ", "00001"},
        {"<a x=1>", "2"},
        {"<a x=\"1>", "2"},
        {"<a", "2"},
        {"< >", "2"},
        {"<!-- open", "2"},
        {"</a>", "4"},
        {"<a></b>", "05"},
    };
    for (const auto& [text, results] : cases) EXPECT_EQ(Results(text), results) << text;
    // Without validation the closing tag needn't match, so b passes as a second tag and the end
    // follows.
    EXPECT_EQ(Results("<a></b>", false), "001");

    std::string deep;
    for (int i = 0; i < 257; ++i) deep += "<a>";
    // The parser keeps track of 256 open tags; the 257th gets a result of its own instead of being
    // entered.
    EXPECT_EQ(Results(deep.c_str()), std::string(256, '0') + "3");
}

TEST(XmlParser, TagsAndAttributes) {
    XmlParser xml(
        R"(<level name="Air \"One\"" number="-12" colour="0xFF00ff80" speed = "1.5" on="tr" off="" far="no"/>)");
    ASSERT_EQ(xml.ParseTag(), XmlParser::eTag);
    EXPECT_TRUE(xml.IsOpeningTag("level"));
    EXPECT_FALSE(xml.IsClosingTag("level"));

    char text[12];
    EXPECT_TRUE(xml.GetAttributeString("name", text, sizeof text));
    EXPECT_STREQ(text, "Air \"One\"");
    // Six places hold five characters and the terminator, so the value is cut behind its first
    // inner quotation mark.
    EXPECT_TRUE(xml.GetAttributeString("name", text, 6));
    EXPECT_STREQ(text, "Air \"");
    // An attribute must match by its whole name, and a failed search empties the buffer rather
    // than leaving the old text.
    EXPECT_FALSE(xml.GetAttributeString("nam", text, sizeof text));
    EXPECT_STREQ(text, "");

    int number = 7;
    unsigned colour = 0;
    float speed = 0;
    EXPECT_FALSE(xml.GetAttributeInt("absent", number));
    // A missing attribute leaves the variable alone, so callers can put their default there first.
    EXPECT_EQ(number, 7);
    EXPECT_TRUE(xml.GetAttributeInt("number", number) && xml.GetAttributeUnsignedInt("colour", colour) &&
                xml.GetAttributeFloat("speed", speed));
    EXPECT_EQ(number, -12);
    EXPECT_EQ(colour, 0xFF00FF80u);
    EXPECT_EQ(speed, 1.5f);

    bool on = false, off = true, far = true;
    EXPECT_TRUE(xml.GetAttributeBool("on", on) && xml.GetAttributeBool("off", off) && xml.GetAttributeBool("far", far));
    EXPECT_TRUE(on);
    EXPECT_FALSE(off);
    EXPECT_FALSE(far);

    // A tag that closes itself is reported twice, first as opening and then as closing, and the
    // closing half has no attributes.
    ASSERT_EQ(xml.ParseTag(), XmlParser::eTag);
    EXPECT_TRUE(xml.IsClosingTag("level"));
    EXPECT_FALSE(xml.GetAttributeInt("number", number));
    EXPECT_EQ(xml.ParseTag(), XmlParser::eEnd);
    xml.Reset();
    EXPECT_EQ(xml.ParseTag(), XmlParser::eTag);
    // Unlike attributes, a tag also answers to the beginning of its name.
    EXPECT_TRUE(xml.IsOpeningTag("lev"));
}

// Wherever a text is cut off, reading comes to an end inside it, also for who ignores what is malformed.
TEST(XmlParser, CutAtEveryByte) {
    const std::string whole = "<?x?><!--c--><a b=\"1\\\"\" c='2'><d/>text</a>";
    for (size_t length = 0; length < whole.size(); ++length) {
        const std::unique_ptr<char[]> text(new char[length + 1]());  // a block of its own, with nothing behind
        whole.copy(text.get(), length);
        XmlParser xml(text.get());
        int calls = 0;
        while (xml.ParseTag() != XmlParser::eEnd) ASSERT_LT(++calls, 20) << text.get();
    }
}
