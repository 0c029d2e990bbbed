// Light, shadow and grass in a zone with a level floor, as they show in the picture.
#include <set>

#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/Objects/Effects/Grass/CGrassClumpManager.h"
#include "game/Objects/Effects/Scenery/CDecalObject.h"
#include "game/Objects/Effects/Scenery/CFogConfig.h"
#include "game/Objects/Effects/SurfaceTags.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/Objects/Lights/CFastLight.h"
#include "game/Objects/Lights/CGroundShadow.h"
#include "game/Objects/Lights/CSpotLight.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/System/toolkits/math/MatrixUtils.h"
#include "platform/gx/gx.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/ZoneGame.h"

namespace {

// Each test puts a zone together with Build, draws it with Draw and then asks for the brightness
// at points of the world with RedAt. Build has to come first, since Draw and Find use the zone it
// enters. Only the picture is judged, so a test does not depend on how light and shadow are worked
// out.
class Scenery : public ZoneGame {
protected:
    // The sky has no red, so any red in the picture comes from the ground or from things on it.
    // Floor that only the dim light reaches shows kAmbient.
    static constexpr RwRGBA kSky{0, 0, 200, 255};
    static constexpr int kAmbient = 60;

    Scenery() {
        // Starts from the options in force and changes only the drawing, which these tests need in
        // order to read pixels.
        host::Options options = host::options();
        options.draw = true;
        host::start(options);
    }
    ~Scenery() override {
        for (RpClump* clump : m_boxes) RpClumpDestroy(clump);
        // These switches are static and would carry over into the next test.
        CDirectionalLight::s_Config_ShadowEnable = true;
        CDirectionalLight::s_Config_NegativeLighting = false;
        CSpotLight::EnableGlobalLights(false, false);
    }

    static RwMatrix Aimed(const RwV3d& place, const RwV3d& direction) {
        RwMatrix matrix{.pos = place};
        // The look-at call wants a point and not a direction, so the direction is added to the
        // place. It need not have unit length.
        const RwV3d target = place + direction;
        RWS::Utils::CreateLookAtMatrix(&matrix, &target);
        return matrix;
    }
    static Packet Entity(const char* className, const char* name, const RwMatrix& place = {}) {
        // The id is made from the name, which lets Find and Attach refer to the entity or model by
        // the same name.
        return Packet(className, assets::NameGUID(name)).Place(place).Section(className);
    }
    static Packet Sun() { return Entity("CDirectionalLight", "sun").Colour(0, {150, 150, 150, 255}); }

