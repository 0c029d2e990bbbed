// A thing that appears near a player when it is enabled, follows the nearest one, and slows and drains all it touches.
//
// It appears, chases and grabs, each with an effect and a sound; it moves only where there are navigation cells.
#pragma once

#include "game/AI/ColourPulse.h"
#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Audio {
class EventSource;
}
namespace Characters {
class CAIController;
}

namespace Interaction {

class CGrabber : public RWS::Entity<CGrabber, CInteractiveObject> {
public:
    explicit CGrabber(const RWS::CAttributePacket& packet);
    ~CGrabber() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void OnHit(const Physics::SHitInfo& hit) override;
    void CreateDefaultCollider() override;
    bool OnInteract(Context*, const Physics::SHitInfo&) override { return true; }

    // So far from him, on his mesh; or where he is.
    NVec3 FindSpawnPoint(Characters::CAIController* controller, float distance) const;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CGrabber> kAttributes;
    void Enable();
    void Disable();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Chase(float seconds);
    void MoveTo(const NVec3& place);
    void ChooseEffect();
    void PlaceEffects();
    void StartLoop(bool grabs);
    void StopLoop();
    void ShowDetails(float seconds);

    float m_radius = 0;  // of its sensor; nearer than this it slows down
    float m_moveSpeed = 0;
    float m_acceleration = 0;     // speed gained in a tick
    float m_healthDrainRate = 0;  // hit points a second
    float m_spawnDistance = 0;
    const char *m_pSfxNameSpawn = nullptr, *m_pSfxNameChase = nullptr, *m_pSfxNameGrab = nullptr;
    Sfx::EffectWrapper m_sfxSpawn, m_sfxChase, m_sfxGrab;
    bool m_enabled = false;
    NVec3 m_velocity;
    float m_damageDone = 0;  // gathered from all whom it touches, until it makes a whole point
    RWS::CEventId m_msgOnEnable, m_msgOnDisable;

    const char* m_pParamName = nullptr;  // of the loop: it follows the distance, up to m_paramRange
    float m_paramRange = 0;
    const char *m_pCueEnable = nullptr, *m_pCueDisable = nullptr, *m_pCueChase = nullptr, *m_pCueGrab = nullptr;
    RWS::WeakPtr<Audio::EventSource> m_begSound, m_loopingSound;
    bool m_loopIsDue = false;  // when the first sound has ended, which may be the end of its source

    AI::Debug::ColourPulse m_pulse{{128, 0, 0, 32}, DebugLib::g_colRed, 1};
};

}  // namespace Interaction
