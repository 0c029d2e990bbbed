// Whether something is being shown instead of played.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace ProgressTracking {

class CCutscenesTracker : public RWS::Entity<CCutscenesTracker, RWS::CEventHandler> {
public:
    static void CreateInstance();
    static void DeleteInstance();
    static CCutscenesTracker* GetInstance();  // null without one

    bool IsInCutscene() const { return m_isInMovie || m_isInIGC || m_isInFMA; }
    bool IsInMovie() const { return m_isInMovie; }

private:
    void StartIGC() { m_isInIGC = true; }
    void EndIGC() { m_isInIGC = false; }
    void StartMovie() { m_isInMovie = true; }
    void EndMovie() { m_isInMovie = false; }
    void SwitchFMA(RWS::CMsg& msg) { m_isInFMA = RWS::MsgGetInt(msg) != 0; }

    friend Entity;
    static const RWS::AttributeTable<CCutscenesTracker> kAttributes;

    bool m_isInMovie = false;
    bool m_isInIGC = false;  // a cutscene that the engine draws
    bool m_isInFMA = false;  // a scripted move of the camera
};

}  // namespace ProgressTracking
