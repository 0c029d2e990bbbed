// Whether the cameras of one stream leave the players a view. What fails here would freeze the picture, or them.
#pragma once

#include <map>
#include <set>

#include "tools/discgen/entities/Schema.h"

namespace discgen {

class CameraCheck {
public:
    void Add(const Statement& entity, const std::vector<const SchemaAttribute*>& attributes);  // of any class
    void Check(bool resident) const;                                                           // when all are there

private:
    // Itself or through relays.
    void CheckViewGoesOn(const Statement& entity, const char* attribute) const;
    bool Selects(const std::string& message, std::set<std::string>& followed) const;

    std::vector<Statement> m_cameras, m_cutscenes;
    std::set<std::string> m_selecting;
    std::multimap<std::string, std::string> m_relayed;
};

}  // namespace discgen
