// An entry of the registry of everything that can be played: a level with its zones, or a short way to one of them.
//
// Entries and their names live as long as the program: whoever looks one up may keep it.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace BootMenu {

class CBootEntity {
public:
    enum eType { eRoot, eLevel, eZone, eLink, eGame };  // the last is the whole game, from its first picture

    CBootEntity(eType type, const char* name, const CBootEntity* parent)
        : m_type(type), m_name(name), m_parent(parent) {}

    eType GetType() const { return m_type; }
    const char* GetEntityName() const { return m_name.c_str(); }
    const CBootEntity* GetParent() const { return m_parent; }   // a zone's is its level; null for the root
    const char* GetZoneName() const { return m_zone.c_str(); }  // the stream
    const char* GetFilter() const { return m_filter.empty() ? nullptr : m_filter.c_str(); }  // null: the zone's own
    const std::vector<std::unique_ptr<CBootEntity>>& GetChildren() const { return m_children; }

    // The zone or game of that name below this entry, ignoring case; null when there is none. Levels don't count: some
    // have the name of their zone.
    const CBootEntity* FindByName(const char* name) const;
    // The stream with textures that the zone shares with others, or null.
    const char* FindSharedTexturesName(const char* zone) const;

    // Begins to play there, without anything that was reached before. A link leads to its target.
    void LaunchZone() const;

    // For the registry's reader.
    CBootEntity* Add(eType type, const char* name);
    void SetZone(const char* zone, const char* filter, const char* textures);

private:
    eType m_type;
    std::string m_name, m_zone, m_filter, m_textures;
    const CBootEntity* m_parent;
    std::vector<std::unique_ptr<CBootEntity>> m_children;
};

}  // namespace BootMenu