    static Data ModelData() {
        // The clump is needed only for its bytes and is destroyed once they are written.
        RpClump* box = MakeBox({});
        const Data data = assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(box, stream); });
        RpClumpDestroy(box);
        return data;
    }
    static Data WhiteTextureData() {
        RwTexDictionary* dictionary = RwTexDictionaryCreate();
        RwTexture* texture = Scene::MakeTexture(4, [](int, int) { return RwRGBA{255, 255, 255, 255}; });
        // Entities ask for the texture by this name, so it must be set before the dictionary is
        // written.
        RwTextureSetName(texture, "White");
        RwTexDictionaryAddTexture(dictionary, texture);
        const Data data =
            assets::WriteObject([&](RwStream* stream) { return RwTexDictionaryStreamWrite(dictionary, stream); });
        RwTexDictionaryDestroy(dictionary);
        return data;
    }

    // A white floor in dim light. The stream also holds the texture "White" and the models "box" and "other box".
    void Build(std::initializer_list<Packet> entities) {
        // A test may call Build several times, but the game is opened only once.
        if (!CZoneManager::GetInstance()) Open();
        RpMesh floor;
        Scene::AddSquare(floor, {0, 0, 10}, {0, 0, 40}, {40, 0, 0});
        assets::StreamWriter stream;
        // Floor, texture and models go into the stream ahead of the entities, which refer to them
        // by id or name.
        stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(floor));
        stream.Embed(assets::NameGUID("white"), "white.txd", "rwID_TEXDICTIONARY", WhiteTextureData());
        for (const char* name : {"box", "other box"})
            stream.Embed(assets::NameGUID(name), name, "rwID_CLUMP", ModelData());
        stream.Create(Zone().Section("CZone").Real(6, 150).Real(8, 200)).Create(Ground());
        stream.Create(Entity("CColorLight", "sky")
                          .Colour(0, {kAmbient, kAmbient, kAmbient, 255})
                          .Section("CBaseLight")
                          .U32(0, 2));
        for (const Packet& entity : entities) stream.Create(entity);
        PutFile("TestZone", stream.Write());
        // Activates nothing and lets a frame pass before entering, so that a zone from an earlier
        // Build gives way to the one just written under the same name.
        Zones().Activate(nullptr, nullptr, nullptr, nullptr);
        Frames();
        m_zone = Enter("TestZone");
        Frames(4);
    }
    template <class T>
    T* Find(const char* name) const {
        // Gives null when the entity is missing or of another type.
        return dynamic_cast<T*>(m_zone->GetAssetList()->FindEntity(assets::NameGUID(name)));
    }

    static RpClump* MakeBox(const RwV3d& middle) {
        RpClump* clump = RpClumpCreate();
        RpClumpSetFrame(clump, Scene::FrameAt(middle));
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
        // The 0.5 is half an edge: a box at height 1 reaches from 0.5 to 1.5.
        RpGeometry* geometry = Scene::MakeGeometry(Scene::BoxMesh(0.5f), Scene::MakeMaterial({255, 255, 255, 255}));
        RpAtomicSetGeometry(atomic, geometry);
        // The atomic holds its own reference to the geometry, so this only gives up the one from
        // its making.
        RpGeometryDestroy(geometry);
        RpClumpAddAtomic(clump, atomic);
        return clump;
    }
    RpClump* AddBox(const RwV3d& middle, int passes) {
        RpClump* box = m_boxes.emplace_back(MakeBox(middle));
        // The passes decide what the box takes part in. With 0 it stays in the zone but is not
        // drawn and throws no shadow.
        ClumpBehaviour::SetClumpRenderFlags(box, passes, false);
        Zones().Add(box);
        return box;
    }

    // The zone alone, without what is done to the whole picture afterwards.
    void Draw(const std::function<void()>& more = [] {}) {
        // 0.7 to 0.525 is 4 to 3, the same as 640 to 480, so the picture is not stretched.
        const RwV2d window{0.7f, 0.525f};
        RwCameraSetViewWindow(Record().Camera, &window);
        // The camera is moved first, because the light and the zone both work from the record that
        // holds it.
        RwFrameTransform(RwCameraGetFrame(Record().Camera), &m_eye, rwCOMBINEREPLACE);
        CDirectionalLight::Poll(Record());
        RwCameraClear(Record().Camera, &kSky, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        // A failure here ends only Draw; the calling test goes on with the old picture.
        ASSERT_TRUE(m_zone->RenderStart(Record()));
        m_zone->RenderOpaques(Record());
        m_zone->RenderTransparents(Record());
        // Extra drawing goes in before RenderEnd, while the zone's picture is still open, and so
        // shows up in the pixels read below.
        more();
        m_zone->RenderEnd(Record());
        gx::readPixels({0, 0, 640, 480}, m_picture.data());
    }
    // Three bytes a pixel, row by row from the top: the red of (10, 10) is at 3 * (6400 + 10) =
    // 19230.
    int Red(int x, int y) const { return m_picture.at(static_cast<size_t>(3 * (640 * y + x))); }
    int RedAt(RwV3d point) const {
        // The view matrix and the division by z give 0 to 1 across the picture. The point must be
        // in view and in front of the camera; one too far to the right would read a pixel of the
        // next row.
        RwV3dTransformPoint(&point, &point, RwCameraGetViewMatrix(Record().Camera));
        return Red(static_cast<int>(640 * point.x / point.z), static_cast<int>(480 * point.y / point.z));
    }
    int CountRedAbove(int level) const {
        int count = 0;
        for (size_t i = 0; i < m_picture.size(); i += 3) count += m_picture[i] > level;
        return count;
    }

    CZone* m_zone = nullptr;
    RwMatrix m_eye = Aimed({0, 3, 0}, {0, -0.3f, 1});
    std::vector<RpClump*> m_boxes;
    Data m_picture = Data(640 * 480 * 3);
};

