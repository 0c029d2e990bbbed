// The animations that an artist attached to a clump entity, grouped into the same named states as its models.
//
// Nothing plays yet: only the names of the states are read.
#pragma once

struct RpClump;
struct RpDMorphAnimation;
struct RtAnimAnimation;
struct RtDict;
namespace RWS {
class CAttributePacket;
struct CMsg;
}  // namespace RWS

// What happens when an animation ends.
enum SimpleAnimationStyle {
    SIMPLE_ANIMATION_STYLE_CYCLE,
    SIMPLE_ANIMATION_STYLE_RESET,
    SIMPLE_ANIMATION_STYLE_STOP,
    SIMPLE_ANIMATION_STYLE_FINAL,
};

class CSimpleAnimation {
public:
    virtual void HandleEvents(RWS::CMsg&) {}
    virtual void HandleAttributes(const RWS::CAttributePacket&) {}
    virtual ~CSimpleAnimation() = default;
    virtual void SetClumpState(const char*) {}

    // The state that a resource belongs to: what stands behind the first @ or + of its name, else "DefaultState".
    static const char* GetStateName(const char* resourceName);

    // The name of the state stays the caller's.
    void InitState(RpClump*, const RWS::CAttributePacket&, const char* /*state*/) {}
    void AddState(RpClump*, RtAnimAnimation*, RpDMorphAnimation*, RtDict* /*uv*/, RtDict* /*colours*/,
                  RtDict* /*particles*/, const char* /*state*/) {}
    void HandleCameraDistance(float /*squared*/) {}
    void DestroyParticles() {}
    void SAnimationStart() {}
    void SetSAnimationStyle(SimpleAnimationStyle) {}

protected:
    float m_forceUpdateRadius = 100;  // squared; nearer clumps never skip an update
};
