/*
 * Adds up the blur of all live configurations, which enter a shared list when made and leave it
 * when destroyed. Taking the total also steps each fade, so asking twice in a picture would run
 * them at double speed.
 */
#include "game/Objects/Effects/Screen/CMotionBlurCfg.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CMotionBlurCfg::kClassId = RWS::CClassFactory::Registrar<CMotionBlurCfg>("CMotionBlurCfg");

const RWS::AttributeTable<CMotionBlurCfg> CMotionBlurCfg::kAttributes = {
    {0, &CMotionBlurCfg::m_Level},
    {1, RWS::Into<&CMotionBlurCfg::m_fade>},
    {2, &CMotionBlurCfg::m_Event_On, &CMotionBlurCfg::On},
    {3, &CMotionBlurCfg::m_Message_Speed_On},
    {4, &CMotionBlurCfg::m_Event_Off, &CMotionBlurCfg::Off},
    {5, &CMotionBlurCfg::m_Message_Speed_Off},
    {6, RWS::Into<&CMotionBlurCfg::m_fade, &EnableFade::m_Message_Pulse>},
};

CMotionBlurCfg::CMotionBlurCfg(const RWS::CAttributePacket&) { s_List.push_back(this); }
CMotionBlurCfg::~CMotionBlurCfg() { std::erase(s_List, this); }

float CMotionBlurCfg::GetTotalBlur(float step) {
    // The sum has no upper limit: two at level 1, both fully faded in, give 2.
    float total = 0;
    for (CMotionBlurCfg* each : s_List) total += each->GetBlur(step);
    return total;
}
