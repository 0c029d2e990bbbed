// A zone whose stream the test writes: models, and the entities that show them.
#pragma once

#include <initializer_list>
#include <map>
#include <string>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/ResourceLoader/Loaders.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "tests/game/AttachedPlugins.h"
#include "tests/game/PhysicsWorld.h"
#include "tests/game/TestEntity.h"
#include "tests/game/WithAIManager.h"
#include "tools/assets/EngineObject.h"

// A test embeds its models, calls Open with one entity, drives that entity with Tick or Send, and
// looks at the result. Everything embedded must be there before Open, which writes the stream and
// loads it.
class ClumpWorld : AttachedPlugins, WithAIManager, public PhysicsTest {
protected:
    using Packet = assets::PacketWriter;

    ClumpWorld() {
        ResourceLoader::RegisterLoaders();
        PersistantData::Init();
        CZoneManager::Init();
        RWS::MainLoop::RegisterFrameMsgs();
        // Counted after the frame messages are registered, so these belong to what was there
        // before the test.
        m_before = RWS::GetMsgCounters();
        m_frame.Camera = m_camera;
        RwCameraSetFrame(m_camera, RwFrameCreate());
    }
    // Whatever a test makes, it leaves no bodies, links or messages behind; the sanitizer looks after the clumps.
    ~ClumpWorld() override {
        // The order matters: Close removes the entities with their bodies and links, then the
        // counts are compared, and the frame messages are unregistered last. Any earlier, and
        // registeredMsgs would be lower than m_before says.
        Close();
        EXPECT_EQ(World().GetNumRigidBodies(), 0u);
        const RWS::MsgCounters after = RWS::GetMsgCounters();
        EXPECT_EQ(after.links, m_before.links);
        EXPECT_EQ(after.registeredMsgs, m_before.registeredMsgs);
        CZoneManager::Release();
        RWS::MainLoop::UnRegisterFrameMsgs();
        // Fetched before the camera goes, as destroying a camera doesn't destroy its frame.
        RwFrame* frame = RwCameraGetFrame(m_camera);
        RwCameraDestroy(m_camera);
        RwFrameDestroy(frame);
    }

    // A model of boxes around the origin, each as large as the size says.
    static std::vector<uint8_t> Model(const RwV3d& size, int numAtomics = 1) {
        RpGeometry* geometry = RpGeometryCreate(2, 0, 0);
        RpGeometryLock(geometry, rpGEOMETRYLOCKVERTICES);
        // Two opposite corners and no triangles are enough for the bounds. A size of {2, 4, 6}
        // gives (-1, -2, -3) and (1, 2, 3).
        geometry->mesh.vertices = {{-size.x / 2, -size.y / 2, -size.z / 2}, {size.x / 2, size.y / 2, size.z / 2}};
        RpGeometryAddMaterial(geometry, RpMaterialCreate());
        RpMaterialDestroy(geometry->materials[0]);
        RpGeometryUnlock(geometry);
        RpClump* clump = RpClumpCreate();
        RpClumpSetFrame(clump, RwFrameCreate());
        for (int i = 0; i < numAtomics; ++i) {
            RpAtomic* atomic = RpAtomicCreate();
            RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
            RpAtomicSetGeometry(atomic, geometry);
            RpClumpAddAtomic(clump, atomic);
        }
        // All atomics share this geometry and hold references to it. Giving back the first one
        // here leaves it to them, so it goes with the clump.
        RpGeometryDestroy(geometry);
        const auto bytes = assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
        RpClumpDestroy(clump);
        return bytes;
    }

    void Embed(const char* name, const char* type, const std::vector<uint8_t>& data) {
        m_stream.Embed(assets::NameGUID(name), name, type, data);
    }
    void EmbedModel(const char* name, const RwV3d& size = {1, 1, 1}, int numAtomics = 1) {
        Embed(name, "rwID_CLUMP", Model(size, numAtomics));
    }
    static Packet Entity(const char* className, std::initializer_list<const char*> resources) {
        // The id is the same for every class, since Open looks for "entity". Hence one such entity
        // per stream.
        Packet packet(className, assets::NameGUID("entity"));
        for (const char* name : resources) packet.Attach(assets::NameGUID(name));
        // Opened last, so that the caller can go on with the attributes of that class.
        packet.Section(className);
        return packet;
    }

    // Creates the zone with this entity in it.
    template <class T>
    T* Open(const Packet& entity) {
        // The upper corner comes first in an RwBBox.
        const RwBBox box{{1000, 1000, 1000}, {-1000, -1000, -1000}};
        RpWorld* world = RpWorldCreate(&box);
        Embed("Zone.wld", "rwID_WORLD",
              assets::WriteObject([&](RwStream* stream) { return RpWorldStreamWrite(world, stream); }));
        RpWorldDestroy(world);
        // The zone stands before the entity in the stream and so exists when the entity is
        // created.
        m_stream.Create(Packet("CZone", assets::NameGUID("zone")).Attach(assets::NameGUID("Zone.wld")));
        m_stream.Create(entity);
        m_level = LoadStream("Level", m_stream.Write());
        // The cast isn't checked: T must fit the class name in the packet.
        return static_cast<T*>(m_level->FindEntity(assets::NameGUID("entity")));
    }
    void Close() {
        // The entities go before the resources they use. The emptied stream lets a test embed and
        // open anew.
        RWS::AssetTracker::Purge(true);
        RWS::CResourceManager::Purge(true);
        m_stream = {};
    }
    // To be called between Open and Close, while m_level holds the zone.
    RpWorld* ZoneWorld() const {
        return static_cast<CZone*>(m_level->FindEntity(assets::NameGUID("zone")))->GetWorld();
    }

    // Goes to all who listen to the message, unlike Tick.
    static void Send(const char* name, void* data = nullptr) {
        RWS::CEventId id;
        RWS::CEventHandler::RegisterMsg(id, name);
        RWS::SendMsg(id, data);
    }
    // A running tick, for this entity alone, with the camera so far away on the x axis.
    void Tick(RWS::CEventHandler* entity, float cameraX = 0, float seconds = 1 / 30.0f) {
        const RwV3d place{cameraX, 0, 0};
        // Replaced, not combined, so cameraX is the distance from the origin and doesn't add up
        // over several ticks.
        RwFrameTranslate(RwCameraGetFrame(m_camera), &place, rwCOMBINEREPLACE);
        m_frame.FrameTick = seconds;
        RWS::SendMsgToEventHandler(RWS::iMsgRunningTick, &m_frame, entity);
    }

private:
    RwCamera* m_camera = RwCameraCreate();
    RWS::MainLoop::sUpdateData m_frame;
    RWS::MsgCounters m_before;
    assets::StreamWriter m_stream;
    RWS::AssetTracker::CAssetList* m_level = nullptr;
};
