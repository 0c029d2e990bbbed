// A change like "+1" or "= 0" as an attribute: checked, and rid of its spaces, when it is read.
#pragma once

#include <string>

namespace RWS {
class CAttributeCommand;
}

namespace Triggers {

class ArithmeticExpression {
public:
    void Read(const RWS::CAttributeCommand& command);
    const char* Get() const { return m_text.empty() ? nullptr : m_text.c_str(); }

private:
    std::string m_text;
};

}  // namespace Triggers
