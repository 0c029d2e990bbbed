// What each class reads from its packet, so that the sources can use names and mistakes are found before the game runs.
//
//     class CDoor : CClumpWithCollision {
//         0 open hears                       command, name, type
//         2 seconds real = 1.5               written when the source doesn't give it
//         3 kind choice wall=0 floor=1 needed
//         4 keys text x 5                    up to five values, in commands 4 to 8
//         5 for choice a=0 b=1 several       any number of values, each in a command 5 of its own
//         7 round text in CBaseSpawner       a command of another class's section
//         once; first; after CZone           where the entity may stand in its stream
//         8 name text names node             gives a name, of any kind, that others of its stream may use
//         9 next text means node             ... as this one does
//         10 late sends with kind floor      idle unless the entity says that, too
//         state Open                         a model and a clip of that state must be attached
//         wants rwID_CLUMP                   a resource that must be attached
//         stands                             on a navigation cell, if the zone has any
//     }
//
// Types: real, int, flag, text, colour, vector, choice, hears and sends for the names of messages, zone for the name of
// a zone, string for the key of a text that players read, music for a piece ("AFX_forest1.snd"), and sound for
// "group/name": the stream then gets that group by itself. The type stream names one of the disc, to be spawned.
// The type loading names a loading picture, which must be there in both shapes. "positive" behind real or int refuses
// 0.
#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Sources;

struct SchemaAttribute {
    std::string section;  // the class whose command it is
    uint32_t command = 0;
    std::string name, type;
    std::string names, means;  // kinds of names
    int count = 1;
    bool several = false;
    bool needed = false;
    bool positive = false;        // a number that must be above 0
    std::string with, withValue;  // another attribute and its value, without which this one does nothing
    std::map<std::string, int> choices;
    std::optional<Statement> value;  // written without being asked for: the name and its value, as in a source
};

struct SchemaClass {
    std::string name;
    Statement source;
    std::vector<std::string> bases;
    std::vector<SchemaAttribute> attributes;
    bool once = false, first = false, stands = false;
    std::vector<std::string> after, wants, states;
};

class Schema {
public:
    static Schema Read(Sources& sources);

    const SchemaClass& Find(const std::string& name, const Statement& user) const;
    // The class's own attributes, then those of its bases.
    std::vector<const SchemaAttribute*> GetAttributes(const SchemaClass& schemaClass) const;

private:
    void Add(const Statement& statement);
    std::map<std::string, SchemaClass> m_classes;
};

}  // namespace discgen