TEST_F(Scenery, ShadowsFallWhicheverWayTheSunShines) {
    const struct {
        const char* name;
        RwV3d direction, ground;  // where the middle of the shadow is to lie
    } kRows[] = {
        {"down the picture", {0.2f, -1, 0}, {1, 0, 6}},
        {"to the left", {1, -0.4f, 0}, {1, 0, 6}},
        {"to the right", {-1, -0.4f, 0}, {-1, 0, 6}},
        {"into the picture", {0, -0.4f, 1}, {0, 0, 9}},
        {"out of it", {0, -0.05f, -0.2f}, {0, 0, 4}},
        {"in the far map", {0.5f, -1, 0}, {2, 0, 14}},
        {"from outside the picture", {1, -0.4f, 0}, {-4.6f, 0, 6}},
        {"straight down", {0, -1, 0}, {0, 0, 6}},
    };
    Build({Sun()});
    RpClump* box = AddBox({}, ClumpBehaviour::ePass_ShadowCaster);
    for (const auto& [name, direction, ground] : kRows) {
        SCOPED_TRACE(name);
        Find<CDirectionalLight>("sun")->SetDirection(direction);
        // Goes back from the ground along the light until the box is 1.5 high; direction.y is
        // negative, so the factor is too. For {0.2, -1, 0} and ground {1, 0, 6} the factor is -1.5
        // and the box goes to {0.7, 1.5, 6}.
        const RwV3d middle = ground + direction * (1.5f / direction.y);
        RwFrameTranslate(RpClumpGetFrame(box), &middle, rwCOMBINEREPLACE);
        // The sun adds its 150 times the downward part of its unit direction. Straight down that
        // gives 60 + 150 = 210.
        const double lit = kAmbient - 150 * RwV3dNormalize(direction).y;
        Draw();
        // In the shadow only the dim light is left.
        EXPECT_NEAR(RedAt(ground), kAmbient, 1);
        EXPECT_NEAR(RedAt({-2, 0, 10}), lit, 2);
    }
}

TEST_F(Scenery, ShadowsHeedTheZonesSettingsAndGoWithTheirSun) {
    Build({Sun()});
    Find<CDirectionalLight>("sun")->SetDirection({0, -1, 0});
    AddBox({0, 1.5f, 6}, ClumpBehaviour::ePass_ShadowCaster);
    // With negative lighting the shadow takes light away, down to 0, and the floor outside it
    // stays at the dim light instead of being lit.
    CDirectionalLight::s_Config_NegativeLighting = true;
    Draw();
    EXPECT_EQ(RedAt({0, 0, 6}), 0);
    EXPECT_EQ(RedAt({2, 0, 6}), kAmbient);
    // Negative lighting is still on here, but without shadows the sun lights the floor in the
    // ordinary way, even under the box.
    CDirectionalLight::s_Config_ShadowEnable = false;
    Draw();
    EXPECT_NEAR(RedAt({0, 0, 6}), kAmbient + 150, 1);
    // A zone without a sun must not keep the one from the zone before.
    Build({});
    EXPECT_FALSE(CDirectionalLight::GetCurrent());
}

TEST_F(Scenery, LitGroundHasNoDarkDotsAndTheSkyItsColour) {
    Build({Sun()});
    for (const RwV3d& direction : {RwV3d{0.6f, -0.75f, 0.2f}, {-0.8f, -0.44f, 0.38f}, {0.3f, -0.7f, -0.6f}}) {
        Find<CDirectionalLight>("sun")->SetDirection(direction);
        Draw();
        EXPECT_GT(CountRedAbove(0), 640 * 300);
        // The sky counts in neither number. Equal counts mean that no pixel lies between 1 and 90,
        // which is where a dot left at 60 would fall. The lowest of these suns still lights the
        // floor to about 127.
        EXPECT_EQ(CountRedAbove(kAmbient + 30), CountRedAbove(0)) << direction.x;
        // Pixel (10, 10) is up in the sky, and the 2 picks its blue.
        EXPECT_EQ(m_picture[3 * (640 * 10 + 10) + 2], kSky.blue);
    }
}

// The edge lies on the same spot of the ground, to a third of a texel, while the camera creeps over several.
TEST_F(Scenery, ShadowsStandStillWhenTheCameraMoves) {
    Build({Sun()});
    Find<CDirectionalLight>("sun")->SetDirection({0, -1, 0});
    AddBox({0, 1.5f, 3.5f}, ClumpBehaviour::ePass_ShadowCaster);
    m_eye = Aimed({0, 2.2f, 1}, {0, -0.7f, 1});
    std::set<int> millimetres;
    for (int step = 0; step < 8; ++step) {
        // Eleven millimetres a step, so the camera is 77 further on in the last picture than in
        // the first.
        m_eye.pos.x += 0.011f;
        Draw();
        // Walks along the floor from 300 to 700 millimetres until the first point that is no
        // longer in shadow.
        int edge = 300;
        while (edge < 700 && RedAt({static_cast<float>(edge) / 1000, 0, 3.5f}) == kAmbient) ++edge;
        millimetres.insert(edge);
    }
    // The box is half a unit wide to each side and the sun stands straight above, so the edge
    // belongs at 500.
    EXPECT_NEAR(*millimetres.begin(), 500, 40);
    EXPECT_LE(*millimetres.rbegin() - *millimetres.begin(), 11);
}

