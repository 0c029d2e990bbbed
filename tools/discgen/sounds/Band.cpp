/*
 * Files makers and phrases under their names and leaves other statements to the caller by
 * returning false.
 */
#include "tools/discgen/sounds/Band.h"

#include "tools/discgen/sounds/Playing.h"

namespace discgen {

bool Band::Add(const Statement& statement) {
    if (statement.Head() != "maker" && statement.Head() != "phrase") return false;
    Words words(statement);
    const std::string& name = words.Text("a name");
    bool isNew;
    if (statement.Head() == "maker") {
        isNew = instruments.emplace(name, Instrument(statement)).second;
    } else {
        std::vector<std::string> steps;
        while (!words.IsFinished()) {
            for (const std::string& step : SplitBars(words.Text("steps"))) steps.push_back(step);
        }
        isNew = phrases.emplace(name, std::move(steps)).second;
    }
    // emplace keeps the first of two alike; a maker and a phrase may share a name, as their maps
    // are apart.
    if (!isNew) statement.Fail("\"" + name + "\" is there twice");
    return true;
}

}  // namespace discgen
