/*
 * Expands a wave into plain entities: a controller in front and a spawner for each "at". The
 * message NAME.joins ties them together, as "joined" in the controller and "joins" in the
 * spawners.
 */
#include "tools/discgen/entities/Waves.h"

#include "tools/discgen/source/Words.h"

namespace discgen {

std::vector<Statement> GetWaveEntities(const Statement& wave) {
    Words words(wave);
    const std::string &name = words.Text("a name"), &kind = words.Text("a kind of foe");
    words.End();
    const std::string joins = name + ".joins";
    std::vector<Statement> entities = {
        wave.Make({"CSpawnerController", name}, {{"joined", joins}, {"spawns", "CCharacterBehaviour." + kind}})};
    std::vector<Statement> shared = {wave.Make({"joins", joins})};
    for (const Statement& line : wave.block) {
        if (line.Head() == "each") {
            shared.insert(shared.end(), line.block.begin(), line.block.end());
        } else if (line.Head() == "at") {
            Statement spawner = line;
            // The controller already counts as one, so the spawners of "guards" are guards.1,
            // guards.2 and so on. "at" and its words stay behind the name.
            spawner.words.insert(spawner.words.begin(), {"CWaveSpawner", name + "." + std::to_string(entities.size())});
            entities.push_back(spawner);
        } else {
            entities.front().block.push_back(line);
        }
    }
    if (entities.size() == 1) wave.Fail("a wave needs a place: \"at X Y Z\"");
    // Waits for the end because "each" may stand below an "at".
    for (size_t i = 1; i < entities.size(); ++i) {
        entities[i].block.insert(entities[i].block.end(), shared.begin(), shared.end());
    }
    return entities;
}

}  // namespace discgen
