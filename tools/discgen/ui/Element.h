// An element of a window while the tool works on it. It knows the line of the window that brought it in.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/discgen/source/Statement.h"

namespace discgen {

struct Element {
    std::string name;
    Place place;
    std::vector<std::pair<std::string, std::string>> attributes = {};
    std::vector<Element> children = {};
    std::string part = {};  // "file:line" where it stands, when that is in a part

    const std::string* Find(std::string_view attribute) const;
    std::string Get(std::string_view attribute, std::string_view otherwise = "") const;
    std::optional<std::string> Take(std::string_view attribute);  // removes it
    void Set(std::string_view attribute, std::string value);
    void SetDefault(std::string_view attribute, std::string value);
    Element& Add(std::string childName, std::vector<std::pair<std::string, std::string>> childAttributes = {});
    [[noreturn]] void Fail(const std::string& text) const;

    // Itself and all below it, in the order of the file.
    template <class Visit>
    void ForAll(const Visit& visit) {
        visit(*this);
        for (Element& child : children) child.ForAll(visit);
    }
    template <class Visit>
    void ForAll(const Visit& visit) const {
        visit(*this);
        for (const Element& child : children) child.ForAll(visit);
    }
};

Element ParseElement(const std::string& text, const std::string& file);
std::string WriteElement(const Element& root);
std::vector<std::string> SplitList(std::string_view list, char separator = ' ');  // without empty items

}  // namespace discgen
