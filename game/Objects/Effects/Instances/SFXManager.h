// The one manager of visual effects: models with animations and particles, hits and trails.
//
//     SFX_type* type = effects->AddSFX(&resourceId)->m_resource_animation[0].m_type;   // if it has any
//     const SFX_instance_list* made = effects->CreateSFX(type, zone, callbacks, 0, false, nullptr);
//
// An effect's resource is a bundle ("rwID_RWS") whose clump says where it sits on its owner (AttachData.h). What AddSFX
// and the creations answer is overwritten by the next such call. Effects advance once a frame, behind its last tick.
//
// An instance ends with its skeletal animation, so one without any lasts until it is destroyed. It also ends with its
// parent, its resource and the active zone. Particles that are in the air finish their life, and trails fade.
// Null handles and those of free slots are reported and change nothing. Main thread only.
#pragma once

#include "game/Objects/Effects/Instances/SFX_instance.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/System/toolkits/math/NVec3.h"

struct RwCamera;
namespace RWS {
class CResource;
}

namespace Effects {

extern RWS::CEventId SFXManagerInitializedMsg;  // nobody sends it

class SFXManager : public RWS::Entity<SFXManager, RWS::CEventHandler> {
public:
    static constexpr int kMaxResources = 256, kMaxTypes = 256, kMaxInstances = 96, kReservedInstances = 16;

    static void Create();
    static void Release();
    static SFXManager* Instance();  // null, with a report, before Create
    static bool Exists() { return m_Instance != nullptr; }

    // Types. Equal ones are one, and they stay while their resource does. A resource that is missing or no bundle has
    // no animations; only the second form answers null for it.
    const SFX_add_info* AddSFX(const RWSGUID* resourceId);
    const SFX_add_info* AddSFX(const RWS::CResource* resource);
    // One type, whatever the resource says. Without an array each tag is local, on tag 0.
    const SFX_add_info* AddSFX(const RWSGUID* resourceId, const char* animationName, const SFX_attach_tag* tags,
                               uint8_t numTags);
    SFX_type* AddFirstType(const RWSGUID* resourceId);  // that of its first animation, or null
    void CacheSFX(RWS::CResource* resource);            // when it has been loaded
    static void UnCacheSFX(RWS::CResource* resource);   // before it goes
    void ProcessSFXUserData(const char* attachText, const RWSGUID* tableId);
    void AddChildType(SFX_type* parent, SFX_type* child);
    SFX_type* FindSFXType(const SFX_type* equal);
    SFX_type* GetAvailSFXType();  // null when all are taken
    const RWSGUID* FindResourceId(const RWSGUID* resourceId) const;
    const RWSGUID* CloneResourceId(const RWSGUID* resourceId);  // null when the table is full
    std::optional<uint8_t> GetAvailResourceIndex();
    void DumpResourceId(const RWSGUID* resourceId);

    E_SFX_AttatchType GetTypeAttachType(const SFX_type* type, uint8_t tagNumber) const;
    void SetTypeAttachType(SFX_type* type, const SFX_attach_tag& tag, int tagNumber);
    bool HasConstants(const SFX_type* type) const;
    uint8_t GetTypeNumAttach(const SFX_type* type) const;
    const char* GetResourceName(const SFX_type* type) const;  // null when it has none or is gone
    const RWSGUID* GetResourceId(const SFX_type* type) const;

    // Creating. The list is never null, and empty when nothing could be made. The world matrix may be null.
    const SFX_instance_list* CreateSFX(SFX_type* type, CZone* zone, const SFX_instance_callbacks& callbacks,
                                       uint8_t flags, bool boundsUpdater, const RwMatrix* worldMatrix);
    // In the active zone. Without callbacks the place stands in for the owner.
    const SFX_instance_list* CreateSFX(SFX_type* type, const RwMatrix& place, uint8_t flags = 0,
                                       const SFX_instance_callbacks* callbacks = nullptr,
                                       const RwMatrix* worldMatrix = nullptr);
    const SFX_instance_list* CreateSFX(SFX_type* type, const NVec3& place, uint8_t flags = 0,
                                       const SFX_instance_callbacks* callbacks = nullptr,
                                       const RwMatrix* worldMatrix = nullptr);
    // Its z axis points along the direction. It stays there unless the callbacks give a base matrix.
    const SFX_instance_list* CreateHitEffect(SFX_type* type, CZone* zone, const SFX_instance_callbacks& callbacks,
                                             const RwV3d* position, const RwV3d* direction);

