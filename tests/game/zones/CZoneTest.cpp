#include "game/Objects/Zone/CZone.h"

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/SkyDome/CSkyDome.h"
#include "game/Objects/Triggers/PlayerData.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/PhysicsWorld.h"
#include "tests/game/ZoneGame.h"

class ZoneEntity : public ZoneGame {
protected:
    CZone* Enter(std::initializer_list<Packet> entities, const RpMesh& mesh = Floor()) {
        PutFile("TestZone", ZoneFile(entities, mesh));
        Open();
        return ZoneGame::Enter("TestZone");
    }
};

TEST_F(ZoneEntity, CorrectsItsDistances) {
    constexpr struct {
        float near, far, fog;              // of the data
        float nearThen, farThen, fogThen;  // of the camera
    } kRows[] = {
        {0.3f, 250, 40, 0.3f, 250, 40}, {0.1f, 0.5f, 0.3f, 0.1f, 1.1f, 0.2f},
        {2, 5000, 10, 2, 2000, 10},     {0.1f, 100, 0, 0.1f, 100, 0.2f},
        {1, 100, 100, 1, 100, 99},      {0, 100, 10, 0.1f, 100, 10},
        {-5, 2000, 10, 0.1f, 100, 10},
    };
    Open();
    for (const auto& row : kRows) {
        PutFile("TestZone", ZoneFile({Zone().Section("CZone").Real(6, row.fog).Real(7, row.near).Real(8, row.far)}));
        Zones().Activate(nullptr, nullptr, nullptr, nullptr);
        Frames();
        ZoneGame::Enter("TestZone");
        const RwCamera* camera = Record().Camera;
        EXPECT_FLOAT_EQ(RwCameraGetNearClipPlane(camera), row.nearThen);
        EXPECT_FLOAT_EQ(RwCameraGetFarClipPlane(camera), row.farThen);
        EXPECT_FLOAT_EQ(RwCameraGetFogDistance(camera), row.fogThen);
    }
}

TEST_F(ZoneEntity, KnowsHowFarItReachesAndWherePlayersRestart) {
    RpMesh mesh;
    Scene::AddSquare(mesh, {1, 2, 3}, {0, 0, 10}, {10, 0, 0});
    Scene::AddSquare(mesh, {1, 4, 3}, {0, 0, 10}, {10, 0, 0});
    CZone* zone = Enter({Zone()}, mesh);
    const float expected[] = {9, 11, -2, 4, 7, 13, 800};
    for (int i = 0; i < 7; ++i) EXPECT_FLOAT_EQ(zone->GetBoundSet()[i], expected[i]) << i;

    SPlayerRestartData checkpoint(At(1, 2, 3));
    RWS::SendMsg(ZoneMsg::ZoneSaveSpawn, &checkpoint);
    EXPECT_FLOAT_EQ(zone->GetPlayerRespawnData()->m_playerNewTransform.pos.y, 2);

    EXPECT_STREQ(PlayerData::GetPlayerDataToken(PlayerData::ePlayerParam_Orientation), "At");
    EXPECT_FALSE(PlayerData::GetPlayerDataToken(PlayerData::ePlayerParam_Max));
}

TEST_F(ZoneEntity, OwnsWhatIsSpawned) {
    CZone* zone = Enter({Zone()});
    static CZone* s_zone;
    s_zone = zone;
    const auto spawnAnother = [](RWS::CAttributeHandler* entity, void*) {
        EXPECT_EQ(entity->GetZone(), s_zone);
        s_zone->Spawn("CTestEntity");
        EXPECT_EQ(Zones().GetZoneHint(), s_zone) << "the outer one goes on";
    };
    RWS::AssetTracker::CAssetList* outer = zone->Spawn("CTestEntity", nullptr, spawnAnother);
    EXPECT_FALSE(Zones().GetZoneHint());
    EXPECT_FALSE(zone->Spawn("CNothing"));
    EXPECT_EQ(CTestEntity::alive, 2);
    EXPECT_TRUE(zone->FindSpawn(outer));

    outer->FindEntity({})->RegisterForDelete();
    EXPECT_FALSE(zone->FindSpawn(outer));
    Frames();
    EXPECT_EQ(CTestEntity::alive, 1);
    zone->DumpSpawns();
    EXPECT_EQ(CTestEntity::alive, 0);
}

TEST_F(ZoneEntity, ForgetsSpawnsThatEndInOtherWays) {
    CZone* zone = Enter({Zone()});
    delete zone->Spawn("CTestEntity");
    zone->Spawn("CTestEntity", nullptr, [](RWS::CAttributeHandler* entity, void*) { entity->RegisterForDelete(); });
    RWS::Delete(static_cast<CTestEntity*>(zone->Spawn("CTestEntity")->FindEntity({})));
    Frames();
    EXPECT_EQ(CTestEntity::alive, 0);
    zone->DumpSpawns();  // would free them again
}

