// At its message it makes a ripple: a lens that grows, bends what lies behind it more and more, and fades.
//
// The red of its texture is where the lens is, green and blue are how it bends; without a texture nothing shows. When
// the message carries a character, the entity's place counts from that character. Sixteen ripples live at most.
#pragma once

#include "game/Objects/Effects/Water/NamedTexture.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class cDistortObject : public RWS::Entity<cDistortObject, CBaseBehaviour> {
public:
    static void UpdateTable(bool advance, float step);
    static void RenderEffects();  // ages all ripples, and draws them
    static int GetRippleCount() { return sInstanceCount; }

    explicit cDistortObject(const RWS::CAttributePacket&) {}
    ~cDistortObject() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

private:
    struct StDistInstance {
        RwV3d pos, up;
        float alpha;                  // its age, from 0 to 1
        const cDistortObject* owner;  // null: it is gone
    };

    static constexpr int kMaxInstances = 16;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<cDistortObject> kAttributes;
    static StDistInstance sInstanceTable[kMaxInstances];  // the oldest first
    static inline int sInstanceCount = 0;
    static inline bool s_unrehearsed = false;

    static void SetStages();
    static void DrawLens(const RwV3d& middle, const RwV3d& u, const RwV3d& v);
    void Spawn(RWS::CMsg& msg);
    void Render(const StDistInstance& ripple) const;

    NamedTexture m_DTexture;
    float m_Size = 0, m_Distortian = 0;  // at the end of its life
    float m_Speed = 0;                   // lives a second
    bool m_CameraFacing = false;         // else it lies across the entity's up
    RWS::CEventId m_Event_Trigger;
};
