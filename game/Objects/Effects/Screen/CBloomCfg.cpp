/*
 * Blends the settings of each live configuration into the shared bloom settings. The constructor
 * enters the object in a list and installs UpdateBloom as the hook; that sorts the list if it is
 * marked dirty, asks each entry for its weight and applies those above zero. Each works on what
 * the ones before it left, so the order matters. New attributes and destruction mark the list
 * dirty.
 */
#include "game/Objects/Effects/Screen/CBloomCfg.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "platform/rw/math/RwMatrix.h"
#include "platform/rw/math/RwV3d.h"

const RWS::ClassId CBloomCfg::kClassId = RWS::CClassFactory::Registrar<CBloomCfg>("CBloomCfg");

const RWS::AttributeTable<CBloomCfg> CBloomCfg::kAttributes = {
    {0, &CBloomCfg::m_Priority},
    {1, &CBloomCfg::m_Base_Enable},
    {2, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::Threshold>},
    {3, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::CoreIntensity>},
    {4, &CBloomCfg::m_Accumulate_Enable},
    {5, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::Accumulate_Samples>},
    {6, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::Accumulate_Intensity>},
    {7, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::Accumulate_Scale>},
    {8, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::Accumulate_Rotate>},
    {9, &CBloomCfg::m_Apply_Enable},
    {10, &CBloomCfg::ReadTint},
    {11, RWS::Into<&CBloomCfg::m_settings, &BloomSettings::Intensity>},
    {12, &CBloomCfg::m_Radius_Use},
    {13, &CBloomCfg::m_Radius_Far},
    {14, &CBloomCfg::m_Radius_Near},
    {15, &CBloomCfg::m_Direction_Use},
    {16, &CBloomCfg::m_Direction_Focus},
    {17, RWS::Into<&CBloomCfg::m_fade>},
    {18, &CBloomCfg::m_Event_On, &CBloomCfg::On},
    {19, &CBloomCfg::m_Event_Off, &CBloomCfg::Off},
    {20, RWS::Into<&CBloomCfg::m_fade, &EnableFade::m_Message_Pulse>},
    {21, &CBloomCfg::m_Message_Speed},
};

CBloomCfg::CBloomCfg(const RWS::CAttributePacket&) {
    s_List.insert(s_List.begin(), this);
    CBloom::SetLiveHook(UpdateBloom);
}

CBloomCfg::~CBloomCfg() {
    std::erase(s_List, this);
    s_SortDirty = true;
}

void CBloomCfg::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // A packet may have changed the priority, so the order can't be relied on any more.
    s_SortDirty = true;
}

void CBloomCfg::ReadTint(const RWS::CAttributeCommand& command) {
    const uint32_t colour = command.GetAs_RwUInt32();
    const auto part = [&](int byte) { return static_cast<float>(colour >> 8 * byte & 0xFF) / 255; };
    m_settings.Tint_R = part(0);
    m_settings.Tint_G = part(1);
    m_settings.Tint_B = part(2);
}

float CBloomCfg::GetAlpha(const RwMatrix& camera, float step) {
    // The fade is stepped before any early return, so it goes on while the camera is out of range
    // or looks away.
    float weight = m_fade.Step(step, m_Message_Speed, m_Message_Speed);
    const RwV3d way = *GetPosition() - camera.pos;
    if (m_Radius_Use) {
        const float distance = RwV3dLength(way);
        if (distance >= m_Radius_Far) return 0;
        // With radii 1 and 2, a distance of 1.5 halves the weight. Equal radii would divide by
        // zero, so they give the full weight up to the edge.
        if (m_Radius_Far != m_Radius_Near) weight *= 1 - (distance - m_Radius_Near) / (m_Radius_Far - m_Radius_Near);
    }
    if (!m_Direction_Use) return weight;
    const float straight = RwV3dDotProduct(RwV3dNormalize(way), camera.at);
    // The cosine to a power: with focus 40, looking 10 degrees past it leaves about 0.54. Negative
    // cosines are cut first, as a fractional power of them would be NaN.
    return straight < 0 ? 0 : weight * std::pow(straight, m_Direction_Focus);
}

// Each goes before its equals, unless that is the very first place.
void CBloomCfg::Sort() {
    // An insertion sort, ascending: all before next is in order already. Priorities 50, 30, 50
    // become 30, 50, 50, with the last one now in the middle.
    for (auto next = s_List.begin(); next != s_List.end(); ++next) {
        const float priority = (*next)->m_Priority;
        auto place = s_List.begin();
        if (place != next && (*place)->m_Priority <= priority) {
            // If none is found the place is next itself, and the rotation changes nothing.
            place = std::find_if(place + 1, next, [&](const CBloomCfg* each) { return each->m_Priority >= priority; });
        }
        std::rotate(place, next, next + 1);
    }
}

void CBloomCfg::UpdateBloom(const RwMatrix& camera, float step) {
    if (std::exchange(s_SortDirty, false)) Sort();
    for (CBloomCfg* each : s_List) {
        const float weight = each->GetAlpha(camera, step);
        if (weight > 0) each->Apply(CBloom::s_Live, weight);
    }
}

void CBloomCfg::Apply(BloomSettings& live, float weight) const {
    using Settings = BloomSettings;
    const auto pull = [&](std::initializer_list<float Settings::*> values) {
        // Moves each value by a part of the way to its own: from 0.8 towards 0.4, weight 0.5 gives
        // 0.6 and weight 1 gives 0.4. Above 1 it overshoots; weight 2 gives 0.
        for (const auto value : values) live.*value += weight * (m_settings.*value - live.*value);
    };
    if (m_Base_Enable) pull({&Settings::Threshold, &Settings::CoreIntensity});
    if (m_Apply_Enable) pull({&Settings::Tint_R, &Settings::Tint_G, &Settings::Tint_B, &Settings::Intensity});
    if (m_Accumulate_Enable) {
        pull({&Settings::Accumulate_Samples, &Settings::Accumulate_Intensity, &Settings::Accumulate_Scale,
              &Settings::Accumulate_Rotate});
    }
}
