// Turns an ".ent" source into a stream.
//
//     font SmallFont peg pen 2                 makes a font and embeds it
//     embed Forest.txd                         resources that no entity attaches
//     spline lane 0 3 0 0 3 9                  makes a spline or a polygon to attach: Paths.h
//     CDoor gate at 4 0 12 turn 90 {           class, name, place
//         attach gate.dff gate@Open.dff        embedded where they are first used
//         open "gate.open"                     attributes as the schema calls them
//     }
//     wave guards Bell { … }               a fight: Waves.h
//     cutscene Finale { … }                CutsceneLibrary.h
//     row 4 1 0 0 at 0 0 5 { … }           what stands in it four times, each a metre further to the left
//
// Placement.h explains places, Schema.h attributes, Presets.h what else can stand for a class.
#pragma once

#include <optional>
#include <set>

#include "tools/assets/StreamWriter.h"
#include "tools/discgen/entities/Assets.h"
#include "tools/discgen/entities/CameraCheck.h"
#include "tools/discgen/entities/Presets.h"
#include "tools/discgen/entities/References.h"
#include "tools/discgen/entities/Schema.h"
#include "tools/discgen/entities/Wiring.h"
#include "tools/discgen/shapes/RayCaster.h"

namespace discgen {

class Words;

class EntityStream {
public:
    // The name takes part in the identifiers of entities, which saved games know them by.
    // What is resident already isn't embedded again.
    EntityStream(std::string name, const Schema& schema, const Presets& presets, const Palette& palette, Assets& assets,
                 Wiring& wiring, References& references, std::set<std::string> resident)
        : m_name(std::move(name)),
          m_schema(schema),
          m_presets(presets),
          m_palette(palette),
          m_assets(assets),
          m_wiring(wiring),
          m_references(references),
          m_embedded(std::move(resident)) {}

    void Add(const Statement& statement);
    const std::vector<uint8_t>& Write() const { return m_writer.Write(); }
    const std::set<std::string>& GetEmbedded() const { return m_embedded; }
    bool HasEntity(const std::string& className) const { return m_classes.contains(className); }
    void CheckCameras(bool resident) const { m_cameras.Check(resident); }
    void CheckNames() const;  // all that its entities mean are given in it

private:
    void Embed(const std::string& name, const Statement& user);
    void EmbedSound(const std::string& sound, const Place& place, const Statement& user);
    void AddRow(const Statement& statement);
    void AddEntity(const Statement& statement);
    void CheckOrder(const SchemaClass& schemaClass, const Statement& statement);
    void CheckStanding(const RwV3d& place, const Statement& statement) const;
    void Attach(const std::string& name, const Statement& user, assets::PacketWriter& packet,
                std::vector<const Asset*>& attached);
    void WriteAttributes(const SchemaClass& schemaClass, const Statement& entity, assets::PacketWriter& packet);
    void WriteAttribute(const SchemaAttribute& attribute, const Statement& statement, assets::PacketWriter& packet);
    void WriteValue(const SchemaAttribute& attribute, uint32_t command, const Statement& statement, Words& words,
                    assets::PacketWriter& packet);

    std::string m_name;
    const Schema& m_schema;
    const Presets& m_presets;
    const Palette& m_palette;
    Assets& m_assets;
    Wiring& m_wiring;
    References& m_references;
    std::set<std::string> m_embedded, m_entities, m_classes;
    std::set<std::string> m_named;  // each with its kind before it
    std::map<std::string, Place> m_meant;
    RwMatrix m_place;      // of the rows around the statement
    std::string m_number;  // in them
    CameraCheck m_cameras;
    std::optional<RayCaster> m_cells;  // of the zone, once it has attached them
    assets::StreamWriter m_writer;
};

}  // namespace discgen
