// The list of lights: the chosen one shows its axes and its reach in the scene.
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <numbers>
#include <vector>

#include "game/System/Graphics/Immediate3D.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/ResourceDebug/ResourceDebug.h"
#include "game/System/ResourceDebug/ResourceItem.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpLight.h"

namespace ResourceDebug {

namespace {

constexpr sTransTable LightTypeTable[] = {
    {"Directional", rpLIGHTDIRECTIONAL}, {"Ambient", rpLIGHTAMBIENT}, {"Point", rpLIGHTPOINT}, {"Spot", rpLIGHTSPOT},
    {"Soft Spot", rpLIGHTSPOTSOFT},
};
constexpr const char* kChannelNames[] = {"rpLIGHTLIGHTATOMICS",
                                         "rpLIGHTLIGHTWORLD",
                                         "Misc",
                                         "brvLIGHTLIGHTPLAYER",
                                         "brvLIGHTLIGHTENEMY",
                                         "Misc",
                                         "Misc",
                                         "Misc"};

// Lines in the light's own space.
struct Wire {
    void AddLine(const RwV3d& from, const RwV3d& to, RwRGBA colour) {
        ends.insert(ends.end(), {Immediate3D::Vertex(from, colour), Immediate3D::Vertex(to, colour)});
    }
    void AddCircle(const RwV3d& centre, const RwV3d& first, const RwV3d& second, int segments, RwRGBA colour) {
        const auto point = [&](int corner) {
            const float angle =
                2 * std::numbers::pi_v<float> * static_cast<float>(corner) / static_cast<float>(segments);
            return centre + first * std::cos(angle) + second * std::sin(angle);
        };
        for (int i = 0; i < segments; ++i) {
            AddLine(point(i), point(i + 1), colour);
            if (centre.z != 0) AddLine(point(i), {}, colour);  // a cone's
        }
    }

    std::vector<RwIm3DVertex> ends;
};

class CLightDebug_DebugMenu_CustomItem : public RWS::DebugMenu::CCustomItem {
public:
    explicit CLightDebug_DebugMenu_CustomItem(const RpLight* light) : m_Light(light) {
        RWS::DebugMenu::Add(GetLabel(s_ResourceCount++).c_str(), this, AddFolder("Lights"));
    }

    void TextFunc(char* text, int size) override {
        const char* type = ID2String(LightTypeTable, m_Light->lightType);
        std::snprintf(text, static_cast<size_t>(size), "%s", type ? type : "Unknown Type");
    }
    void SelectedFunc() override {
        if (m_Light->frame) Draw();
        Describe();
    }

private:
    bool IsSpot() const { return m_Light->lightType == rpLIGHTSPOT || m_Light->lightType == rpLIGHTSPOTSOFT; }
    void Draw() const;
    void Describe() const;

    static inline int s_ResourceCount = 0;
    const RpLight* m_Light;
};

void CLightDebug_DebugMenu_CustomItem::Draw() const {
    constexpr RwV3d kX{1, 0, 0}, kY{0, 1, 0}, kZ{0, 0, 1};
    constexpr float kAxisBegin = -0.05f, kAxisEnd = 0.3f, kConeLength = 5;
    constexpr int kCircleSegments = 20, kConeSegments = 15;
    Wire wire;
    wire.AddLine(kZ * kAxisBegin, kZ * kAxisEnd, {0, 0, 255, 255});
    wire.AddLine(kY * kAxisBegin, kY * kAxisEnd, {0, 255, 0, 255});
    wire.AddLine(kX * kAxisBegin, kX * kAxisEnd, {255, 0, 0, 255});
    if (m_Light->lightType == rpLIGHTPOINT) {
        const float radius = m_Light->radius;
        wire.AddCircle({}, kX * radius, kZ * radius, kCircleSegments, {0, 128, 0, 255});
        wire.AddCircle({}, kY * radius, kZ * radius, kCircleSegments, {128, 0, 0, 255});
        wire.AddCircle({}, kX * radius, kY * radius, kCircleSegments, {0, 0, 128, 255});
    } else if (IsSpot()) {
        const float radius = kConeLength * std::tan(m_Light->coneAngle);
        wire.AddCircle(kZ * kConeLength, kX * radius, kY * radius, kConeSegments, {128, 128, 128, 255});
    }
    RenderState::SetZMode(RenderState::NormalZBuffer);
    RenderState::SetCullMode(RenderState::CullNone);
    RenderState::SetBlend(RenderState::NoBlend);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    Immediate3D::Draw(rwPRIMTYPELINELIST, wire.ends, RwFrameGetLTM(m_Light->frame));
}

void CLightDebug_DebugMenu_CustomItem::Describe() const {
    const RpLight& light = *m_Light;
    Caption caption;
    if (light.lightType >= rpLIGHTPOINT) caption.Add("Radius %0.3f", light.radius);
    caption.Add("Colour <%0.2f,%0.2f,%0.2f>", light.color.red, light.color.green, light.color.blue);
    if (IsSpot()) caption.Add("Cone Angle %0.3f", light.coneAngle * 3.14159f * 2);
    caption.Add("World 0x%08X", static_cast<unsigned>(reinterpret_cast<uintptr_t>(light.world)));
    for (int channel = 0; channel < 8; ++channel) {
        if (RpLightGetFlags(&light) & 1u << channel) {
            caption.Add("Light Channel %d (%s)", channel, kChannelNames[channel]);
        }
    }
}

}  // namespace

bool LightDebugAttach() {
    using Item = CLightDebug_DebugMenu_CustomItem;
    if (RpLightGetPluginOffset(kPluginId) >= 0) return true;
    const auto construct = [](RpLight* light, RwInt32 offset, RwInt32) {
        *RwPluginRecord<Item*>(light, offset) = new Item(light);
        return true;
    };
    const auto destroy = [](RpLight* light, RwInt32 offset, RwInt32) { delete *RwPluginRecord<Item*>(light, offset); };
    return RpLightRegisterPlugin(sizeof(Item*), kPluginId, construct, destroy, nullptr) >= 0;
}

}  // namespace ResourceDebug
