/*
 * Fills a group of named properties from the words of a statement, guided by a table of fields,
 * and writes it into a node of a graph. Fallbacks and values without a word of their own come
 * first, in the table's order; then values led by words follow in any order until none are left. A
 * later value replaces an earlier one of the same property, which is how a source overrides a
 * fallback. Numbers, flags, choices and bones share one float, and the type kept beside it tells
 * AddTo how to write it.
 */
#include "tools/discgen/graphs/Properties.h"

#include <algorithm>
#include <ranges>

namespace discgen {

static float TakeYesOrNo(Words& words) {
    if (words.Takes("yes")) return 1;
    if (!words.Takes("no")) words.Refuse();
    return 0;
}

// With the choices "low mid high" the word "mid" gives 1. A number from 0 to 65535 is taken as it
// is, even beyond the last choice; a float holds all of these exactly.
static float TakeChoice(Words& words, std::string_view choices) {
    if (words.IsNumber()) return static_cast<float>(words.Int(0, 0xFFFF));
    float number = 0;
    for (const auto choice : std::views::split(choices, ' ')) {
        if (words.Takes(std::string_view(choice.begin(), choice.end()))) return number;
        ++number;
    }
    // Nothing is returned behind this, so Refuse must not come back.
    words.Refuse();
}

void Properties::ReadValue(const PropertyField& field, const Statement& statement, Words& words,
                           const Skeleton& skeleton) {
    const auto set = [&](float number) { Set(field.property, field.type, number); };
    switch (field.type) {
        case PropertyField::kReal:
            return set(words.IsNumber() ? words.Real() : TakeYesOrNo(words));
        case PropertyField::kFlag:
            return set(TakeYesOrNo(words));
        case PropertyField::kSwitch:
            // Read has taken the word already, and that it stood there is the whole value.
            return set(1);
        case PropertyField::kChoice:
            return set(TakeChoice(words, field.choices));
        case PropertyField::kBone:
            // FindBone gives a position in the skeleton, but what is stored is the tag of that
            // bone.
            return set(static_cast<float>(skeleton.GetBones()[skeleton.FindBone(words.Text("a bone"), statement)].tag));
        case PropertyField::kText:
            Set(field.property, field.type, 0, words.Text("a name"));
    }
}

void Properties::Read(std::span<const PropertyField> fields, const Statement& statement, Words& words,
                      const Skeleton& skeleton) {
    for (const PropertyField& field : fields) {
        if (field.fallback) {
            // The fallback is read like a source, as a statement of a single word at the same
            // place, so a bad one is reported there. It has no head, hence the start at word 0.
            const Statement given{statement.place, {field.fallback}, {}};
            Words fallback(given, 0);
            ReadValue(field, given, fallback, skeleton);
        } else if (!*field.word) {
            // Fields with neither word nor fallback need their values at the front, in the order
            // of the table.
            ReadValue(field, statement, words, skeleton);
        }
    }
    while (!words.IsFinished()) {
        // The search itself takes the word when it matches, so ReadValue goes on with the value
        // behind it.
        const auto field = std::ranges::find_if(
            fields, [&](const PropertyField& each) { return *each.word && words.Takes(each.word); });
        if (field == fields.end()) words.Refuse();
        ReadValue(*field, statement, words, skeleton);
    }
}

Properties& Properties::Set(const std::string& property, PropertyField::Type type, float number, std::string text) {
    m_values[property] = {type, number, std::move(text)};
    return *this;
}

float Properties::GetNumber(const std::string& property) const {
    const auto found = m_values.find(property);
    return found == m_values.end() ? 0 : found->second.number;
}

std::string Properties::GetText(const std::string& property) const {
    const auto found = m_values.find(property);
    return found == m_values.end() ? std::string() : found->second.text;
}

void Properties::AddTo(assets::KeskWriter::Node& node) const {
    assets::KeskWriter::Group& group = node.AddGroup(m_type);
    // The map yields the properties sorted by name, whatever the order of the table or the source.
    for (const auto& [name, value] : m_values) {
        switch (value.type) {
            case PropertyField::kReal:
                group.Float(name, value.number);
                break;
            case PropertyField::kFlag:
            case PropertyField::kSwitch:
                group.Bool(name, value.number != 0);
                break;
            case PropertyField::kChoice:
                group.Enum(name, static_cast<int32_t>(value.number));
                break;
            case PropertyField::kBone:
                group.Int(name, static_cast<int32_t>(value.number));
                break;
            case PropertyField::kText:
                group.Text(name, value.text);
        }
    }
}

}  // namespace discgen
