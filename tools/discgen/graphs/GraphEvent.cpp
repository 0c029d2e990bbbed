/*
 * Defines the events that a graph can contain: the word for each, the type the game knows it by,
 * where it may stand and which properties its words fill. Read looks up the word in this table,
 * checks the place and leaves the remaining words to Properties. The other methods ask the
 * finished event for its properties by name, so those names must match the table's. Most new
 * events need a row in the table and no more.
 */
#include "tools/discgen/graphs/GraphEvent.h"

#include <algorithm>

namespace discgen {

namespace {

using enum PropertyField::Type;

// `hosts` is a set of Host bits. Fields without a word are filled in the order they are listed, so
// moving one changes what a statement means; the others are found by their word.
struct EventKind {
    const char *word, *type;
    int hosts;
    std::vector<PropertyField> fields;
};

constexpr int kOnStates = GraphEvent::kOnState | GraphEvent::kOnPartState;
constexpr int kOnClips = GraphEvent::kOnClip | GraphEvent::kOnPartClip, kOnAll = kOnStates | kOnClips;

// The place of a word here is its number in "Operation". GraphEvent::Sets takes 0 for "set", so
// that one has to stay first.
constexpr char kOperations[] = "set add subtract negate multiply randomise";
constexpr PropertyField kFlinchField{"flinch", "Flinch Type", kChoice, nullptr, "none normal knockdown fire"};
constexpr PropertyField kDamageField{"damage", "Damage", kReal, "1"};
constexpr PropertyField kExplosionField{"explosion", "Explosion Damage", kReal, "0"};
constexpr PropertyField kNewTypeField{"as", "Type If New", kChoice, nullptr, "flag whole real"};

// The operation is both the word of the event and the fixed value of its "Operation" field. "set
// MovementValue 1" therefore fills in the name, takes the operation from here and reads 1 as the
// value. The pointer is kept, so it has to be a literal or live as long as the table.
EventKind VariableKind(const char* operation, std::vector<PropertyField> operands) {
    operands.insert(operands.begin(),
                    {{"", "Variable Name", kText}, {"", "Operation", kChoice, operation, kOperations}, kNewTypeField});
    return {operation, kVariableEvent, kOnAll, std::move(operands)};
}

EventKind StrikeKind() {
    EventKind kind{"strike",
                   kStrikeEvent,
                   kOnClips,
                   {kFlinchField,
                    {"class", "Attack Class", kText},
                    {"shove", "Shove Speed", kReal},
                    {"effect", "Hit Effect", kText}}};
    // The switches come from the same list that GetWeapons goes through, so a weapon added there
    // gets its word and its bit together.
    for (const Weapon& weapon : kWeapons) kind.fields.push_back({weapon.word, weapon.property, kSwitch});
    return kind;
}

// Built at the first call and unchanged from then on, so references and iterators into it stay
// good, also when several threads ask. Some rows share a type and differ in a fixed value: "send"
// and "broadcast" are one event with "Owner Only" on or off.
const std::vector<EventKind>& GetEventKinds() {
    // The first takes its number from the statement. The second brings a 0 along, so that "negate"
    // and "randomise" still fill in the value without asking for one.
    constexpr PropertyField kOperand{"", "Variable Value", kReal}, kNoOperand{"", "Variable Value", kReal, "0"};
    // clang-format off
    static const std::vector<EventKind> kinds = {
        VariableKind("set", {kOperand}),
        VariableKind("add", {kOperand}),
        VariableKind("subtract", {kOperand}),
        VariableKind("multiply", {kOperand}),
        VariableKind("negate", {kNoOperand}),
        VariableKind("randomise", {kNoOperand, {"", "Rand Min", kReal}, {"", "Rand Max", kReal}}),
        {"sound", "Play Sound", kOnAll,
         {{"", "Sound Event", kText}, {"stops_on_exit", "Stop On Exit", kSwitch}, {"one_at_a_time", "One at a time", kSwitch},
          {"if", "Variable Name", kText}, {"is", "Condition", kChoice, "!=", "== != > < >= <="}, {"value", "Value", kReal, "0"}}},
        {"visible", "Set Atomic Visible", kOnAll,
         {{"", "Atomic Type", kChoice, nullptr, "Face Other Ropes Weapon"}, {"", "Visible", kFlag}}},
        {"attack", kAttackTypeEvent, kOnAll,
         {{"", "Attack", kChoice, nullptr, "none melee projectile super signature"}, kDamageField}},

        {"send", "Send Message Event", kOnClips, {{"", "Message Name", kText}, {"", "Owner Only", kFlag, "yes"}}},
        {"broadcast", "Send Message Event", kOnClips, {{"", "Message Name", kText}, {"", "Owner Only", kFlag, "no"}}},
        StrikeKind(),
        {"window", kWindowEvent, kOnClips, {{"", "Open", kFlag}}},
        {"area", kAreaEvent, kOnClips,
         {{"", "Radius", kReal}, {"", "MaxRadius", kReal}, {"", "LifeTime", kReal}, {"grows", "ExpandRate", kReal},
          kDamageField, kFlinchField, {"enemies", "HitEnemies", kSwitch}, {"players", "HitPlayers", kSwitch},
          {"slows", "SlowDown", kSwitch}, {"x", "OffsetX", kReal}, {"y", "OffsetY", kReal}, {"z", "OffsetZ", kReal}}},
        {"effect", "Create SFX", kOnClips, {{"", "SFX Name", kText}, {"attached", "Attach", kSwitch}}},
        {"laser", "Toggle Laser", kOnClips,
         {{"", "On", kFlag}, {"speed", "Spline Speed", kReal}, kDamageField, {"bone", "Bone Tag", kBone},
          {"knockdown_chance", "Knockdown Chance", kReal}, kFlinchField}},
        {"throw", kThrowEvent, kOnClips,
         {{"", "Projectile Type", kText}, kFlinchField, kDamageField, kExplosionField, {"hits", "Collision Filter", kChoice}}},
        {"rain", "Raining Attack Event", kOnClips,
         {{"", "Projectile Type", kText}, {"", "Num Projectiles", kReal}, {"", "Spawn Height", kReal}, kFlinchField,
          kDamageField, kExplosionField, {"higher", "Max Spawn Height Offset", kReal, "0"}, {"angle", "Attack Angle", kReal, "0"},
          {"from", "Random Proj Min Radius", kReal, "0"}, {"to", "Random Proj Max Radius", kReal, "0"}}},
        {"teleport", "Teleport Character", kOnClips, {{"", "Teleporter Name", kText}}},
        {"takes", "Damage Recieved Modifier", GraphEvent::kOnClip, {{"", "Percentage", kReal}}},
        {"spawn", kSpawnEvent, GraphEvent::kOnClip,
         {{"", "Class Name", kText}, {"attached", "Attach To Me", kSwitch}, {"bone", "Attach To Bone", kBone}}},
        {"aim", "Bone Orientation Override", GraphEvent::kOnClip | GraphEvent::kOnState,
         {{"", "Limb ID", kText}, {"", "Start Tag", kBone}, {"", "End Tag", kBone}, {"from", "Transition Start Value", kReal},
          {"to", "Transition End Value", kReal, "1"}, {"seconds", "Transition Time", kReal}}},

        {"push", "Extra Velocity", kOnStates,  // along the axes of the world
         {{"", "Right Speed", kReal}, {"", "Up Speed", kReal}, {"", "Forward Speed", kReal}, {"continuous", "Continuous", kSwitch}}},
        {"clamp", "Set NavMesh Clamping", kOnStates, {{"", "Enable", kFlag}}},
        {"track", "Set Enemy Tracking", kOnStates, {{"", "Enable", kFlag}}},
        {"clear_hits", "Clear Hit Counter", GraphEvent::kOnState, {}},
        {"collidable", "Set Collidable", GraphEvent::kOnState, {{"", "Collidable", kFlag}}},
        {"special", "Special Attack Action", GraphEvent::kOnState,
         {{"", "Operation", kChoice, nullptr, kOperations}, kOperand, {"from", "Rand Min", kReal, "0"},
          {"to", "Rand Max", kReal, "0"}, kNewTypeField}},
    };
    // clang-format on
    return kinds;
}

// The words that may follow a state's name. "alone" is read back by State::IsAlone under its
// property name, so the two must agree.
constexpr PropertyField kStateFields[] = {
    {"forward", "Forward Movement Speed", kReal},  // metres a second, at full "MovementValue"
    {"sideways", "Strafe Movement Speed", kReal},    {"upward", "Vertical Movement Speed", kReal},
    {"alone", "Ignore Global Transitions", kSwitch}, {"no_moving", "Disable Movement", kSwitch},
    {"no_turning", "Disable Turning", kSwitch},      {"no_flinching", "Disable Flinching", kSwitch},
    {"no_knockback", "Disable Knockback", kSwitch},  {"no_gravity", "Disable Gravity", kSwitch},
    {"no_physics", "Full Anim Control", kSwitch},    kFlinchField,
};

}  // namespace

// `words` must stand at the event's own word; what follows it is read here. The moment of the
// event is left to the caller, as Graph::Complete shows.
GraphEvent GraphEvent::Read(const Statement& statement, Words& words, Host host, const Skeleton& skeleton) {
    const std::string& word = words.Text("an event");
    // The text is compared, not the pointer. If two rows had the same word, the first would win.
    const auto kind = std::ranges::find(GetEventKinds(), word, &EventKind::word);
    if (kind == GetEventKinds().end()) statement.Fail("there is no event \"" + word + "\"");
    // `host` is one bit of the set. "push" allows states but not clips, so in a clip it ends with
    // the message that the game doesn't do "push" in a clip.
    if (!(kind->hosts & host)) {
        const char* place = host == kOnState ? "in a state" : host == kOnClip ? "in a clip" : "here in a part";
        statement.Fail("the game doesn't do \"" + word + "\" " + place);
    }
    GraphEvent event{statement.place, Properties(kind->type)};
    event.properties.Read(kind->fields, statement, words, skeleton);
    return event;
}

// True whatever the value is. Graph::Complete uses this to see whether a state already deals with
// a request, and "add" or "negate" on the same variable don't count.
bool GraphEvent::Sets(const std::string& variable) const {
    return Is(kVariableEvent) && properties.GetNumber("Operation") == 0 &&
           properties.GetText("Variable Name") == variable;
}

// A bit stands for a place in kWeapons: the first and third weapon together give 1 + 4 = 5. A new
// order there changes the bits. Graph::Strikes asks this of events of any kind and takes 0 for no
// blow.
uint32_t GraphEvent::GetWeapons() const {
    uint32_t weapons = 0;
    for (size_t bit = 0; bit < std::size(kWeapons); ++bit) {
        if (properties.GetNumber(kWeapons[bit].property) != 0) weapons |= 1u << bit;
    }
    return weapons;
}

// Projectile types and teleporters listen to their names. An event has one of these at most.
std::string GraphEvent::GetMessage() const {
    // Joining them picks out the one that is there: with two empty texts, "teleport Gate" gives
    // "Gate". An event with none of them gives an empty message.
    return properties.GetText("Message Name") + properties.GetText("Projectile Type") +
           properties.GetText("Teleporter Name");
}

// States go through the same reading as events, with their own list of fields. The result isn't
// final: Graph::Complete may still set "Root Motion Extraction", which has no word of its own
// here.
Properties ReadStateProperties(const Statement& statement, Words& words, const Skeleton& skeleton) {
    Properties properties("State Properties");
    properties.Read(kStateFields, statement, words, skeleton);
    return properties;
}

}  // namespace discgen
