// The effects that blows and shots may show, found by the name of their resource. They are attached to this entity.
//
// The one that was created last answers; when it dies nobody does. The game has one, in a global stream.
#pragma once

#include <string>
#include <vector>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Effects {
struct SFX_type;
}

class CHitEffectManager : public CBaseBehaviour {
public:
    enum eEffectType { EffectType_Invalid = -1, EffectType_Generic_Hit, EffectType_MAX };

    CHitEffectManager() { sCurrentManager = this; }
    ~CHitEffectManager() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    // Null when there is none. Names come with their ending, and case counts.
    static Effects::SFX_type* GetEffectHandle(const char* name);
    static Effects::SFX_type* GetEffectHandle(eEffectType kind);
    static eEffectType GetEffectTypeFromString(const char* name);
    static const char* GetEffectStringFromType(eEffectType kind);  // "" for none

private:
    struct StEffectType {
        Effects::SFX_type* m_effectTypeHandle;
        std::string m_name;
    };

    static const RWS::ClassId kClassId;
    static CHitEffectManager* sCurrentManager;

    std::vector<StEffectType> m_effectTypesList;  // the newest first
};
