/*
 * Turns each frame's locator places into a ribbon of spans. Update drives it all: it moves the
 * clump, stores the places as a key, corrects the spans that were inserted last time, adds new
 * ones, advances the animation and refits the bounding sphere. Keys and spans are held relative to
 * m_WorldPosition, so a clump that is moved takes the whole ribbon along. Once the trail is dying
 * no keys are added: the spans lose intensity until none has any left, and that makes the trail
 * dead.
 */
#include "game/Objects/Effects/Trails/Trail.h"

#include <algorithm>
#include <cstring>

#include "game/Objects/Effects/Trails/TrailAnimInterpolator.h"
#include "game/Objects/Effects/Trails/TrailSpline.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace Effects {

// The name of a user data array is the tag; its contents aren't read. The first tagged geometry
// decides, even if it has no material and the result is null. No reference is added here.
static RwTexture* FindTrailTexture(const RpClump& source) {
    for (const RpAtomic* atomic : source.atomics) {
        const RpGeometry* geometry = atomic->geometry;
        for (RwInt32 i = 0; geometry && i < RpGeometryGetUserDataArrayCount(geometry); ++i) {
            if (RpGeometryGetUserDataArray(geometry, i)->name != "trail_placeholder") continue;
            const RpMaterial* material = RpGeometryGetMaterial(geometry, 0);
            return material ? RpMaterialGetTexture(material) : nullptr;
        }
    }
    return nullptr;
}

Trail::Trail(const TrailInfo& info, CZone* zone, bool)
    : m_Info(info),
      m_total_num_locators(std::min<int>(info.num_locators, kMaxTrailLocators)),
      m_KeyStack(m_total_num_locators, 4),
      m_RenderStack(m_total_num_locators, kMaxSpans),
      m_Dead(info.num_locators < 2) {
    RWS_ASSERT(!m_Dead, "Number of locators in a trail must exceed 1");
    CreateTrailClump(info.source_clump);
    if (CZoneManager* zones = CZoneManager::GetInstance()) zones->Add(m_Clump, zone);
    // Indices are tried until one has no animation. If none is of the trail scheme, m_Anim stays
    // null and ReadAnimation leaves the length alone.
    for (int i = 0; RtAnimAnimation* animation = RWSHandler::CreateAnimation(info.rws, i); ++i) {
        if (animation->interpInfo->typeID != kBravelTrailKeyFrameScheme) continue;
        m_Anim = OwnedPtr<TrailAnimInterpolator>(new TrailAnimInterpolator(animation));
        break;
    }
    BravelT1SetTrailCB(m_atomic, this);
}

Trail::~Trail() {
    RpClumpDestroy(m_Clump);
    RwTextureDestroy(m_Texture);
}

void Trail::CreateTrailClump(const RpClump* source) {
    m_Texture = source ? FindTrailTexture(*source) : nullptr;
    // Without a reference of its own the trail could lose the texture while it still draws. The
    // destructor gives it back.
    if (m_Texture) RwTextureAddRef(m_Texture);
    m_Clump = RpClumpCreate();
    RpClumpSetFrame(m_Clump, RwFrameCreate());
    m_atomic = RpAtomicCreate();
    RpAtomicSetFrame(m_atomic, RwFrameCreate());
    // MoveTo moves only the clump's frame; as its child, the atomic and its bounding sphere
    // follow.
    RwFrameAddChild(RpClumpGetFrame(m_Clump), RpAtomicGetFrame(m_atomic));
    RpClumpAddAtomic(m_Clump, m_atomic);
    BravelT1AtomicCheck(m_atomic);
}

void Trail::Update(const RwV3d* positions, float step, const RwMatrix* localMatrix) {
    RWS_ASSERT(positions || m_Dying, "Trail update cannot accept NULL span when not dying");
    const bool isFirst = std::exchange(m_FirstUpdate, false);
    // A first update without places leaves nothing to draw or fade. Being dead at once also keeps
    // positions[0] below from reading null.
    m_Dead |= isFirst && !positions;
    if (m_Dead) return;
    // This comes before AddKey, which subtracts the new origin. Without a matrix the origin is set
    // once, to the first locator.
    if (localMatrix || isFirst) MoveTo(localMatrix ? localMatrix->pos : positions[0]);
    if (m_Dying) {
        constexpr float kFadePerSecond = 10;
        Fade(step * kFadePerSecond);
    } else if (positions) {
        AddKey(positions, step);
        // BendLastSpans needs the key just added, and must run before AddSpans refills the table
        // it reads.
        BendLastSpans();
        AddSpans();
        if (m_Anim) m_Anim->AddTime(step);
    }
    RenderUpdate();
}

