/*
 * Ties an RpAtomic to an object of a particle effect through a plug-in record, and streams and
 * copies the object's number with it. Attaching or priming sets the shared record offset, which
 * the record getters use unchecked, so one of the two must succeed before they are called;
 * BravelP1AtomicGetIndex tests the offset itself.
 */
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"

#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "platform/rw/world/RpAtomic.h"

namespace {

constexpr RwUInt32 kParticleIndexChunk = 0xA07;

RwInt32 s_recordOffset = -1;
void (*s_forget)(RpAtomic* atomic) = nullptr;

void DescribeIndex(ChunkIo& io, RpAtomic& atomic) { io.Value(BravelP1AtomicGetRecord(&atomic).index); }

bool ConstructRecord(RpAtomic* atomic, RwInt32 offset, RwInt32) {
    // Built in place, so that the atomic starts with index -1 and two null pointers.
    new (RwPluginRecord<BravelP1Atomic>(atomic, offset)) BravelP1Atomic;
    return true;
}

void DestructRecord(RpAtomic* atomic, RwInt32, RwInt32) {
    if (s_forget && BravelP1AtomicGetIndex(atomic) >= 0) s_forget(atomic);
}

bool CopyRecord(RpAtomic* to, const RpAtomic* from, RwInt32, RwInt32) {
    // The item and the handle are left alone, so the copy doesn't claim the original's tree.
    BravelP1AtomicGetRecord(to).index = BravelP1AtomicGetIndex(from);
    return true;
}

}  // namespace

bool BravelP1AtomicPluginAttach() {
    // Looks for an earlier registration first, so that a second call doesn't register the record
    // again.
    if (!BravelP1AtomicPrimeOffset()) {
        s_recordOffset = RpAtomicRegisterPlugin(sizeof(BravelP1Atomic), kParticleIndexChunk, ConstructRecord,
                                                DestructRecord, CopyRecord);
    }
    return s_recordOffset >= 0 && AttachEffectStream<RpAtomic, sizeof(RwInt32), DescribeIndex>(
                                      s_recordOffset, kParticleIndexChunk, RpAtomicRegisterPluginStream);
}

bool BravelP1AtomicPrimeOffset() {
    s_recordOffset = RpAtomicGetPluginOffset(kParticleIndexChunk);
    return s_recordOffset >= 0;
}

void BravelP1AtomicSetForgetCallBack(void (*forget)(RpAtomic* atomic)) { s_forget = forget; }

BravelP1Atomic& BravelP1AtomicGetRecord(RpAtomic* atomic) {
    return *RwPluginRecord<BravelP1Atomic>(atomic, s_recordOffset);
}
const BravelP1Atomic& BravelP1AtomicGetRecord(const RpAtomic* atomic) {
    return *RwPluginRecord<BravelP1Atomic>(atomic, s_recordOffset);
}

RwInt32 BravelP1AtomicGetIndex(const RpAtomic* atomic) {
    return s_recordOffset >= 0 ? BravelP1AtomicGetRecord(atomic).index : -1;
}
