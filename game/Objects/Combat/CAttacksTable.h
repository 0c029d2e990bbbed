// The kinds of attacks, by name. They come from the tables ("CSV") that are attached to this entity: cAttacksReader.h.
//
// The one that was created last is the instance; the game has one, in a global stream. Classes end with their table,
// and characters then forget theirs. The default class, which does no harm, is there also without any table.
#pragma once

#include <forward_list>

#include "game/Objects/Combat/CAttackClass.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Characters {

class CAttacksTable : public CBaseBehaviour {
public:
    CAttacksTable() { m_instance = this; }
    ~CAttacksTable() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    static CAttacksTable* GetInstance() { return m_instance; }  // or null

    void AddAttackClass(const CAttackClass& attackClass) { m_attackClasses.push_front(attackClass); }
    // Never null: the last one added under this name, or else the default class and a warning.
    CAttackClass* GetAttackClass(const char* name) const;
    static CAttackClass* FindAttackClass(const char* name);  // asks the instance, if there is one

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAttacksTable> kAttributes;
    static inline CAttacksTable* m_instance = nullptr;

    mutable std::forward_list<CAttackClass> m_attackClasses;
    float m_HPAttackMul = 1, m_HPDefenceMul = 1;
};

}  // namespace Characters