TEST_F(Scenery, TheOldestSunThrowsTheShadowsAndOthersOutliveIt) {
    Build({Sun(), Entity("CDirectionalLight", "moon"), Entity("CDirectionalLight", "star")});
    // Each pair names the sun in charge and the one that is then removed. Losing the star changes
    // nothing, losing the sun hands over to the moon, and after the moon there is none.
    for (const auto& [current, ending] : {std::pair{"sun", "star"}, {"sun", "sun"}, {"moon", "moon"}}) {
        Draw();
        EXPECT_EQ(CDirectionalLight::GetCurrent(), Find<CDirectionalLight>(current)) << ending;
        Find<CDirectionalLight>(ending)->RegisterForDelete();
        // Deletion is only asked for above; the frames carry it out.
        Frames(2);
    }
    EXPECT_FALSE(CDirectionalLight::GetCurrent());
}

TEST_F(Scenery, AModelGathersTheLanternsNearIt) {
    // The name also serves as the message that switches the lantern off and on.
    const auto lantern = [](const char* name, float x) {
        return Entity("CFastLightSource", name, {.pos = {x, 1, 3}}).Real(0, 4).Real(1, 0.8f).Text(9, name);
    };
    // The old lantern is 30 units to the side, too far to light anything here. The near one stands
    // 2 from the first box with a reach of 4.
    Build({lantern("old", 30), lantern("near", 0).Flag(4, true).Attach(assets::NameGUID("box")).Show(false)});
    RpClump* box = AddBox({0, 1, 5}, ClumpBehaviour::ePass_Default);
    AddBox({2, 1, 5}, ClumpBehaviour::ePass_Default);
    // Only the first box gets a light of its own; the second shows that the lantern's light does
    // not spill over.
    const OwnedPtr<CFastLight> light = CFastLight::CreateFromClump(box);
    const auto front = [&] {
        // The light gathers lanterns for the place it is given, so it has to be updated before
        // each picture.
        light->Update(0, &RwFrameGetLTM(RpClumpGetFrame(box))->pos);
        Draw();
        return RedAt({0, 1.3f, 4.5f});
    };
    // 60 + 255 * 0.8 * 0.5 * 0.5 is 111.
    EXPECT_NEAR(front(), kAmbient + 255 * 0.8 * 0.5 * 0.5, 2) << "half way out, and half way through its flicker";
    EXPECT_EQ(RedAt({2, 1.3f, 4.5f}), kAmbient) << "its neighbour has no such light";
    RWS::SendMsg("near");
    EXPECT_EQ(front(), kAmbient);
    RWS::SendMsg("near");

    // Changes a single attribute of a lantern that is already in the zone.
    Find<CBaseBehaviour>("near")->HandleAttributes(*RWS::CAttributePacket::Create(
        Packet("CFastLightSource", {}).Section("CFastLightSource").Real(5, 1).Write().Data(), ""));
    Find<CBaseBehaviour>("old")->RegisterForDelete();
    Frames(2);
    // Taken after the old lantern is gone, so the rise that follows can only come from the one
    // that is left.
    const int before = front();
    Frames(10);
    EXPECT_GT(front(), before + 20) << "the flicker goes on without the oldest lantern";
}

