// A group of properties in a graph's file, and how the words of a statement fill it.
#pragma once

#include <span>

#include "tools/assets/motion/KeskWriter.h"
#include "tools/discgen/figures/Skeleton.h"

namespace discgen {

struct PropertyField {
    enum Type {
        kReal,    // also "yes" and "no"
        kFlag,    // "yes" or "no"
        kSwitch,  // true when its word stands there
        kText,
        kChoice,  // one of `choices`, or its number
        kBone,
    };
    const char* word;  // that stands before the value; empty: the value stands first, or is always `fallback`
    const char* property;
    Type type;
    const char* fallback = nullptr;  // as in a source
    const char* choices = "";        // from 0 on, parted by blanks
};

class Properties {
public:
    explicit Properties(std::string type) : m_type(std::move(type)) {}

    void Read(std::span<const PropertyField> fields, const Statement& statement, Words& words,
              const Skeleton& skeleton);
    Properties& Set(const std::string& property, PropertyField::Type type, float number, std::string text = {});

    const std::string& GetType() const { return m_type; }
    float GetNumber(const std::string& property) const;  // 0 and empty when it isn't there
    std::string GetText(const std::string& property) const;

    void AddTo(assets::KeskWriter::Node& node) const;

private:
    struct Value {
        PropertyField::Type type;
        float number;
        std::string text;
    };
    void ReadValue(const PropertyField& field, const Statement& statement, Words& words, const Skeleton& skeleton);

    std::string m_type;
    std::map<std::string, Value> m_values;
};

}  // namespace discgen
