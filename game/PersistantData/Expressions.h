// The small expressions by which level designers change and test saved whole numbers.
//
// A change is + - * / or = and a number, a condition < > ! or = and a number; without a sign "=" is meant, so that -5
// subtracts and =-5 assigns. The values lie in the full group.
#pragma once

namespace PersistantData {

// Take the spaces out of the text; false when it contains anything but digits and + - * / =.
bool ParseArithmeticExpression(char* expression);
bool ParseConditionalExpression(char* expression);

// name: the object's, for the designers' trace. A missing value counts as 0.
void UpdateDataValue(const char* key, const char* expression, const char* name, const char* container);
int ApplyArithmeticExpression(const char* expression, int value);
// True without a key or a condition.
bool EvaluateCondition(const char* key, const char* condition, const char* container);

}  // namespace PersistantData