TEST_F(Scenery, DecalsAddLightHoweverManyTheyAre) {
    Build({});
    // A table of 1 or 257 is refused, while 256 is accepted.
    EXPECT_FALSE(CDecalObject::Create(nullptr, 1) || CDecalObject::Create(nullptr, 257));
    OwnedPtr<CDecalObject> marks = CDecalObject::Create(nullptr, 256);
    // Ten to a row and half a unit apart, a little above the floor so that the two do not fight
    // over depth. Mark 37 lies at x 1.5 and z 6.5.
    const auto placeOf = [](int i) {
        return RwV3d{static_cast<float>(i % 10) / 2 - 2, 0.01f, static_cast<float>(i / 10) / 2 + 5};
    };
    for (int i = 0; i < 80; ++i) {
        const RwV3d middle = placeOf(i), x{0.2f, 0, 0}, z{0, 0, 0.2f};
        // Each mark is 0.4 wide, which leaves gaps of 0.1. Odd marks have full alpha and add 100
        // of red; even ones have none and must leave the floor as it was.
        marks->GetTable()[i] = {{middle - x - z, middle + x - z, middle + x + z, middle - x + z},
                                {},
                                {100, 0, 0, RwUInt8(i % 2 * 255)},
                                {}};
    }
    Draw();
    for (int i = 0; i < 80; ++i) EXPECT_EQ(RedAt(placeOf(i)), kAmbient + i % 2 * 100) << i;
    // With their owner gone the marks must vanish from the picture too.
    marks.reset();
    Draw();
    EXPECT_EQ(CountRedAbove(kAmbient), 0);
}

TEST_F(Scenery, AGroundShadowHasABlotAndACaster) {
    Build({Sun()});
    Find<CDirectionalLight>("sun")->SetDirection({1, -1, 0});
    RwV3d point;
    int count = 0;
    // Without a ground shadow there is no place to give.
    EXPECT_FALSE(CGroundShadow::GetSplashLocation(&point, &count));

    // The owner is in no pass, so whatever darkens the floor comes from the ground shadow and not
    // from the box.
    RpClump* owner = AddBox({0, 1.5f, 6}, 0);
    const Packet packet =
        Packet("CBaseBehaviour", {}).Attach(assets::NameGUID("box")).Attach(assets::NameGUID("other box"));
    CGroundShadow shadow(*RWS::CAttributePacket::Create(packet.Write().Data(), ""), owner);
    // The shadow has to know its zone and its owner's place before it is drawn.
    shadow.ZoneEnter(m_zone);
    shadow.Update(0, RwFrameGetMatrix(RpClumpGetFrame(owner)));
    Draw([&] { shadow.RenderShadowAtomic(); });
    const int lit = RedAt({-2, 0, 6});
    // Eight layers that each keep 250 / 255 leave about 0.85 of the light, here some 142 of 166.
    EXPECT_NEAR(RedAt({0, 0, 6}), lit * 0.855, 5) << "eight layers of 5 / 255";
    // The light falls at 45 degrees, so the caster's shadow lies as far aside as the box is high,
    // at 1.5.
    EXPECT_EQ(RedAt({1.5f, 0, 6}), kAmbient);
    shadow.Visible(false);
    Draw();
    EXPECT_EQ(RedAt({1.5f, 0, 6}), lit);

    EXPECT_TRUE(CGroundShadow::GetSplashLocation(&point, &count));
    EXPECT_EQ(count, 1);
    EXPECT_NEAR(point.y, 0, 0.001);
    EXPECT_NEAR(point.z, 6, 1);
}

TEST_F(Scenery, ASpotLightBurnsOnlyWhenAllowedAndMakesDustGlow) {
    // The lamp points along x. "mount" and "toggle" are the messages it listens to, and "White" is
    // the texture that Build put into the zone.
    const Packet spot = Entity("CSpotLight", "spot", Aimed({-2, 2, 6}, {1, 0, 0}))
                            .Text(0, "mount")
                            .Real(2, 30)
                            .Flag(5, true)
                            .Flag(8, true)
                            .Text(11, "toggle")
                            .Text(13, "White")
                            .Real(14, 0.5f);
    Build({spot, Entity("CFogConfig", "dust").I32(1, 0).I32(13, 3000).Real(18, 0.1f).Real(15, 60)});
    RpClump* box = AddBox({2, 2, 6}, ClumpBehaviour::ePass_Default);
    for (int tick = 0; tick < 2; ++tick) Find<CFogConfig>("dust")->Update({0, 0, 6}, 0);
    Draw();
    // The lamp is neither allowed nor switched on yet.
    EXPECT_EQ(CountRedAbove(kAmbient), 0);

    CSpotLight::EnableGlobalLights(true, false);
    RWS::SendMsg("toggle");
    Draw();
    EXPECT_GT(RedAt({-2, 2, 6}), 200) << "the flare";
    // The side at x 1.5 is the one that faces the lamp.
    EXPECT_GT(RedAt({1.5f, 2, 6}), kAmbient + 50) << "the box's side";
    // Hides the box, so that the two pictures counted below differ only in the dust.
    ClumpBehaviour::SetClumpRenderFlags(box, 0, false);
    Draw();
    const int withDust = CountRedAbove(kAmbient);
    Find<CFogConfig>("dust")->RegisterForDelete();
    Frames(2);
    Draw();
    EXPECT_GT(withDust, CountRedAbove(kAmbient) + 1000);

    // The shadows are worked out first and the cone is masked after them, both on top of the
    // finished zone.
    Draw([] { CSpotLight::WorldComputeShadows(), CSpotLight::MaskVolume(); });
    EXPECT_EQ(RedAt({-3.5f, 0, 7}), kAmbient) << "behind the lamp";
    EXPECT_EQ(RedAt({3, 0, 7}), 255) << "where the cone meets the floor";

    // The message carries a whole matrix, and the lamp with its flare moves to it.
    RwMatrix mount = Aimed({1, 2, 6}, {1, 0, 0});
    RWS::SendMsg("mount", &mount);
    Draw();
    EXPECT_GT(RedAt({1, 2, 6}), 200);
}

