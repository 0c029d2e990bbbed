// What the game does to the engine's lights.
#pragma once

struct RpLight;
namespace RWS {
class CAttributePacket;
}

namespace Light {

void Destroy(RpLight* light);  // with its frame; what hung on that stays
// Puts the light where its entity's packet places it.
void HandleSystemCommands(RpLight* light, const RWS::CAttributePacket& packet);

// Owns a light with its frame. Another one takes its place by assignment, null destroys it.
class CSmartPtr {
public:
    CSmartPtr() = default;
    CSmartPtr(const CSmartPtr&) = delete;
    CSmartPtr& operator=(const CSmartPtr&) = delete;
    ~CSmartPtr() { *this = nullptr; }

    CSmartPtr& operator=(RpLight* light);
    operator RpLight*() const { return m_light; }
    void HandleSystemCommands(const RWS::CAttributePacket& packet) {
        if (m_light) Light::HandleSystemCommands(m_light, packet);
    }

private:
    RpLight* m_light = nullptr;
};

inline void Destroy(CSmartPtr& light) { light = nullptr; }

}  // namespace Light
