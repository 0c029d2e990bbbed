// Which elements the game knows, and their attributes.
//
//     element Image : Rectangle { Source texture; Visibility word Visible Hidden; holds one }
//     event Quit UI_Pause                  only these windows may send it
//
// Kinds: number, size (not below 0), whole, point, margin, colour, word with its choices, name, button (the name of
// one), event, texture, frame (a numbered texture), font, key (of a text) and sound.
#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <vector>

namespace discgen {

class Sources;

struct ValueKind {
    std::string name;
    std::vector<std::string> words = {};
};

struct ElementKind {
    std::map<std::string, ValueKind> attributes;
    size_t mostChildren = 0;
    bool isAbstract = false;
};

struct Vocabulary {
    std::map<std::string, ElementKind> elements;
    std::map<std::string, std::vector<std::string>> onlySenders;  // by event
};

Vocabulary ReadVocabulary(Sources& sources, const std::string& file);

}  // namespace discgen