TEST_F(Scenery, FogDriftsAndStaysAroundThePlayer) {
    Build({Entity("CFogConfig", "fog").I32(1, 300).Real(2, 1).Real(3, 200).Real(4, 1).Real(6, 0.1f)});
    const auto drift = [&](const NVec3& player) {
        // Thirty steps of a thirtieth make one second around the given player.
        for (int tick = 0; tick < 30; ++tick) Find<CFogConfig>("fog")->Update(player, 1 / 30.0f);
        Draw([&] { CFogConfig::RenderFog(Record()); });
        // Returned by value, so a later drift does not overwrite the picture kept in before.
        return m_picture;
    };
    const Data before = drift({-2, 0, 8});
    EXPECT_TRUE(drift({-2, 0, 8}) != before);
    EXPECT_GT(RedAt({-2, 0.5f, 8}), kAmbient);
    EXPECT_EQ(RedAt({2, 0.5f, 8}), kAmbient);
    // After a second around the new place the fog has left the old one.
    drift({2, 0, 8});
    EXPECT_EQ(RedAt({-2, 0.5f, 8}), kAmbient);
    EXPECT_GT(RedAt({2, 0.5f, 8}), kAmbient);
}

// Plants grass on the whole floor and follows a player over it. Sow builds the zone and puts the
// player back at the origin, Walk moves on from there, and so a test has to sow before it walks.
class Meadow : public Scenery {
protected:
    void Sow(int surface, int frames = 5) {
        Packet grass = Entity("CGrassClumpManager", "grass");
        // Four kinds of grass, each with a block of seven attributes: the blocks begin at 3, 10,
        // 17 and 24.
        for (uint32_t first = 3; first < 31; first += 7) {
            grass.Text(first, "White")
                .I32(first + 1, frames)
                .Real(first + 3, 0.3f)
                .Real(first + 4, 0.4f)
                .Real(first + 5, 1)
                .Flag(first + 6, true);
        }
        Build({grass});
        SetSurface(surface);
        m_player = {};
    }
    static void SetSurface(int surface) {
        // The surface is kept in the red of the collision material, so one write changes the whole
        // floor without building the zone again.
        CZoneCollision::GetZoneCollider()->materials[0]->color.red = RwUInt8(surface);
    }
    static CGrassClumpManager& Grass() { return *CGrassClumpManager::Instance(); }

    // After each step only the newest batch has room, and no two tufts share a cell.
    void Walk(const NVec3& step, int ticks) {
        for (int tick = 0; tick < ticks; ++tick) {
            Grass().Update(m_player += step, 1 / 30.0f);
            std::set<int> cells;
            // A cell's number is its row times 36 plus its column, and insert tells whether it was
            // still free.
            Count([&](const S_GrassClump& clump) { return cells.insert(clump.grid_y * 36 + clump.grid_x).second; });
            // GetCount takes in all kinds but Count here only kind 0, so Walk suits surfaces that
            // grow that kind or nothing.
            ASSERT_EQ(std::ssize(cells), Grass().GetPatch().GetCount());
            // The first batch is the newest and may be part empty; those after it must be full.
            for (auto* batch = Grass().GetPatch().GetFirst(0); batch && batch->next; batch = batch->next) {
                ASSERT_EQ(batch->next->number_clumps, GrassPatch::kBatchSize);
            }
        }
    }
    static int Count(const std::function<bool(const S_GrassClump&)>& counts, int kind = 0) {
        int count = 0;
        Grass().GetPatch().ForEachClump(kind, [&](const S_GrassClump& clump, auto, int) { count += counts(clump); });
        return count;
    }

