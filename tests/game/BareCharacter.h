// A character without a model, a body or a graph, for tests of those who only ask it who it is.
#pragma once

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "tests/game/WithAIManager.h"
#include "tools/assets/PacketWriter.h"

struct BareCharacter : private WithAIManager, Characters::CCharacterBehaviour {
    // As the level editor offers them.
    enum Type { kEnemy, kFriend, kEarth, kAir, kForest, kSea, kFeatureEnemy, kBoss, kFifthHero };

    explicit BareCharacter(Type type, int hitPoints = 10) : CCharacterBehaviour(PacketOf(type, hitPoints)) {
        HandleAttributes(mAttr);
    }

private:
    static RWS::CAttributePacket PacketOf(Type type, int hitPoints) {
        assets::PacketWriter packet("CCharacterBehaviour", {});
        packet.Section("CDamageReceiver").I32(0, hitPoints).Section("CCharacterBehaviour").U32(6, type);
        return *RWS::CAttributePacket::Create(packet.Write().Data(), "");
    }
};
