/*
 * Turns the class descriptions into a table by name, with the command, type and limits of each
 * attribute. Read adds the classes of all files and then looks up their bases; Add takes one class
 * apart, and ReadAttribute one numbered line of it. Find and GetAttributes hand out references and
 * pointers into that table, so the Schema must outlive their use.
 */
#include "tools/discgen/entities/Schema.h"

#include <algorithm>

#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

namespace {

constexpr const char* kTypes[] = {"real",  "int",  "flag",   "text",   "colour",  "vector", "choice", "hears",
                                  "sends", "zone", "stream", "string", "loading", "sound",  "music"};

// Number, name and type stand in this order. What follows may be mixed, except that "=" takes the
// rest of the line and so comes last. The section is that of the class around the line until "in"
// names another.
SchemaAttribute ReadAttribute(const Statement& statement, const std::string& section) {
    Words words(statement, 0);
    SchemaAttribute attribute;
    attribute.section = section;
    attribute.command = static_cast<uint32_t>(words.Int(0, 99999));
    attribute.name = words.Text("a name");
    attribute.type = words.Text("a type");
    if (std::ranges::find(kTypes, attribute.type) == std::end(kTypes)) {
        statement.Fail("there is no type \"" + attribute.type + "\"");
    }
    while (!words.IsFinished()) {
        if (words.Takes("needed")) {
            attribute.needed = true;
        } else if (words.Takes("in")) {
            attribute.section = words.Text("a class");
        } else if (words.Takes("names")) {
            attribute.names = words.Text("a kind of name");
        } else if (words.Takes("means")) {
            attribute.means = words.Text("a kind of name");
        } else if (words.Takes("with")) {
            attribute.with = words.Text("an attribute");
            attribute.withValue = words.Text("its value");
        } else if (words.Takes("positive")) {
            attribute.positive = true;
        } else if (words.Takes("several")) {
            attribute.several = true;
        } else if (words.Takes("x")) {
            attribute.count = words.Int(2, 1000);
        } else if (words.Takes("=")) {
            // Built like a line of a source, with the attribute's name in front: "2 seconds real =
            // 1.5" gives the statement "seconds 1.5". The value isn't held against the type here.
            Statement value{statement.place, {attribute.name}, {}};
            while (!words.IsFinished()) value.words.push_back(words.Text("a value"));
            attribute.value = value;
        } else if (attribute.type == "choice") {
            // Reached when none of the words above fits. "floor=1" is cut at 5 into "floor" and
            // "1", and these become a statement so that Words can read the number and check its
            // range.
            const std::string& choice = words.Text("a choice");
            const size_t equals = choice.find('=');
            if (equals == std::string::npos) statement.Fail("\"" + choice + "\": a choice has the form name=number");
            const Statement number{statement.place, {choice.substr(0, equals), choice.substr(equals + 1)}, {}};
            attribute.choices[number.Head()] = Words(number).Int(-1, 99999);
        } else {
            words.Refuse();
        }
    }
    return attribute;
}

}  // namespace

Schema Schema::Read(Sources& sources) {
    Schema schema;
    for (const std::string& file : sources.List("schema", ".txt")) {
        // The outer Try is there for Parse, the inner one for a single class.
        sources.Try([&] {
            for (const Statement& statement : sources.Parse(file)) sources.Try([&] { schema.Add(statement); });
        });
    }
    // Bases wait until all files are in, since a class may stand before its base or in another
    // file.
    for (const auto& [name, schemaClass] : schema.m_classes) {
        for (const std::string& base : schemaClass.bases) sources.Try([&] { schema.Find(base, schemaClass.source); });
    }
    return schema;
}

void Schema::Add(const Statement& statement) {
    if (statement.Head() != "class") statement.Fail("a schema is made of classes");
    Words words(statement);
    SchemaClass schemaClass;
    schemaClass.name = words.Text("a name");
    schemaClass.source = statement;
    if (words.Takes(":")) {
        while (!words.IsFinished()) schemaClass.bases.push_back(words.Text("a base"));
    }
    words.End();
    for (const Statement& line : statement.block) {
        Words rule(line);
        // `rule` begins behind the first word, so it takes a second Words, from 0, to see whether
        // the line starts with a command's number.
        if (Words(line, 0).IsNumber()) {
            schemaClass.attributes.push_back(ReadAttribute(line, schemaClass.name));
            continue;
        }
        if (line.Head() == "once") {
            schemaClass.once = true;
        } else if (line.Head() == "first") {
            schemaClass.first = true;
        } else if (line.Head() == "stands") {
            schemaClass.stands = true;
        } else if (line.Head() == "after") {
            schemaClass.after.push_back(rule.Text("a class"));
        } else if (line.Head() == "state") {
            schemaClass.states.push_back(rule.Text("a state"));
        } else if (line.Head() == "wants") {
            schemaClass.wants.push_back(rule.Text("a type of resource"));
        } else {
            line.Fail("a class has no \"" + line.Head() + "\"");
        }
        rule.End();
    }
    // Stored last, so that a class with a faulty line doesn't get in half read. Of two with the
    // same name the first stays.
    if (!m_classes.emplace(schemaClass.name, schemaClass).second) statement.Fail(schemaClass.name + " is there twice");
}

const SchemaClass& Schema::Find(const std::string& name, const Statement& user) const {
    const auto found = m_classes.find(name);
    if (found == m_classes.end()) user.Fail("the schema has no class " + name);
    return found->second;
}

// Goes depth first: the first base with all that it inherits, then the next. A base reached in two
// ways is listed twice. Pass a class that lasts, such as one from Find, because the result points
// at its attributes.
std::vector<const SchemaAttribute*> Schema::GetAttributes(const SchemaClass& schemaClass) const {
    std::vector<const SchemaAttribute*> attributes;
    for (const SchemaAttribute& attribute : schemaClass.attributes) attributes.push_back(&attribute);
    for (const std::string& base : schemaClass.bases) {
        const auto found = m_classes.find(base);
        if (found == m_classes.end()) continue;  // reported when the schema was read
        const std::vector<const SchemaAttribute*> inherited = GetAttributes(found->second);
        attributes.insert(attributes.end(), inherited.begin(), inherited.end());
    }
    return attributes;
}

}  // namespace discgen