    NVec3 m_player;
};

TEST_F(Meadow, EachSurfaceHasItsKindAndOnlyTheRingIsPlanted) {
    using namespace SurfaceTags;
    const struct {
        int surface, kind, tufts;
    } kRows[] = {
        {E_Grass2, 0, 140}, {E_Grass3_NoDecal, 1, 140}, {E_Grass5, 3, 140}, {E_Grass5_NoDecal, 3, 0}, {E_Grass, 0, 0}};
    for (const auto& row : kRows) {
        Sow(row.surface);
        for (int tick = 0; tick < 5; ++tick) Grass().Update({}, 0);
        // The player stands at the origin, and the tufts more than 8 away are as many as all tufts
        // together. So none comes up close by, where it would be seen to appear.
        EXPECT_EQ(Count([](const S_GrassClump& clump) { return clump.pos.Length() > 8; }, row.kind), row.tufts)
            << row.surface;
        EXPECT_EQ(Grass().GetPatch().GetCount(), row.tufts);
    }
}

TEST_F(Meadow, IsAsDenseForWhoRuns) {
    Sow(SurfaceTags::E_Grass2);
    // About 5 units a second for 7 seconds, 35 units in all.
    Walk({0, 0, 0.167f}, 210);
    // The field has 36 * 36 = 1296 cells, and at least 1258 of them must be planted.
    EXPECT_GT(Grass().GetPatch().GetCount(), 36 * 36 * 0.97);
}

TEST_F(Meadow, IsAsDenseBehindAPathAndSways) {
    // Nothing grows on the stone, so the cells passed there are empty when the surface changes and
    // have to be filled later.
    Sow(SurfaceTags::E_Stone);
    Walk({0, 0, 0.09f}, 20);
    SetSurface(SurfaceTags::E_Grass2);
    Walk({0, 0, 0.09f}, 210);
    EXPECT_GT(Grass().GetPatch().GetCount(), 36 * 36 * 0.97);

    // The camera follows 6 units behind the player.
    m_eye.pos.z = m_player.z - 6;
    const auto grass = [] { Grass().Render(); };
    Draw(grass);
    EXPECT_GT(RedAt(m_player), 240);
    // The field ends before a point 20 units ahead, where the floor is bare.
    EXPECT_LE(RedAt(m_player + NVec3(0, 0, 20)), kAmbient);
    const Data before = m_picture;
    // Nobody walks between the two pictures, so the difference comes from the passing frames
    // alone.
    Frames();
    Draw(grass);
    EXPECT_TRUE(m_picture != before);

    // The place is far beyond the range of an int, and the old tufts must go without any new ones
    // being planted.
    Walk({1e12f, 0, 0}, 1);
    EXPECT_EQ(Grass().GetPatch().GetCount(), 0);
}

TEST_F(Meadow, FireSpreadsWithFiveFramesAndLeavesThePlaceBare) {
    for (const int frames : {4, 5}) {
        Sow(SurfaceTags::E_Grass2, frames);
        Walk({0, 0, 0.09f}, 210);
        const NVec3 hearth = m_player;
        // The fire starts just behind the player, who then stands still while it burns.
        Grass().StartFire(hearth - NVec3(0, 0, 0.4f));
        Walk({}, 17);
        EXPECT_EQ(Count([&](const S_GrassClump& clump) { return clump.texture_frame == frames - 1; }), 1);
        // With four frames only the tuft that was lit has burnt. With five the fire has also
        // caught 8 more, making 9.
        EXPECT_EQ(Count([](const S_GrassClump& clump) { return clump.texture_frame > 0; }), frames == 4 ? 1 : 9);
        // Jumps 20 units away and walks the same 20 back, so the field is planted anew on the way,
        // but not within 8 units of the fire.
        Walk({0, 0, -20}, 1);
        Walk({0, 0, 0.2f}, 100);
        EXPECT_EQ(Count([&](const S_GrassClump& clump) { return clump.pos.SquareDistance(hearth) < 8 * 8; }), 0);
    }
}

}  // namespace
