// The whole program over zones that the test writes: "EnForest11" and "EnForest12" of one level, or others.
#pragma once

#include <initializer_list>
#include <string>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpWorld.h"
#include "tests/Scene.h"
#include "tests/game/Game.h"
#include "tests/game/TestEntity.h"
#include "tools/assets/EngineObject.h"

class ZoneGame : public Game {
protected:
    using Packet = assets::PacketWriter;
    using Data = std::vector<uint8_t>;

    ZoneGame() {
        putOnDisc("bootmenu.xml",
                  "<bootmenu><level name=\"EnForest1\"><zone name=\"EnForest11\"/><zone name=\"EnForest12\"/></level>"
                  "<level name=\"Test\"><zone name=\"TestZone\"/></level></bootmenu>");
    }

    static Data WorldOf(const RpMesh& mesh) {
        const RwBBox box{{100, 100, 100}, {-100, -100, -100}};
        RpWorld* world = RpWorldCreate(&box);
        RpMaterial* material = RpMaterialCreate();
        RpWorldAddMaterial(world, material);
        RpMaterialDestroy(material);
        RpWorldAddSector(world, mesh);
        const Data data = assets::WriteObject([&](RwStream* stream) { return RpWorldStreamWrite(world, stream); });
        RpWorldDestroy(world);
        return data;
    }
    // 20 by 20, at height 0.
    static RpMesh Floor() {
        RpMesh mesh;
        Scene::AddSquare(mesh, {0, 0, 0}, {0, 0, 10}, {10, 0, 0});
        return mesh;
    }

    static Packet Zone() { return Packet("CZone", assets::NameGUID("zone")).Attach(assets::NameGUID("world")); }
    static Packet Ground() {
        return Packet("CZoneCollision", assets::NameGUID("ground")).Attach(assets::NameGUID("world"));
    }
    static Data ZoneFile(std::initializer_list<Packet> entities, const RpMesh& mesh = Floor()) {
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(mesh));
        for (const Packet& entity : entities) stream.Create(entity);
        return stream.Write();
    }
    void PutFile(const char* name, const Data& data) { putOnDisc(name, std::string(data.begin(), data.end())); }

    static CZoneManager& Zones() { return *CZoneManager::GetInstance(); }
    // In one frame, as no step has to wait.
    static CZone* Enter(const char* name, const char* filter = nullptr) {
        Zones().Activate(name, filter, &CZoneManager::sDefaultTransitionIn, &CZoneManager::sDefaultTransitionOut);
        Frames();
        return Zones().GetActiveZone();
    }
};
