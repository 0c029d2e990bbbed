/*
 * Checks the small text expressions that change and test saved numbers. ApplyArithmeticExpression
 * works on a plain int, UpdateDataValue and EvaluateCondition apply such texts to a key in a group
 * of the save, and ParseArithmeticExpression checks a text and strips its spaces.
 */
#include "game/PersistantData/Expressions.h"

#include <gtest/gtest.h>

#include <climits>
#include <string>

#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"

using namespace PersistantData;

namespace {

TEST(DataExpressions, ChangeNumbers) {
    const struct {
        // A leading sign is an operator, so "-5" subtracts while "=-5" sets. Division rounds
        // towards zero (-7 / 2 is -3), and a zero or unreadable divisor leaves the number alone.
        // Results wrap around, but an operand too long for an int stops at INT_MAX.
        const char* expression;
        int before, after;
    } kCases[] = {
        {"+5", 2, 7},
        {"-5", 2, -3},
        {"*3", -4, -12},
        {"/2", -7, -3},
        {"7", 2, 7},
        {"=7", 2, 7},
        {"=-5", 2, -5},
        {"", 2, 0},
        {"/0", 2, 2},
        {"/x", 2, 2},
        {"+1", INT_MAX, INT_MIN},
        {"/-1", INT_MIN, INT_MIN},
        {"*2", INT_MAX, -2},
        {"=99999999999999999999", 0, INT_MAX},
        {"-99999999999999999999", 0, -INT_MAX},
    };
    for (const auto& c : kCases) EXPECT_EQ(ApplyArithmeticExpression(c.expression, c.before), c.after) << c.expression;
}

TEST(DataExpressions, TestAndChangeSavedValues) {
    Init();
    EXPECT_TRUE(EvaluateCondition("Key", "=0", "Box"));  // what was never written is 0
    EXPECT_FALSE(EvaluateCondition("Key", "!0", "Box"));
    EXPECT_TRUE(EvaluateCondition("Key", "", "Box"));
    // Testing a key must not create its group.
    EXPECT_EQ(GetSaveRoot(ESDG_Full)->GetChildren().GetSize(), 0u);

    // From nothing, 0 + 5 - 3 leaves the 2 that the conditions below are compared with.
    UpdateDataValue("Key", "+5", "trigger", "Box");
    UpdateDataValue("Key", "-3", "trigger", "Box");
    const std::pair<const char*, bool> kConditions[] = {{"<3", true},  {"<2", false}, {">1", true}, {">2", false},
                                                        {"!2", false}, {"=2", true},  {"2", true},  {"3", false}};
    for (const auto& [condition, holds] : kConditions) {
        EXPECT_EQ(EvaluateCondition("Key", condition, "Box"), holds) << condition;
    }
    // A null key or condition holds, even though the value is 2 and not 7.
    EXPECT_TRUE(EvaluateCondition(nullptr, "=7", "Box"));
    EXPECT_TRUE(EvaluateCondition("Key", nullptr, "Box"));
}

TEST(DataExpressions, AreCheckedAndFreedOfSpaces) {
    const struct {
        std::string text;
        bool sound;
        const char* compact;
    } kCases[] = {{" * 3 ", true, "*3"}, {"", true, ""}, {"<3", false, "<3"}, {"1a", false, "1a"}};
    // Each case is copied because the parser removes the spaces in the text it is given.
    for (auto c : kCases) {
        EXPECT_EQ(ParseArithmeticExpression(c.text.data()), c.sound);
        EXPECT_STREQ(c.text.c_str(), c.compact);
    }
}

}  // namespace