void Trail::MoveTo(const RwV3d& position) {
    m_WorldPosition = position;
    // Replacing leaves nothing but this translation in the frame, so moves don't add up and the
    // matrix's rotation isn't taken over.
    RwFrameTranslate(RpClumpGetFrame(m_Clump), &position, rwCOMBINEREPLACE);
}

void Trail::SetLength(float length) { m_Length = std::clamp(length, 0.05f, 1.0f); }

// Takes the length over, and returns the intensity.
float Trail::ReadAnimation() {
    if (!m_Anim) return 1;
    const float length = m_Anim->GetLengthValue();
    if (length > kLongTrail) {
        // Continues from the default: just above 2 the distance is 16/512, or 1/32, and at 3 it is
        // 35/512, about 0.068.
        m_TargetPolyLength = ((length - kLongTrail) * 19 + 16) / kMaxSpans;
        // SetLength would cut this to 1, and ImediateRender knows a long trail by its value above
        // kLongTrail.
        m_Length = length;
    } else {
        SetLength(length / kLongTrail);
    }
    return m_Anim->GetIntensityValue();
}

void Trail::AddKey(const RwV3d* positions, float step) {
    RwV3d span[kMaxTrailLocators];
    for (int i = 0; i < NumLocators(); ++i) span[i] = positions[i] - m_WorldPosition;
    const float time = m_KeyStack.GetLength() > 0 ? m_KeyStack.GetKey(0)->time + step : 0;
    m_KeyStack.Add(span, time, ReadAnimation());
}

// The last update could only guess where the curve would go on.
void Trail::BendLastSpans() {
    if (m_LastInterpolatedSpansCount == 0) return;
    // The new key is number 0, so the spans inserted last time now lie between keys 2 and 1, which
    // is where ReSample runs. While there are fewer than four keys, GetKey repeats the oldest.
    TrailSpline curve(m_KeyStack.GetKey(0), m_KeyStack.GetKey(1), m_KeyStack.GetKey(2), m_KeyStack.GetKey(3),
                      NumLocators());
    for (int i = 0; i < m_LastInterpolatedSpansCount; ++i) {
        const TrailKeyRef& inserted = m_LastInterpolatedSpansTable[i];
        // Only the places change; time and intensity run straight between two keys, whatever the
        // curve.
        std::copy_n(curve.ReSample(inserted.Alpha).span, NumLocators(), inserted.Key->span);
    }
}

void Trail::AddSpans() {
    TrailKey *newest = m_KeyStack.GetKey(0), *before = m_KeyStack.GetKey(1);
    float farthest = 0;
    for (int i = 0; i < NumLocators(); ++i) {
        farthest = std::max(farthest, RwV3dLength(newest->span[i] - before->span[i]));
    }
    // Reset before the early return, or the next update would bend spans that lie further back.
    m_LastInterpolatedSpansCount = 0;
    if (farthest < m_TargetPolyLength) {
        AddSpan(*newest);
        return;
    }
    // A move of 0.1 at a distance of 1/32 gives 4.2, so 4 spans at t = 0.25, 0.5, 0.75 and 1. The
    // last is the newest key itself. The upper limit is the size of the table, so very fast moves
    // get wider gaps.
    const int count = std::clamp(TruncToInt(farthest / m_TargetPolyLength + 1), 1, kMaxInsertedSpans);
    TrailSpline curve(newest, before, m_KeyStack.GetKey(2), NumLocators());
    for (int i = 1; i <= count; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(count);
        m_LastInterpolatedSpansTable[m_LastInterpolatedSpansCount++] = {AddSpan(curve.Sample(t)), t};
    }
}

TrailKey* Trail::AddSpan(const TrailKey& key) { return m_RenderStack.Add(key.span, key.time, key.intensity); }

void Trail::Fade(float loss) {
    // Holds unless a span with intensity is found, so an empty stack counts as dead too.
    m_Dead = true;
    for (int i = 0; i < m_RenderStack.GetLength(); ++i) {
        float& intensity = m_RenderStack.GetKey(i)->intensity;
        intensity = std::max(0.0f, intensity - loss);
        if (intensity > 0) m_Dead = false;
    }
}

void Trail::RenderUpdate() {
    // Starting from a real point keeps the origin out of the box unless the ribbon reaches it.
    const RwV3d first = m_RenderStack.GetKey(0)->span[0];
    RwBBox box{first, first};
    for (int i = 0; i < m_RenderStack.GetLength(); ++i) {
        const RwV3d* span = m_RenderStack.GetKey(i)->span;
        for (int j = 0; j < NumLocators(); ++j) RwBBoxAddPoint(&box, &span[j]);
    }
    const RwV3d center = (box.inf + box.sup) * 0.5f;
    *RpAtomicGetBoundingSphere(m_atomic) = {center, RwV3dLength(box.sup - center)};
}

}  // namespace Effects
