// Lays a colour over the scene, under the windows, and takes it away again. It goes on while the game is paused.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/rw/math/RwTypes.h"

class CFade : public RWS::CEventHandler {
public:
    static void Create();
    static void Release();
    static CFade* Instance() { return msp_instance; }

    void HandleEvents(RWS::CMsg& msg) override;

    // Both begin with the colour that is there now.
    void FadeOut(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha, float seconds);
    void FadeIn(float seconds);
    void Reset();
    bool IsFading() const { return m_fadeDuration > 0; }

    void Update(float step);
    void Render() const;

private:
    static inline CFade* msp_instance = nullptr;

    CFade();

    float m_fadeDuration = 0, m_fadeTimer = 0;
    RwRGBA m_fadeBeg{0, 0, 0, 0}, m_fadeCur{0, 0, 0, 0}, m_fadeEnd{0, 0, 0, 0};
};
