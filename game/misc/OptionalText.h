// A text that may be missing, which isn't the same as empty: a zone without a filter uses its own.
#pragma once

#include <optional>
#include <string>

struct OptionalText : std::optional<std::string> {
    OptionalText(const char* text = nullptr) {
        if (text) emplace(text);
    }
    const char* Get() const { return has_value() ? (*this)->c_str() : nullptr; }
};
