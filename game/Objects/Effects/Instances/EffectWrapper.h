// One effect for an owner that is no animated character: he sets its type once, moves it, starts and stops it.
//
// All instances that it has started end with it. Those of a type with several tags run side by side; the first one
// speaks for them.
#pragma once

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/QuorveFrameWork/RWSGUID.h"
#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

class CZone;
namespace Characters {
class CCharacterBehaviour;
}
namespace Effects {
struct SFX_instance;
struct SFX_type;
}  // namespace Effects

namespace Sfx {

class EffectWrapper {
public:
    using EndCallback = void (*)(void* data);

    EffectWrapper() = default;
    EffectWrapper(const EffectWrapper&) = delete;
    EffectWrapper& operator=(const EffectWrapper&) = delete;
    ~EffectWrapper() { Stop(true); }

    // False without a type. The effect's tags are bones of the character, who may be null. With a name the effect sits
    // on tag 0, whatever its resource says.
    bool Setup(const RWSGUID* resourceId, const char* animationName, Characters::CCharacterBehaviour* character);
    bool Setup(Effects::SFX_type* type, Characters::CCharacterBehaviour* character);

    // The callback hears when the effect has ended by itself. Fails while it runs, and forgets the earlier callback.
    bool Start(CZone* zone, bool loop, bool freezeAtEnd, EndCallback callback = nullptr, void* data = nullptr);
    bool Stop(bool immediate);  // or at the end of its animation; false when it doesn't run
    bool IsActive() const { return m_instanceHandle != nullptr; }
    bool AnimationFinished() const;
    float GetAnimDuration() const;

    void SetPosition(const NVec3& position);
    void SetDirection(const NVec3& direction);
    void SetMatrix(const RwMatrix& matrix);
    NVec3 GetPosition() const { return m_matrix.pos; }
    void Show(bool visible) { m_visible = visible; }
    bool GetVisible() const { return m_visible; }
    Characters::CCharacterBehaviour* GetCharacter() const { return m_pCharacter.GetNativePointer(); }

private:
    static void BaseMatrix(RwMatrix* matrix, void* wrapper);
    static void BoneMatrix(uint32_t tag, RwMatrix* matrix, void* wrapper);
    static bool GetVisibilityCallback(void* wrapper);
    static void EffectInstanceDestroy(Effects::SFX_instance* instance, void* wrapper);

    Effects::SFX_type* m_typeHandle = nullptr;
    Effects::SFX_instance* m_instanceHandle = nullptr;
    RwMatrix m_matrix;
    EndCallback m_callbackFn = nullptr;
    void* m_callbackData = nullptr;
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_pCharacter;
    bool m_visible = true;
};

}  // namespace Sfx
