/*
 * Gives out rows of a shader's uniform array on demand, records them as slots, and puts texts
 * together from patterns.
 */
#include "platform/gx/ShaderPart.h"

namespace gx {

// The size counts only in the first call for a kind and index. If Clip takes 4 rows and Eye then
// 3, Eye's row 1 is "V[5]".
std::string ShaderPart::get(char array, Slot::Kind kind, int index, int size, int row) {
    const std::string name(1, array);
    for (const Slot& slot : slots) {
        if (slot.kind == kind && slot.index == index) return fill("%[%]", name, slot.at + row);
    }
    slots.push_back({kind, uint8_t(index), uint8_t(rows)});
    rows += size;
    return fill("%[%]", name, rows - size + row);
}

std::string ShaderPart::declaration(char array, const char* type) const {
    // Call it after the last get, as rows still grows until then.
    return rows ? fill("uniform % %[%];\n", type, std::string(1, array), rows) : "";
}

// Needs one text for each percent sign; signs within an inserted text are left alone.
std::string fillPattern(std::string_view pattern, const std::string* texts) {
    std::string result;
    for (char letter : pattern) {
        if (letter == '%')
            result += *texts++;
        else
            result += letter;
    }
    return result;
}

}  // namespace gx
