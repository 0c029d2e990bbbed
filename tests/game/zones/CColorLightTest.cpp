#include "game/Objects/Lights/CColorLight.h"

#include "game/Objects/Lights/CFastLight.h"
#include "game/System/Types/EngineLight.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/world/RpLight.h"
#include "tests/Scene.h"
#include "tests/game/ClumpWorld.h"

namespace {

// A small white wall, four units before the camera, in the zone of one light.
class ColorLightTest : public ClumpWorld, protected Scene {
protected:
    ColorLightTest() {
        host::Options options;
        options.virtualTime = true;
        options.nand = testing::TempDir() + "five-domains-lights";
        host::start(options);
        RwStartGraphics();
        m_wall = Place(MakeGeometry(WallMesh(0.5f), MakeMaterial({255, 255, 255, 255})), FrameAt({0, 0, 4}));
    }
    ~ColorLightTest() override { RwSetDevice(nullptr); }

    static Packet LightPacket(uint32_t kind, const RwRGBA& color) {
        return Entity("CColorLight", {}).Colour(0, color).Section("CBaseLight").U32(0, kind);
    }

    // The colour in the middle of the wall.
    RwRGBA Look() {
        RpWorldAddAtomic(ZoneWorld(), m_wall);
        const RwRGBA blue{0, 0, 255, 255};
        RwCameraClear(camera, &blue, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        RwCameraBeginUpdate(camera);
        RpWorldForAllWorldSectorsInFrustum(
            ZoneWorld(), camera, [](RpWorldSector* sector, void*) { return sector; }, nullptr);
        RpAtomicRender(m_wall);
        RwCameraEndUpdate(camera);
        RpWorldAddAtomic(world, m_wall);
        RwRGBA pixel{0, 0, 0, 255};
        gx::readPixels({320, 240, 1, 1}, &pixel.red);
        return pixel;
    }
    static bool Near(const RwRGBA& a, const RwRGBA& b) {
        return std::abs(a.red - b.red) <= 3 && std::abs(a.green - b.green) <= 3 && std::abs(a.blue - b.blue) <= 3;
    }

private:
    RpAtomic* m_wall;
};

constexpr RwRGBA kColor{200, 100, 40, 255}, kDark{0, 0, 0, 255};

TEST_F(ColorLightTest, EachKindShinesInItsWay) {
    const RwMatrix aside = At(3, 0, 0);
    const struct {
        const char* what;
        Packet packet;
        RwRGBA wall;
    } cases[] = {
        {"none", LightPacket(0, kColor), kDark},
        {"directional", LightPacket(1, kColor), kColor},
        {"ambient", LightPacket(2, kColor), kColor},
        {"only on the world", LightPacket(2, kColor).U32(3, 2), kDark},
        {"only on models", LightPacket(2, kColor).U32(3, 1), kColor},
        {"off", LightPacket(2, kColor).Section("CColorLight").Flag(1, false), kDark},
        {"spot", LightPacket(4, kColor), {197, 98, 39, 255}},
        {"spot that misses", LightPacket(4, kColor).Real(1, 30).Place(aside), kDark},
        {"spot that is wide enough", LightPacket(4, kColor).Real(1, 60).Place(aside), {160, 80, 32, 255}},
        {"point out of reach", LightPacket(3, kColor).Real(2, 3.9f), kDark},
    };
    for (const auto& c : cases) {
        Open<Lights::CColorLight>(c.packet);
        const RwRGBA wall = Look();
        EXPECT_TRUE(Near(wall, c.wall)) << c.what << ": " << +wall.red << ' ' << +wall.green << ' ' << +wall.blue;
        Close();
    }
}

TEST_F(ColorLightTest, MessagesSwitchIt) {
    auto* light = Open<Lights::CColorLight>(
        LightPacket(1, kColor).U32(3, 1).Section("CColorLight").Text(2, "Dawn").Text(3, "Dusk").Text(4, "Blink"));
    const struct {
        const char* message;
        bool shines;
    } steps[] = {{"Dusk", false}, {"Dusk", false}, {"Dawn", true}, {"Blink", false}, {"Blink", true}};
    for (const auto& [message, shines] : steps) {
        Send(message);
        EXPECT_EQ(RpLightGetFlags(light->GetLight()), shines ? 1u : 0u) << message;
        EXPECT_TRUE(Near(Look(), shines ? kColor : kDark)) << message;
    }
}

TEST_F(ColorLightTest, ItGoesWithItsEntity) {
    auto* light = Open<Lights::CColorLight>(LightPacket(1, kColor));
    RpWorld* zone = ZoneWorld();
    ASSERT_EQ(zone->lights.size(), 1u);
    EXPECT_EQ(CFastLight::m_LightCount, 1);
    EXPECT_EQ(CFastLight::m_Lights[0], zone->lights[0]);

    // Without a kind it leaves the world, and comes back with one.
    const auto change = [&](uint32_t kind) {
        light->HandleAttributes(*RWS::CAttributePacket::Create(LightPacket(kind, kColor).Write().Take(), "Test"));
    };
    change(0);
    EXPECT_TRUE(zone->lights.empty());
    EXPECT_EQ(CFastLight::m_LightCount, 0);
    change(2);
    EXPECT_EQ(zone->lights.size(), 1u);
    EXPECT_EQ(CFastLight::m_LightCount, 0);
    change(1);
    EXPECT_EQ(CFastLight::m_LightCount, 1);

    light->RegisterForDelete();
    RWS::AssetTracker::PurgeDeleteList();
    EXPECT_TRUE(zone->lights.empty());
    EXPECT_EQ(CFastLight::m_LightCount, 0);
    EXPECT_TRUE(Near(Look(), kDark));
}

}  // namespace

TEST_F(ColorLightTest, AnOwnedLightIsDestroyedOnce) {
    Light::CSmartPtr light;
    light = RpLightCreate(rpLIGHTAMBIENT);
    Light::Destroy(light);
    EXPECT_FALSE(light);
}
