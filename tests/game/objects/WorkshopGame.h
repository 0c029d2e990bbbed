// The real hero among the objects of "TestObjects", which are found by their names there.
#pragma once

#include <map>
#include <string>

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "tests/game/RealDiscGame.h"

class WorkshopGame : public RealDiscGame {
public:
    using Character = Characters::CCharacterBehaviour;
    using Thing = ClumpBehaviour::CClumpWithCollision;
    static constexpr int kFullStick = 96, kPatience = 300;  // frames

    using Game::Frames;
    template <class Class = Thing>
    static Class& Find(std::string_view name) {
        RWS::AssetTracker::CAssetList* list = CZoneManager::GetInstance()->GetActiveZone()->GetAssetList();
        return dynamic_cast<Class&>(*list->FindEntity(assets::NameGUID("TestObjects/" + std::string(name))));
    }
    // As his spawner numbers him; null while he isn't there.
    static Character* FindHero(uint32_t number) {
        Characters::sPlayerInfo query{nullptr, number};
        RWS::SendMsg(Characters::GetPlayerCharacter, &query);
        return query.pPlayer;
    }
    static Character& Hero(uint32_t number = 1) { return *FindHero(number); }

    // He looks along z, and so does the stick.
    static void Place(const NVec3& place, uint32_t number = 1) {
        Stick(0, 0);
        Hero(number).SetUseCameraRelativeMovement(false);
        Frames(2);
        Hero(number).Teleport(place, {0, 0, 1});
        Frames(4);
    }
    static void Stick(int x, int y) { host::remote(0).stickX = x, host::remote(0).stickY = y; }
    static void Walk(int frames) {
        Stick(0, kFullStick);
        Frames(frames);
        Stick(0, 0);
    }
    static void Use() { Press(WPAD_BUTTON_B); }
    static void Jump() { Press(WPAD_BUTTON_A); }
    static void Hurt(RWS::CEventHandler& victim, float damage) {
        InflictDamage blow{.damage = damage};
        RWS::SendMsgToEventHandler(Characters::InflictDamageEvent, &blow, &victim);
    }
    template <class Condition>
    static bool Until(Condition condition) {
        for (int frame = 0; frame < kPatience && !condition(); ++frame) Frames();
        return condition();
    }
    static int Heard(const char* message) { return s_heard[message]; }  // how often, since the game began
    static bool Await(const char* message) {
        return Until([&, before = Heard(message)] { return Heard(message) > before; });
    }
    // The zone is left, and built anew.
    static void ComeBack() {
        CZoneManager::GetInstance()->Activate("TestObjects", nullptr, nullptr, nullptr);
        Settle();
    }

protected:
    WorkshopGame() {
        s_heard.clear();
        RWS::SetMsgObserver([](const RWS::CMsg&, const char* name) { ++s_heard[name]; });
        RWS::StartUp::BootZone("TestObjects");
        Settle();
    }
    ~WorkshopGame() override { RWS::SetMsgObserver(nullptr); }

private:
    // The second hero stays where he is put.
    static void Settle() {
        Await("ZoneActivate");
        AI::Manager::Instance()->SetPlayersEnabled(false);
        Frames(15);
    }

    static inline std::map<std::string, int> s_heard;
};
