#include "game/Objects/Effects/Instances/SFXManager.h"

#include <cstring>
#include <utility>

#include "game/Objects/Effects/Instances/FaceAlong.h"
#include "game/Objects/Effects/Trails/Trail.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Core/Profiler.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/draw/RwCamera.h"

namespace Effects {

RWS::CEventId SFXManagerInitializedMsg;
SFXManager* SFXManager::m_Instance = nullptr;

namespace ProfileStats {
constexpr Profiler::ProfileEntry sMsgSFXManager("SFXManager");
}

namespace {

constexpr float kSteepestHit = 0.7f;  // the y of a direction that still takes the world's up for its own

// On a channel for the developer who works on effects.
void TraceCount(const char* occasion, uint32_t count) {
    DBG_CHANNELS(0, 1, "[%s] SFXManager is using %d sfx", occasion, static_cast<int>(count));
}

const RWSDef* FindBundleOf(const SFX_type* type) {
    if (!type || type->m_num_tags == 0 || !type->m_resourceId || *type->m_resourceId == RWSGUID{}) return nullptr;
    const RWSDef* bundle = SFXManager::AsBundle(RWS::CResourceManager::FindById(*type->m_resourceId));
    if (!bundle) DBG_SECTION(DCS_RESOURCE, "SFXManager: Request to create SFX from NULL resource");
    return bundle;
}

void GetFixedBase(RwMatrix* matrix, void* base) { *matrix = *static_cast<const RwMatrix*>(base); }

}  // namespace

// What holds for all instances of one creation.
struct SFXManager::Order {
    CZone* zone;
    uint8_t flags;
    bool boundsUpdater;
    const RwMatrix* worldMatrix;
};

void SFXManager::Create() {
    RWS_ASSERT(!m_Instance, "ERROR: Special Effects Manager already exists");
    if (!m_Instance) m_Instance = new SFXManager;
    RWS_ASSERT(m_Instance, "ERROR: Could not create Special Effects Manager");
}

void SFXManager::Release() {
    delete m_Instance;
    m_Instance = nullptr;
}

SFXManager* SFXManager::Instance() {
    RWS_ASSERT(m_Instance, "ERROR: Special Effects Manager doesn't exist!");
    return m_Instance;
}

const RWS::AttributeTable<SFXManager> SFXManager::kAttributes = {
    {RWS::iMsgRunningPostTick, &SFXManager::Tick, 0},  // when the owners stand where they will be seen
    {ZoneMsg::ZoneDeactivate, &SFXManager::Reset},
    {ZoneMsg::ZoneActivate, &SFXManager::DumpMissingResources},
    {SFXManagerInitializedMsg, "SFXManagerInitializedMsg"},
};

SFXManager::SFXManager() {
    RWS::CResourceManager::SetLoadedHook([](RWS::CResource* resource) { m_Instance->CacheSFX(resource); });
}

SFXManager::~SFXManager() {
    RWS::CResourceManager::SetLoadedHook(nullptr);
    Initialize(nullptr);
}

void SFXManager::Tick() {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    RWS_ASSERT(frame, "ERROR: UpdateData NULL in Special Effects Manager");
    if (!frame) return;
    RWS_ASSERT(frame->FrameTick >= 0, "ERROR: -ve frame tick passed to Special Effects Manager");
    if (frame->MultiTickLast) Update(frame->FrameTick * frame->MultiTickCountF);
}

// The one that has been free longest, so that a handle which was kept too long does harm as late as can be.
SFX_instance* SFXManager::FindFreeInstance() {
    const bool mayTakeReserved = mNextSFXForPlayer > 0;
    if (mayTakeReserved) --mNextSFXForPlayer;
    SFX_instance* oldest = nullptr;
    for (int i = mayTakeReserved ? 0 : kReservedInstances; i < kMaxInstances; ++i) {
        if (!m_sfx[i].m_used && (!oldest || m_sfx[i].m_Unused_Age < oldest->m_Unused_Age)) oldest = &m_sfx[i];
    }
    if (!oldest) DBG_SECTION(DCS_ANIMATION, "No free slots for new sfx instance");
    return oldest;
}

void SFXManager::CreateSFXImpl(SFX_type* type, const SFX_instance_callbacks& callbacks, SFX_instance* parent,
                               const Order& order) {
    const RWSDef* bundle = FindBundleOf(type);
    if (!bundle) return;
    const bool isTrail = type->m_tag_array[0].m_attach_type == ATTACHTYPE_TRAIL;
    for (uint8_t tag = 0; tag < (isTrail ? 1 : type->m_num_tags); ++tag) {
        if (!isTrail && (order.flags & SFXFLAG_CONSTANTS_ONLY) && !type->m_tag_array[tag].m_constant) continue;
        if (m_sfx_create_info.m_num_handles == SFX_instance_list::kMaxHandles) {
            RWS_WARNING("The effect " << *type->m_resourceId << " has more instances than one creation can make");
            return;
        }
        SFX_instance* instance = FindFreeInstance();
        if (!instance) return;
        instance->m_used = true;
        instance->m_type = type;
        instance->m_tag_array_index = tag;
        instance->m_bundle = bundle;
        instance->m_callbacks = callbacks;
        instance->m_flag = order.flags;
        instance->m_zone = order.zone;
        if (order.worldMatrix && type->HasWorldAttachement()) instance->m_world_matrix = *order.worldMatrix;
        instance->m_parent = parent;
        if (parent) instance->m_sibling = std::exchange(parent->m_child, instance);
        if (isTrail) {
            if (std::exchange(type->m_child, nullptr)) {
                DBG_SECTION(DCS_ANIMATION, "Trails cannot have child SFX, fixing this trail");
            }
            instance->CreateTrail(this);
        } else {
            instance->CreateClump(this, order.boundsUpdater);
        }
        TraceCount(isTrail ? "Create1" : "Create2", ++m_num_sfx);
        m_sfx_create_info.m_handles[m_sfx_create_info.m_num_handles++] = instance;
        CreateSFXImpl(type->m_child, instance->GetChildCallbacks(), instance, order);
    }
}

const SFX_instance_list* SFXManager::CreateSFX(SFX_type* type, CZone* zone, const SFX_instance_callbacks& callbacks,
                                               uint8_t flags, bool boundsUpdater, const RwMatrix* worldMatrix) {
    m_sfx_create_info = {};
    // What an owner starts when he hears of the end would outlast its zone, if it got a slot that has been passed.
    if (!initialize_mode) CreateSFXImpl(type, callbacks, nullptr, {zone, flags, boundsUpdater, worldMatrix});
    return &m_sfx_create_info;
}

const SFX_instance_list* SFXManager::CreateSFX(SFX_type* type, const RwMatrix& place, uint8_t flags,
                                               const SFX_instance_callbacks* callbacks, const RwMatrix* worldMatrix) {
    RwMatrix base = place;
    const SFX_instance_callbacks fixed{.m_get_base_matrix_CB = GetFixedBase, .m_data = &base};
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    CreateSFX(type, zone, callbacks ? *callbacks : fixed, flags, false, worldMatrix);
    ForAllOf(&base, [&](SFX_instance* instance) {
        instance->m_fixed_base = base;
        instance->m_callbacks.m_data = &instance->m_fixed_base;
    });
    return &m_sfx_create_info;
}

const SFX_instance_list* SFXManager::CreateSFX(SFX_type* type, const NVec3& place, uint8_t flags,
                                               const SFX_instance_callbacks* callbacks, const RwMatrix* worldMatrix) {
    return CreateSFX(type, RwMatrix{.pos = place}, flags, callbacks, worldMatrix);
}

const SFX_instance_list* SFXManager::CreateHitEffect(SFX_type* type, CZone* zone,
                                                     const SFX_instance_callbacks& callbacks, const RwV3d* position,
                                                     const RwV3d* direction) {
    RwMatrix hit{.pos = *position};
    FaceAlong(hit, *direction, kSteepestHit);
    CreateSFX(type, zone, callbacks, SFXFLAG_HIT, false, nullptr);
    for (uint32_t i = 0; i < m_sfx_create_info.m_num_handles; ++i) m_sfx_create_info.m_handles[i]->PlaceAt(hit);
    return &m_sfx_create_info;
}

RwFrame* SFXManager::GetCameraFrame(RwCamera* camera) {
    if (const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData(); !camera && frame)
        camera = frame->Camera;
    return camera ? RwCameraGetFrame(camera) : nullptr;
}

void SFXManager::Update(float step) {
    const Profiler::ScopedProfileEntry profile(ProfileStats::sMsgSFXManager);
    RwFrame* camera = GetCameraFrame(nullptr);
    struct {
        SFX_instance* instance;
        int age;
    } finished[kMaxInstances];
    int numFinished = 0;
    uint32_t unseen = m_num_sfx;
    for (SFX_instance* instance = m_sfx; unseen > 0 && instance != std::end(m_sfx); ++instance) {
        if (!instance->m_used) continue;
        --unseen;
        if (instance->m_frozen) continue;
        instance->Update(step, camera);
        if (instance->m_anim_finished) finished[numFinished++] = {instance, instance->m_Unused_Age};
    }
    // The end of one may be the end of the next, and the beginning of another in its slot.
    for (int i = 0; i < numFinished; ++i) {
        if (finished[i].instance->m_Unused_Age == finished[i].age) End(*finished[i].instance);
    }
}

void SFXManager::UpdateSingleSFX(SFX_instance* handle, float step, RwCamera* camera) {
    RWS_ASSERT(handle, "Never call UpdateSingleSFX with a null handle");
    if (!handle || !handle->m_used || handle->m_frozen) return;
    handle->Update(step, GetCameraFrame(camera));
    if (handle->m_anim_finished) End(*handle);
}

// The owner forgets the handle when he is told, and so couldn't disconnect a trail that fades on.
void SFXManager::End(SFX_instance& instance) {
    const int age = instance.m_Unused_Age;
    if (const auto tell = std::exchange(instance.m_callbacks.m_InstanceDestroy_CB, nullptr)) {
        tell(&instance, instance.m_callbacks.m_data);
    }
    if (instance.m_Unused_Age != age) return;
    instance.m_callbacks = {};
    DestroySFX(&instance);
}

void SFXManager::DestroySFX(SFX_instance* handle) {
    if (!Validate(handle, "DestroySFX")) return;
    if (SFX_instance* parent = std::exchange(handle->m_parent, nullptr)) {
        SFX_instance** link = &parent->m_child;
        while (*link != handle) link = &(*link)->m_sibling;
        *link = handle->m_sibling;
        handle->m_callbacks = {};  // they lead to the parent's clump
    }
    while (handle->m_child) DestroySFX(handle->m_child);
    if (handle->m_trail && !initialize_mode && !handle->m_trail->IsDead()) {
        handle->m_trail->FadeToKill();
        return;
    }
    handle->m_used = false;
    handle->m_Unused_Age = ++DestroyID;
    handle->Clear();
    TraceCount("Destroy", --m_num_sfx);
}

void SFXManager::DestroyAllOf(const void* owner) {
    ForAllOf(owner, [this](SFX_instance* instance) {
        DestroySFX(instance);  // first, as disconnecting a model asks an owner who may be half gone
        if (instance->IsUsed()) DisconnectSFXInstance(instance);  // a trail fades on
    });
}

void SFXManager::Disconnect(SFX_instance& instance, bool wholly) {
    instance.StayInPlace();
    instance.m_callbacks.m_get_base_matrix_CB = nullptr;
    instance.m_callbacks.m_get_matrix_by_tag_CB = nullptr;
    if (wholly) instance.m_callbacks = {};
    for (SFX_instance *child = instance.m_child, *next; child; child = next) {
        next = child->m_sibling;
        Disconnect(*child, wholly);
    }
    if (instance.m_trail) DestroySFX(&instance);
}

void SFXManager::DisconnectSFXInstance(SFX_instance* handle) {
    if (Validate(handle, "DisconnectSFXInstance")) Disconnect(*handle, true);
}

void SFXManager::DisconnectSFXMotion(SFX_instance* handle) {
    if (SFX_VALIDATEHANDLE(handle)) Disconnect(*handle, false);
}

void SFXManager::EndAtOnce(const CZone* zone, const RWSDef* bundle) {
    const bool before = std::exchange(initialize_mode, true);
    for (SFX_instance& instance : m_sfx) {
        const bool inZone = !zone || !instance.m_zone || instance.m_zone == zone;
        if (instance.m_used && inZone && (!bundle || instance.m_bundle == bundle)) End(instance);
    }
    initialize_mode = before;
}

void SFXManager::Initialize(const CZone* zone) { EndAtOnce(zone, nullptr); }

void SFXManager::DestroyEffectsByResourceName(const char* name) {
    RWS_ASSERT(name && *name, "DestroyEffectsByResourceName: invalid name supplied!");
    if (!name || !*name) return;
    for (SFX_instance& instance : m_sfx) {
        if (!instance.m_used) continue;
        const char* resourceName = GetResourceName(instance.m_type);
        if (!resourceName) return;
        if (std::strcmp(resourceName, name) == 0) End(instance);
    }
}

}  // namespace Effects
