// Draws what DebugLib has been given, shapes after the scene and texts after the interface, and reads the remote for
// it. Assertions, and debug lines that ask for it, appear as its texts. There is none in game_final.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/mainloop/MainLoop.h"

namespace DebugLib {

class Manager final : public RWS::CEventHandler {
public:
    static void Create();
    static void Release();
    static Manager* Instance() { return s_instance; }

    void HandleEvents(RWS::CMsg& msg) override;
    bool IsAsking() const { return m_asking; }            // the message under way is its question to the remote
    RwV2d GetListOrigin() const { return m_listOrigin; }  // where the texts without a place begin

private:
    static constexpr RwV2d kListHome = {10, 50};

    Manager();
    ~Manager() override;
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void ScrollList(float seconds);
    void RenderTextLines(const RWS::MainLoop::sUpdateData& frame);
    static void RenderPrimitives(RwCamera* camera);

    inline static Manager* s_instance = nullptr;
    RWS::CEventId m_padMsg[_btCount], m_stickLtXMsg, m_stickLtYMsg;
    float m_lStickX = 0, m_lStickY = 0;
    float m_frameTime = 0;
    RwV2d m_listOrigin = kListHome;
    float m_doubleClickWatch = 0;  // seconds
    bool m_dumpMemoryLog = false;
    bool m_asking = false;
};

}  // namespace DebugLib
