// One running effect: a clump with its animations and particles, or a trail. It is a slot of the effects manager, and
// a handle points to it: whoever keeps one forgets it when he destroys the effect or hears of its end.
//
// It owns what it has, whatever its type says meanwhile.
#pragma once

#include <optional>

#include "game/Objects/Effects/Instances/SFX_instance_callbacks.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "platform/rw/math/RwMatrix.h"

class CBoundsUpdater;
class CZone;
class ParticleX_Handle;
struct RpClump;
struct RpDMorphAnimation;
struct RpHAnimHierarchy;
struct RtAnimAnimation;
struct RwFrame;
struct RWSDef;

namespace Effects {

class Trail;

enum : uint8_t {
    SFXFLAG_LOOP = 0x01,               // it never ends by itself
    SFXFLAG_REFRESH_ROOT_ONCE = 0x02,  // ATTACHTYPE_ROOT: goes to where its owner is now
    SFXFLAG_CONSTANTS_ONLY = 0x04,     // only constant tags are created; ATTACHTYPE_ROOT follows its owner
    SFXFLAG_HIT = 0x08,
    SFXFLAG_FREEZE_AT_END = 0x10,  // it keeps its last pose until it is destroyed
};

struct SFX_instance {
    bool IsUsed() const { return m_used; }
    SFX_type* GetType() const { return m_type; }
    bool AnimFinished() const { return m_anim_finished || !m_anim; }
    float GetAnimDuration() const;  // seconds; 0 without a skeletal animation
    // Both count for its children too.
    void SetScale(float scale);  // of new particles, and of frames that face the camera
    void SetAlpha(float alpha);  // 0 to 1

private:
    friend class SFXManager;

    SFX_attach_tag& GetTag() const { return m_type->m_tag_array[m_tag_array_index]; }
    SFX_instance_callbacks GetChildCallbacks() const;

    // Into a slot that has its type, bundle, zone and callbacks.
    void CreateClump(RWS::CEventHandler* handler, bool boundsUpdater);
    void CreateTrail(RWS::CEventHandler* handler);
    RpClump* CloneModel(RWS::CEventHandler* handler) const;
    void BindSkeleton();
    void Clear();  // gives back all that it owns; whether it is used and since when stay

    bool GetCurrentMatrix(RwMatrix& matrix);
    void GetTagMatrix(uint32_t tag, const RwMatrix& base, RwMatrix& matrix) const;
    bool HasOwner() const;
    void PlaceAt(const RwMatrix& matrix);
    void StayInPlace();

    void Update(float step, RwFrame* camera);
    void UpdateVisibility();
    void UpdateClump(float step);
    void UpdateTrail(float step);
    void UpdateSkeleton(float step, RwFrame* camera);
    void Pose(RwFrame* camera);

    bool m_used = false;
    int m_Unused_Age = 0;  // the number of the destruction that freed it last

    SFX_type* m_type = nullptr;
    uint8_t m_tag_array_index = 0;
    uint8_t m_flag = 0;
    bool m_anim_finished = false, m_frozen = false, m_visible = true;
    bool m_faces_camera = false;  // some of its frames do
    SFX_instance_callbacks m_callbacks;
    RWS::WeakPtr<CZone> m_zone;
    SFX_instance* m_parent = nullptr;
    SFX_instance *m_child = nullptr, *m_sibling = nullptr;  // the youngest first

    const RWSDef* m_bundle = nullptr;  // the instance ends before it
    RtAnimAnimation* m_anim = nullptr;
    RpDMorphAnimation* m_dmAnim = nullptr;

    RpClump* m_clump = nullptr;
    RpHAnimHierarchy* m_hierarchy = nullptr;  // the clump's
    CBoundsUpdater* m_BoundsUpdater = nullptr;
    ParticleX_Handle* m_PxHandle = nullptr;
    Trail* m_trail = nullptr;

    RwMatrix m_world_matrix;                        // ATTACHTYPE_WORLD
    std::optional<RwMatrix> m_root_matrix;          // ATTACHTYPE_ROOT
    std::optional<RwMatrix> m_matrix_ondisconnect;  // counts over all others
    RwMatrix m_fixed_base;                          // stands in for the owner of an effect that has none
};

// What one call has created: each tag's instance, followed by its children.
struct SFX_instance_list {
    static constexpr uint32_t kMaxHandles = 8;

    SFX_instance* m_handles[kMaxHandles] = {};
    uint32_t m_num_handles = 0;
};

}  // namespace Effects