TEST_F(ZoneEntity, SelectsTheSavedCameraAndGivesItsStateBack) {
    using namespace PersistantData;
    struct Eye : Camera::CBaseCamera {
        Eye() : CBaseCamera({}, false) { ReplaceLinkedMsg(selected, "LookFromHere"); }
        void HandleEvents(RWS::CMsg& msg) override { state += msg == selected ? "selected " : ""; }
        void UpdatePosAndOri(float, const Camera::TrackingList&) override {}
        int GetCameraDataSize() const override { return 4; }
        void SetCameraData(const void* data, int size) override { state.append(static_cast<const char*>(data), size); }
        RWS::CEventId selected;
        std::string state;
    };
    Enter({Zone()});
    Eye eye;
    CEntry* saved = GetSaveRoot(ESDG_Full)->AddContainer("Cam");
    saved->Set("Msg", "LookFromHere");
    Settings::SetSaveDataValueCustom("Cam", "Dat", "high up", 7, ESDG_Full);
    ZoneGame::Enter("TestZone");
    EXPECT_EQ(eye.state, "selected high") << "as much as it wants";
    EXPECT_FALSE(Settings::FindSaveDataContainer("Cam", "Msg", ESDG_Full, false));
}

// A floor, one 4 above a part of it, a steep slope over another, and a wall.
TEST_F(ZoneEntity, TellsWhatLiesOnALine) {
    RpMesh mesh = Floor();
    Scene::AddSquare(mesh, {5, 4, 0}, {0, 0, 10}, {5, 0, 0});
    Scene::AddSquare(mesh, {-5, 2, 0}, {0, 0, 10}, {1, 1.8f, 0});
    Scene::AddSquare(mesh, {0, 5, 8}, {10, 0, 0}, {0, 5, 0});
    CZone* zone = Enter({Zone(), Ground()}, mesh);

    struct Floors {
        float x, height;  // the one that is looked for
        int count;
        float found;
    };
    for (const auto& [x, height, count, found] : {Floors{5, 0.5f, 2, 0}, {5, 3, 2, 4}, {-5, 3, 1, 0}, {20, 0, 0, -1}}) {
        cxIntersection hit;
        hit.Position.y = -1;
        EXPECT_EQ(CZoneCollision::NearestFloorOnLine({x, 20, 0.5f}, {x, -5, 0.5f}, height, &hit), count) << x;
        EXPECT_NEAR(hit.Position.y, found, 1e-4f) << x;
        if (!count) continue;
        EXPECT_NEAR(hit.distance, (20 - hit.Position.y) / 25, 1e-5f);
        EXPECT_NEAR(hit.Normal.y, 1, 1e-5f);
    }

    // The physics world agrees with the triangles.
    EXPECT_NEAR(SnapToGround({5, 1, 0.5f}, 1, 5).y, 0, 1e-3f);
    EXPECT_NEAR(SnapToGround({5, 5, 0.5f}, 1, 10).y, 4, 1e-3f);
    EXPECT_EQ(SnapToGround({20, 1, 0}, 1, 5), NVec3(20, 1, 0));
    EXPECT_TRUE(CollisionLineOfSight({0, 1, 0}, {0, 1, 7}));
    EXPECT_FALSE(CollisionLineOfSight({0, 1, 0}, {0, 1, 9}));
    EXPECT_NEAR(zone->FindCollisionDistance({0, 1, 0}, {0, 0, 1}, 20), 8, 1e-3f);
    EXPECT_EQ(zone->FindCollisionDistance({0, 1, 0}, {0, 0, -1}, 20), 20);
    float part = 0;
    EXPECT_TRUE(zone->FindCollisionDistance(part, {0, 1, 0}, {0, 1, 16}));
    EXPECT_NEAR(part, 0.5f, 1e-4f);
    EXPECT_FALSE(zone->FindCollisionDistance(part, {0, 1, 0}, {0, 1, 4}));
    EXPECT_EQ(part, -1);
    cxIntersection any;
    EXPECT_TRUE(CZoneCollision::CastRayWithBlockers({0, 1, 0}, {0, 1, 9}, &any));
    EXPECT_NEAR(any.Position.z, 8, 1e-4f);

    // A sphere falls onto the floor, and nothing is left to stand on when the zone has gone.
    Physics::CBulletPhysics& physics = *Physics::CBulletPhysics::GetInstance();
    const uint32_t withGround = physics.GetNumRigidBodies();
    {
        Thing ball(physics.CreateRigidBodySphere(At(0, 3, 0), 0.5f, 1, 0.5f, Physics::eCollisionFilterDefault,
                                                 Physics::eCollisionFilterAll));
        Frames(60);
        EXPECT_NEAR(ball.Position().y, 0.5f, 0.05f);
    }
    Zones().Dump(true, false);
    Frames();
    EXPECT_EQ(physics.GetNumRigidBodies(), withGround - 1);
    EXPECT_TRUE(CollisionLineOfSight({0, 1, 0}, {0, 1, 9}));
    EXPECT_EQ(CZoneCollision::NearestFloorOnLine({0, 9, 0}, {0, -9, 0}, 0, nullptr), 0);
}