    RpClump* GetClump(const SFX_instance* handle) const;  // null for a trail
    SFX_type* GetType(const SFX_instance* handle) const;
    E_SFX_AttatchType GetInstanceAttachType(const SFX_instance* handle) const;
    void SetInstanceAttachType(SFX_instance* handle, uint8_t attachType);  // in its type, so for all of its kind
    void SetInstanceFlag(SFX_instance* handle, uint8_t flags);
    void ClearInstanceFlag(SFX_instance* handle, uint8_t flags);
    bool LinkedToAnim(const SFX_instance* handle) const;
    bool WillLastForever(const SFX_instance* handle) const;
    CZone* GetInstanceZone(const SFX_instance* handle) const;
    bool GetCurrentMatrix(SFX_instance* handle, RwMatrix* matrix);  // false: its owner can't say
    uint32_t GetNumInstances() const { return m_num_sfx; }

    // It stays where it is and plays on; a trail fades. After the first its owner is neither asked nor told anything.
    void DisconnectSFXInstance(SFX_instance* handle);
    void DisconnectSFXMotion(SFX_instance* handle);
    // Without the destroy callback. A trail fades first, and calls it when it has: disconnect one whose owner goes.
    void DestroySFX(SFX_instance* handle);
    void DestroyAllOf(const void* owner);  // whose callbacks have this data; he hears no more of them
    void DestroyEffectsByResourceName(const char* name);
    void Initialize(const CZone* zone);  // ends all of the zone at once; null: of any

    // Calls visit(SFX_instance*) for each instance whose callbacks have this data.
    template <class Visit>
    void ForAllOf(const void* owner, Visit visit) {
        for (SFX_instance& instance : m_sfx) {
            if (instance.m_used && instance.m_callbacks.m_data == owner) visit(&instance);
        }
    }

    void Update(float step);
    void ForceUpdate() { Update(0); }  // all go to where their owners are now
    void UpdateSingleSFX(SFX_instance* handle, float step, RwCamera* camera);

    // The clump gets geometries and materials of its own where a texture changes.
    static void ReplaceClumpTextures(RpClump* clump, ReplacementTextureCB replace, void* data);
    static RWSDef* AsBundle(const RWS::CResource* resource);  // null for none, and for any other type
    static RwFrame* GetCameraFrame(RwCamera* camera);         // null: the frame's camera

    int mNextSFXForPlayer = 0;  // so many more instances may take a reserved slot

private:
    friend Entity;
    static const RWS::AttributeTable<SFXManager> kAttributes;
    void Reset() { Initialize(nullptr); }
    struct Order;

    SFXManager();
    ~SFXManager() override;

    SFX_type* RegisterType(const SFX_type& type);
    void AddAnimationType(const char* animationName, const SFX_type& type);
    void DumpMissingResources();

    SFX_instance* FindFreeInstance();
    void CreateSFXImpl(SFX_type* type, const SFX_instance_callbacks& callbacks, SFX_instance* parent,
                       const Order& order);
    void Disconnect(SFX_instance& instance, bool wholly);
    void End(SFX_instance& instance);
    void EndAtOnce(const CZone* zone, const RWSDef* bundle);  // null: of any
    void Tick();
    static bool Validate(const SFX_instance* handle, const char* operation);

    static SFXManager* m_Instance;

    RWSGUID m_sfx_resource_array[kMaxResources];  // all zero: free
    int m_sfx_num_resources = 0;
    SFX_type m_sfx_types[kMaxTypes];
    int m_num_sfx_types = 0;
    SFX_instance m_sfx[kMaxInstances];
    uint32_t m_num_sfx = 0;
    int DestroyID = 0;
    bool initialize_mode = false;  // trails get no time to fade, and nothing new begins

    SFX_add_info m_sfx_add_info;
    SFX_instance_list m_sfx_create_info;
};

// For an effect that is disconnected before the matrix goes, whose address is the callbacks' data.
inline SFX_instance_callbacks CallbacksOfPlace(RwMatrix& place) {
    return {.m_get_base_matrix_CB = [](RwMatrix* matrix, void* data) { *matrix = *static_cast<RwMatrix*>(data); },
            .m_data = &place};
}

// Reports a handle that is null or free.
bool SFX_VALIDATEHANDLE(const SFX_instance* handle);

}  // namespace Effects
