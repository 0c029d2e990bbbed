#include "game/Objects/InteractiveObjects/CInteractIcon.h"

#include <algorithm>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Messages/CMsg.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UICore/ButtonSigns.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "platform/rw/draw/RwIm2D.h"

namespace Interaction {

static constexpr const char* sc_stateClumps[] = {"Disabled",  "DefaultState",  "DefaultToProx",
                                                 "Proximity", "ProxToDefault", "Action"};

void CInteractIcon::PostCreate(const RWS::CAttributePacket* packet) {
    constexpr uint16_t kInTheScene = 0xFFFF;
    CClumpWithCollision::PostCreate(packet);
    if (InteractIconRequired()) LinkMsg(RWS::iMsgRenderPrepared, nullptr, kInTheScene);
    ShowIcon(InteractIconIsEnabled());
}

void CInteractIcon::HandleEvents(RWS::CMsg& msg) {
    CClumpWithCollision::HandleEvents(msg);
    if (msg == RWS::iMsgRenderPrepared) WriteButton();
    if (m_state == sDisabled || !(msg == RWS::iMsgRunningTick)) return;
    if (!InteractIconRequired() || !InteractIconIsEnabled() || SAnimationIsPlaying()) return;
    if (m_state == sProxToDefault) {
        SwitchToState(sDefault, false);
    } else if (m_state == sDefaultToProx) {
        SwitchToState(sProximity, false);
    } else {
        AdvanceIcon();
    }
}

void CInteractIcon::SAnimationStopped() {
    if (!InteractIconIsEnabled() && m_state != sAction) {
        SwitchToState(sDisabled, true);
    } else if (m_state == sDefault && InteractIconNumPotentialInteractors() > 0) {
        SwitchToState(sDefaultToProx, false);
    } else {
        AdvanceIcon();
    }
    if (GetSAnimationState() == SIMPLE_ANIMATION_STATE_STOPPED) SimpleAnimationFinalise(false);
}

// What follows when an animation has just ended, and also when there is none.
void CInteractIcon::AdvanceIcon() {
    if (m_state == sAction) {
        const bool usedUp = InteractIconUseOnce();
        SwitchToState(usedUp ? sDisabled : sDefault, usedUp);
    } else if (m_state == sProximity && InteractIconNumPotentialInteractors() == 0) {
        SwitchToState(sProxToDefault, false);
    }
}

void CInteractIcon::SwitchToState(State state, bool hide) {
    if (!InteractIconRequired()) return;
    if (state != sDisabled && HasClumpState(sc_stateClumps[state])) {
        const bool loops = state == sDefault || state == sProximity;
        EnableForcedUpdates(true);
        PlayClumpAnimation(sc_stateClumps[state], loops ? SIMPLE_ANIMATION_STYLE_CYCLE : SIMPLE_ANIMATION_STYLE_STOP);
    }
    if (RpClump* clump = GetClump()) hide ? BravelT1ClumpStopRendering(clump) : BravelT1ClumpStartRendering(clump);
    m_state = state;
}

bool CInteractIcon::ShowsSign() const {
    const bool near = m_state == sDefaultToProx || m_state == sProximity || m_state == sProxToDefault;
    return near && GetIsVisible() && GetSimpleAnimationHierarchy() && CZoneManager::GetInstance()->GetRenderZone();
}

// On both sides of the sign.
void CInteractIcon::WriteButton() const {
    constexpr uint32_t kSignTag = 50;
    constexpr float kHeight = 0.57f, kRoom = 0.5f, kThickness = 0.05f;  // metres
    constexpr RwRGBA kInk{38, 34, 56, 255};
    const int sign = m_reader >= 0 && ShowsSign() ? GetBoneRef(kSignTag) : -1;
    const Font::CFont* font = sign >= 0 ? Font::FindFont("fontHUD") : nullptr;
    if (!font) return;

    const Font::TransformScope inMetres;
    const std::u16string name = UI::NameButton(u'Ⓑ', m_reader);
    const float height = std::min(kHeight, kHeight * kRoom / font->GetStringWidth(name.c_str(), kHeight));
    std::vector<RwIm2DVertex> letters;
    font->Place(name.c_str(), {-1, -height / 2, 2, height}, height, kInk, {Font::eJustifyCentre}, nullptr, nullptr,
                letters);
    std::vector<RwIm3DVertex> vertices;
    for (const float side : {1.0f, -1.0f}) {
        for (const RwIm2DVertex& corner : letters) {
            vertices.push_back(
                Immediate3D::Vertex({-side * corner.x, -corner.y, -side * kThickness}, kInk, {corner.u, corner.v}));
        }
    }
    RwMatrix place;
    RwMatrixMultiply(&place, GetBoneMatrix(static_cast<uint32_t>(sign)), GetMatrix());
    const Immediate3D::BlendingScope blending(rwBLENDSRCALPHA, rwBLENDINVSRCALPHA,
                                              RwTextureGetRaster(font->GetTexture()));
    Immediate3D::Draw(rwPRIMTYPETRILIST, vertices, &place);
}

}  // namespace Interaction
