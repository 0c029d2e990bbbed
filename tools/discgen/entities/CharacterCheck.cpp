/*
 * Compares what an entity with a state graph attaches and says with what that graph asks for: one
 * skeleton for all, a body, gravity below 0, capsules if it strikes and projectiles if it throws.
 */
#include "tools/discgen/entities/CharacterCheck.h"

#include <algorithm>

namespace discgen {

void CheckCharacter(const Statement& entity, const std::vector<const SchemaAttribute*>& attributes,
                    const std::vector<const Asset*>& attached) {
    constexpr uint32_t kGravity = 0, kNumProjectiles = 16, kProjectileSpeed = 23;
    const auto withGraph = std::ranges::find_if(attached, &Asset::graph);
    if (withGraph == attached.end()) return;
    const Graph& graph = *(*withGraph)->graph;
    const auto attaches = [&](const char* type) { return std::ranges::count(attached, type, &Asset::type) > 0; };
    // The entity's own line wins over the schema's default, and without either the result is 0. So
    // a gravity given nowhere is refused below, as 0 isn't under 0, and so is a thrower without a
    // number of projectiles.
    const auto number = [&](uint32_t command) {
        for (const SchemaAttribute* attribute : attributes) {
            if (attribute->section != "CCharacterBehaviour" || attribute->command != command) continue;
            const auto line = std::ranges::find(entity.block, attribute->name, &Statement::Head);
            if (line != entity.block.end()) return Words(*line).Real();
            if (attribute->value) return Words(*attribute->value).Real();
        }
        return 0.0f;
    };

    for (const Asset* asset : attached) {
        // Skeletons are compared by address. A model without one fails too, as null isn't the
        // graph's; other resources without one pass.
        if ((asset->skeleton || asset->type == "rwID_CLUMP") && asset->skeleton != &graph.GetSkeleton()) {
            entity.Fail("its models, clips and capsules must be of its graph's skeleton, \"" +
                        graph.GetSkeleton().GetName() + "\"");
        }
    }
    if (!attaches("BDYN"))
        entity.Fail("a character attaches its body: one from its model's bounds doesn't stand on the floor");
    if (number(kGravity) >= 0) entity.Fail("a character's gravity is below 0");
    if (graph.Strikes() && !attaches("rwID_COMBATCOLLISION"))
        entity.Fail("its graph strikes, and it attaches no capsules");
    if (graph.Throws() && (number(kNumProjectiles) < 1 || number(kProjectileSpeed) <= 0)) {
        entity.Fail("its graph throws, and it says not how many or how fast");
    }
}

}  // namespace discgen
