// Draws what the debug tools have been given when its start-render message comes, and times the tick.
// The main loop of game_debug has the only one.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/rw/draw/RwRenderState.h"

struct RwCamera;

namespace RWS::DebugTools {

class DisplayDebugTools : public CEventHandler {
public:
    DisplayDebugTools();
    ~DisplayDebugTools() override;
    static DisplayDebugTools* GetInstance() { return pDisplayDebugToolsInstance; }

    void HandleEvents(CMsg& msg) override;
    void Poll(RwCamera* camera, bool beginUpdate);  // false: the camera's update is under way

    void SetStartRenderEvent(const char* name);
    void SetRenderPriority(uint16_t priority);
    void SetRENDERSTATECULLMODE(RwCullMode mode) { m_rwRENDERSTATECULLMODE = mode; }
    void SetRENDERSTATESRCBLEND(RwBlendFunction function) { m_rwRENDERSTATESRCBLEND = function; }
    void SetRENDERSTATEDESTBLEND(RwBlendFunction function) { m_rwRENDERSTATEDESTBLEND = function; }
    void SetRENDERSTATEVERTEXALPHAENABLE(bool on) { m_rwRENDERSTATEVERTEXALPHAENABLE = on; }
    void SetRENDERSTATEZWRITEENABLE(bool on) { m_rwRENDERSTATEZWRITEENABLE = on; }
    void SetRENDERSTATEZTESTENABLE(bool on) { m_rwRENDERSTATEZTESTENABLE = on; }

private:
    void Draw(RwCamera* camera) const;

    static inline DisplayDebugTools* pDisplayDebugToolsInstance = nullptr;
    CEventId m_StartRender;
    uint16_t m_link_priority = 0;
    RwCullMode m_rwRENDERSTATECULLMODE = rwCULLMODECULLNONE;
    RwBlendFunction m_rwRENDERSTATESRCBLEND = rwBLENDSRCALPHA, m_rwRENDERSTATEDESTBLEND = rwBLENDINVSRCALPHA;
    bool m_rwRENDERSTATEVERTEXALPHAENABLE = true, m_rwRENDERSTATEZWRITEENABLE = false;
    bool m_rwRENDERSTATEZTESTENABLE = true;
};

}  // namespace RWS::DebugTools