class ZonePicture : public ZoneEntity {
protected:
    static inline std::string s_drawn;

    // A model in front of the camera that writes its name and what holds when it is drawn.
    static RpClump* Model(const char* name, RwUInt32 passes) {
        RpClump* clump = RpClumpCreate();
        RpClumpSetFrame(clump, Scene::FrameAt({0, 1, 5}));
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
        RpGeometry* geometry = Scene::MakeGeometry(Scene::BoxMesh(1), Scene::MakeMaterial({255, 255, 255, 255}));
        RpAtomicSetGeometry(atomic, geometry);
        RpGeometryDestroy(geometry);
        RpClumpAddAtomic(clump, atomic);
        RwBravelAtomicSetPass(atomic, passes);
        atomic->alpha = static_cast<RwUInt8>(*name);
        RpAtomicSetRenderCallBack(atomic, [](RpAtomic* drawn) {
            s_drawn += static_cast<char>(drawn->alpha);
            if (RwRenderStateGetInt(rwRENDERSTATEFOGENABLE)) s_drawn += " fog";
            if (!RwRenderStateGetInt(rwRENDERSTATEZWRITEENABLE)) s_drawn += " behind";
            if (!RwRenderStateGetInt(rwRENDERSTATEVERTEXALPHAENABLE)) s_drawn += " opaque";
            s_drawn += "; ";
            return drawn;
        });
        return clump;
    }
    static std::string Draw() {
        s_drawn.clear();
        Frames();
        return s_drawn;
    }
};

TEST_F(ZonePicture, HasTheSkyThenWhatIsShadowedThenTheRest) {
    Enter({Zone(),
           Packet("CStaticCamera", assets::NameGUID("eye")).Place(At(0, 1, 0)).Section("CBaseCamera").Real(2, 90)});
    Frames(2);
    EXPECT_FLOAT_EQ(RwCameraGetViewWindow(Record().Camera)->x, 4 / 3.0f) << "90 degrees, in a wide picture";
    EXPECT_FLOAT_EQ(RwCameraGetViewWindow(Record().Camera)->y, 0.75f) << "a ball is round";
    EXPECT_FLOAT_EQ(RwFrameGetLTM(RwCameraGetFrame(Record().Camera))->pos.y, 1);

    RpClump* dummy = Model("sky", 1);
    const RpAtomicCallBackRender writeDown = RpAtomicGetRenderCallBack(dummy->atomics[0]);
    const Data bytes = assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(dummy, stream); });
    const RWSGUID id = assets::NameGUID("sky");
    const Data bundle = assets::StreamWriter().Embed(id, "sky.dff", "rwID_CLUMP", bytes).WriteBundle();
    LoadStream("Sky", assets::StreamWriter()
                          .Embed(id, "sky.rws", "rwID_RWS", bundle)
                          .Create(Packet("CSkyDome", assets::NameGUID("dome")).Attach(id))
                          .Write());
    CSkyDome* dome = nullptr;
    RWS::SendMsg("GetSkyDome", &dome);
    ASSERT_TRUE(dome);
    EXPECT_FLOAT_EQ(dome->GetRadius(), std::sqrt(3.0f));
    RpAtomic* sky = dome->GetSkyDomeClump()->atomics[0];
    sky->alpha = 's';
    RpAtomicSetRenderCallBack(sky, writeDown);
    RpClumpDestroy(dummy);

    RpClump* const models[] = {Model("plain", 1), Model("second", 2), Model("relief", 4), Model("nowhere", 0x40)};
    for (RpClump* model : models) Zones().Add(model);
    EXPECT_EQ(Draw(), "s behind; r fog opaque; p fog opaque; s fog opaque; ");
    EXPECT_EQ(RwFrameGetMatrix(sky->frame)->pos.z, 0) << "it goes with the viewer";

    Zones().SetRenderZone(false);
    EXPECT_EQ(Draw(), "");
    Zones().SetRenderZone(true);
    EXPECT_EQ(Draw() + Draw(), "");
    EXPECT_NE(Draw(), "");

    for (RpClump* model : models) RpClumpDestroy(model);
}
