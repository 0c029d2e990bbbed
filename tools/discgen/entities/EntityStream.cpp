/*
 * Turns source statements, one after another, into the embedded resources and entity packets of a
 * stream. Add sorts them by their head; rows, waves and cutscenes come down to AddEntity in the
 * end, which checks the entity, fills a packet with place, attachments and attributes and hands it
 * to the writer last, so that its resources are in the stream before it. The sets of names and
 * classes grow with each statement, so the order of the source counts. CheckNames and CheckCameras
 * judge the whole stream and belong after the last Add.
 */
#include "tools/discgen/entities/EntityStream.h"

#include <algorithm>

#include "platform/rw/math/RwRGBA.h"
#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/entities/CharacterCheck.h"
#include "tools/discgen/entities/Paths.h"
#include "tools/discgen/entities/Placement.h"
#include "tools/discgen/entities/Waves.h"
#include "tools/discgen/source/Palette.h"

namespace discgen {

void EntityStream::Add(const Statement& statement) {
    Words words(statement);
    if (statement.Head() == "embed") {
        while (!words.IsFinished()) Embed(words.Text("a resource"), statement);
    } else if (statement.Head() == "font") {
        m_assets.AddFont(statement);
        Embed(words.Text("a name") + ".font", statement);
    } else if (statement.Head() == "spline") {
        // This only makes the resource known by its name. It gets into the stream once an entity
        // attaches it or an embed statement names it.
        m_assets.Add(words.Text("a name"), MakeSpline(statement), statement);
    } else if (statement.Head() == "polygon") {
        m_assets.Add(words.Text("a name"), MakePolygon(statement), statement);
    } else if (statement.Head() == "row") {
        AddRow(statement);
    } else if (statement.Head() == "wave") {
        for (const Statement& entity : GetWaveEntities(statement)) AddEntity(entity);
    } else if (statement.Head() == "cutscene") {
        for (const Statement& entity : m_assets.GetCutscenes().GetEntities(statement, m_presets)) AddEntity(entity);
    } else {
        AddEntity(m_presets.Apply(statement));
    }
}

// Takes parts of a place until none follows, in whatever number they come. End then sees to it
// that nothing else is left on the line.
static RwMatrix TakePlace(Words& words) {
    Placement placement;
    while (placement.Take(words)) {
    }
    words.End();
    return placement.GetMatrix();
}

// COUNT DX DY DZ
void EntityStream::AddRow(const Statement& statement) {
    Words words(statement);
    const int count = words.Int(1, 1000);
    const RwV3d step = words.Vector();
    const RwMatrix place = TakePlace(words), before = m_place;
    const std::string number = m_number;
    for (int i = 0; i < count; ++i) {
        // The innermost place comes first: the step, then the row's own place, then that of the
        // rows around it. So the step turns with the row. For "row 4 1 0 0 at 0 0 5" the third
        // copy starts at 2 0 0 and ends up at 2 0 5.
        m_place = {};
        m_place.pos = step * static_cast<float>(i);
        RwMatrixTransform(&m_place, &place, rwCOMBINEPOSTCONCAT);
        RwMatrixTransform(&m_place, &before, rwCOMBINEPOSTCONCAT);
        // Rows in rows add up their numbers: "lamp" in the third copy of an inner row, in the
        // second of an outer one, becomes "lamp_2_3". That keeps the names of the copies apart.
        m_number = number + "_" + std::to_string(i + 1);
        for (const Statement& entity : statement.block) Add(entity);
    }
    // Without this, what follows the row would be placed and numbered like its last copy.
    m_place = before;
    m_number = number;
}

void EntityStream::Embed(const std::string& name, const Statement& user) {
    // The name goes in before its resource is looked up, so resources that need each other can't
    // recurse without end. Resident ones are in the set from the start and stop here too.
    if (!m_embedded.insert(name).second) return;
    const Asset& asset = m_assets.Find(name, user);
    // What a resource needs is written before it, however deep the chain goes.
    for (const std::string& before : asset.before) Embed(before, user);
    m_writer.Embed(assets::NameGUID(name), name, asset.type, asset.data);
}

void EntityStream::EmbedSound(const std::string& sound, const Place& place, const Statement& user) {
    const std::string group = m_assets.GetSounds().FindResource(sound, place);
    // The group is empty for an empty sound and for one that needs no resource in the stream; a
    // sound that the index doesn't know has thrown by then.
    if (!group.empty()) Embed(group, user);
}

// Works on the classes of the entities before this one, so its own class is entered only at the
// end; otherwise no class could be the first or be there once.
void EntityStream::CheckOrder(const SchemaClass& schemaClass, const Statement& statement) {
    if (schemaClass.first && !m_classes.empty()) statement.Fail(schemaClass.name + " must be the first entity");
    if (schemaClass.once && m_classes.contains(schemaClass.name)) {
        statement.Fail(schemaClass.name + " is there already, and the game has one");
    }
    for (const std::string& before : schemaClass.after) {
        if (!m_classes.contains(before)) statement.Fail(schemaClass.name + " must stand behind " + before);
    }
    m_classes.insert(schemaClass.name);
}

void EntityStream::CheckStanding(const RwV3d& place, const Statement& statement) const {
    constexpr float kAbove = 1, kReach = 4;
    // The ray starts 1 above the place and reaches 4 down, so a cell counts from 1 above to just
    // under 3 below: at height 2, from 3 down to nearly -1. Nothing is tested until an entity has
    // attached cells, so the one that brings them must stand before those that stand on them.
    if (m_cells && m_cells->Cast(place + RwV3d{0, kAbove, 0}, {0, -1, 0}, kReach).distance >= kReach) {
        statement.Fail("it stands on no navigation cell: no way leads there, or something is in the way");
    }
}

static bool AttachesEnding(const Statement& entity, const std::string& ending) {
    return std::ranges::any_of(entity.block, [&](const Statement& line) {
        const auto fits = [&](const std::string& name) { return name.ends_with(ending); };
        return line.Head() == "attach" && std::ranges::any_of(line.words, fits);
    });
}

static void CheckAttached(const SchemaClass& schemaClass, const Statement& entity,
                          const std::vector<const Asset*>& attached) {
    for (const std::string& type : schemaClass.wants) {
        if (!std::ranges::count(attached, type, &Asset::type)) {
            entity.Fail(schemaClass.name + " must attach a resource of type " + type);
        }
    }
    for (const std::string& state : schemaClass.states) {
        if (!AttachesEnding(entity, "@" + state + ".dff") || !AttachesEnding(entity, "@" + state + ".anm")) {
            entity.Fail(schemaClass.name + " must attach a model and a clip of the state " + state);
        }
    }
}

// Waits for the whole stream because an entity can mean a name that is only given further down.
// Both sides carry the kind before the name, so equal names of different kinds don't answer each
// other.
void EntityStream::CheckNames() const {
    for (const auto& [name, place] : m_meant) {
        if (!m_named.contains(name)) throw SourceError(place, "this stream has no " + name);
    }
}

void EntityStream::AddEntity(const Statement& statement) {
    const SchemaClass& schemaClass = m_schema.Find(statement.Head(), statement);
    Words words(statement);
    const std::string name = words.Text("a name") + m_number;
    // The identifier is made from the stream's name and this one, so a second entity of the same
    // name would get the same identifier.
    if (!m_entities.insert(name).second) statement.Fail("an entity is called \"" + name + "\" already");
    CheckOrder(schemaClass, statement);

    assets::PacketWriter packet(schemaClass.name, assets::NameGUID(m_name + "/" + name));
    // An entity without a place gets none in its packet, unless it stands in a row: then the row's
    // place is its own.
    if (!words.IsFinished() || !m_number.empty()) {
        RwMatrix place = TakePlace(words);
        RwMatrixTransform(&place, &m_place, rwCOMBINEPOSTCONCAT);
        packet.Place(place);
        if (schemaClass.stands) CheckStanding(place.pos, statement);
    }
    std::vector<const Asset*> attached;
    for (const Statement& line : statement.block) {
        if (line.Head() != "attach") continue;
        for (Words names(line); !names.IsFinished();) Attach(names.Text("a resource"), line, packet, attached);
    }
    // Clips of cutscenes are asked for by the entity's full name, with its row number. They must
    // be attached before CheckCharacter, which then compares their skeleton with the graph's as
    // well.
    if (std::ranges::any_of(attached, &Asset::graph)) {
        for (const std::string& clip : m_assets.GetCutscenes().Cast(name)) Attach(clip, statement, packet, attached);
    }
    CheckAttached(schemaClass, statement, attached);
    constexpr uint32_t kDebugName = 1;  // reports and the designers' log call it as the source does
    packet.Section("CBaseBehaviour").Text(kDebugName, name);
    WriteAttributes(schemaClass, statement, packet);
    CheckCharacter(statement, m_schema.GetAttributes(schemaClass), attached);
    m_cameras.Add(statement, m_schema.GetAttributes(schemaClass));
    m_writer.Create(packet);
}

void EntityStream::Attach(const std::string& name, const Statement& user, assets::PacketWriter& packet,
                          std::vector<const Asset*>& attached) {
    const Asset& asset = m_assets.Find(name, user);
    // A resource that is named twice, or named on a line and played by the graph too, is attached
    // once.
    if (std::ranges::count(attached, &asset)) return;
    Embed(name, user);
    packet.Attach(assets::NameGUID(name));
    attached.push_back(&asset);
    if (asset.mind) asset.mind->Wire(m_wiring);
    // Later cells replace earlier ones, and CheckStanding uses the latest.
    if (!asset.cells.facets.empty()) m_cells.emplace(asset.cells);
    // Other resources have what they need embedded, but not attached. Only with a graph does the
    // entity attach that too, behind the graph itself.
    if (!asset.graph) return;
    asset.graph->Wire(m_wiring);
    for (const auto& [sound, place] : asset.graph->GetSounds()) EmbedSound(sound, place, user);
    for (const std::string& played : asset.before) Attach(played, user, packet, attached);
}

static void CheckCompany(const SchemaAttribute& attribute, const Statement& line, const Statement& entity) {
    if (attribute.with.empty()) return;
    const std::vector<std::string> company{attribute.with, attribute.withValue};
    // The whole line must match, the attribute and its one value. A default from the schema
    // doesn't count, as only the entity's own lines are searched.
    if (std::ranges::count(entity.block, company, &Statement::words)) return;
    line.Fail("\"" + line.Head() + "\" does nothing without \"" + attribute.with + " " + attribute.withValue + "\"");
}

void EntityStream::WriteAttributes(const SchemaClass& schemaClass, const Statement& entity,
                                   assets::PacketWriter& packet) {
    const std::vector<const SchemaAttribute*> attributes = m_schema.GetAttributes(schemaClass);
    std::set<const SchemaAttribute*> given;
    for (const Statement& line : entity.block) {
        if (line.Head() == "attach") continue;
        const auto found = std::ranges::find(attributes, line.Head(), &SchemaAttribute::name);
        if (found == attributes.end()) line.Fail(schemaClass.name + " has no attribute \"" + line.Head() + "\"");
        if (!given.insert(*found).second) line.Fail("\"" + line.Head() + "\" is there twice");
        CheckCompany(**found, line, entity);
        WriteAttribute(**found, line, packet);
    }
    for (const SchemaAttribute* attribute : attributes) {
        if (given.contains(attribute)) continue;
        // A needed attribute must be written out even if the schema has a value for it. One that
        // is neither needed nor has a value is left out of the packet.
        if (attribute->needed) entity.Fail(schemaClass.name + " needs the attribute \"" + attribute->name + "\"");
        if (attribute->value) WriteAttribute(*attribute, *attribute->value, packet);
    }
}

void EntityStream::WriteAttribute(const SchemaAttribute& attribute, const Statement& statement,
                                  assets::PacketWriter& packet) {
    packet.Section(attribute.section);
    Words words(statement);
    uint32_t command = attribute.command;
    // Values of one line go to consecutive commands: with command 5 and count 3, two values go to
    // 5 and 6, and a fourth is left over for End to refuse. With "several", all go to the same
    // command, and only the end of the line stops the loop.
    do {
        WriteValue(attribute, command, statement, words, packet);
        if (!attribute.several) ++command;
    } while (!words.IsFinished() && command < attribute.command + static_cast<uint32_t>(attribute.count));
    words.End();
}

void EntityStream::WriteValue(const SchemaAttribute& attribute, uint32_t command, const Statement& statement,
                              Words& words, assets::PacketWriter& packet) {
    if (attribute.type == "real") {
        const float value = words.Real();
        if (attribute.positive && value <= 0) statement.Fail("\"" + attribute.name + "\" must be above 0");
        packet.Real(command, value);
    } else if (attribute.type == "int") {
        packet.I32(command, words.Int(attribute.positive ? 1 : -(1 << 24), 1 << 24));
    } else if (attribute.type == "flag") {
        const bool no = words.Takes("no");
        if (!no && !words.Takes("yes")) words.Refuse();
        packet.Flag(command, !no);
    } else if (attribute.type == "colour") {
        packet.Colour(command, RwRGBAFromRwRGBAReal(m_palette.Take(words, statement)));
    } else if (attribute.type == "vector") {
        packet.Vector(command, words.Vector());
    } else if (attribute.type == "choice") {
        const std::string& choice = words.Text("a choice");
        const auto found = attribute.choices.find(choice);
        if (found == attribute.choices.end()) statement.Fail("\"" + attribute.name + "\" can't be \"" + choice + "\"");
        packet.I32(command, found->second);
    } else {
        const std::string& text = words.Text("a text");
        if (!attribute.names.empty()) m_named.insert(attribute.names + " \"" + text + "\"");
        // An empty text means nothing, so it needs no partner. If a name is meant more than once,
        // the first place is kept for the report.
        if (!attribute.means.empty() && !text.empty()) {
            m_meant.emplace(attribute.means + " \"" + text + "\"", statement.place);
        }
        if (attribute.type == "hears") m_wiring.Hear(text, statement.place);
        if (attribute.type == "sends") m_wiring.Send(text, statement.place);
        if (attribute.type == "sound") EmbedSound(text, statement.place, statement);
        if (attribute.type == "zone" || attribute.type == "stream" || attribute.type == "string" ||
            attribute.type == "music") {
            m_references.Use(attribute.type, text, statement.place);
        }
        if (attribute.type == "loading" && !text.empty()) {
            // The packet holds the text as it stands, but two pictures must exist for it: "Forest"
            // asks for "Forest_16x9" and "Forest_4x3".
            for (const char* shape : {"_16x9", "_4x3"}) m_references.Use("picture", text + shape, statement.place);
        }
        packet.Text(command, text);
    }
}

}  // namespace discgen
