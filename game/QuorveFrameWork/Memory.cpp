/*
 * Replaces the global new and delete so that all forms end in the C allocator, and free can take
 * back every block. The flagged and nothrow forms return null on failure, while the plain ones go
 * through Insist, which retries or throws. MemHandlerOpen tunes the allocator underneath, and each
 * request is counted, even one that fails.
 */
#include "game/QuorveFrameWork/Memory.h"

#include <malloc.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "game/System/Core/Build.h"
#include "game/System/Core/Debug.h"

namespace {

constexpr std::size_t kLargestBlock = std::size_t{1} << 38;  // who asks for more has miscounted: there is no room
constexpr int kFreedByte = 0xDD;

// Relaxed order is enough, as no other data depends on the count.
std::atomic<unsigned long long> allocationCount{0};

void* Allocate(std::size_t size) noexcept {
    allocationCount.fetch_add(1, std::memory_order_relaxed);
    // malloc may answer a size of 0 with null, which would look like a failure, so one byte is
    // asked for.
    return size <= kLargestBlock ? std::malloc(size ? size : 1) : nullptr;
}

void* AllocateAligned(std::size_t size, std::align_val_t alignment) noexcept {
    allocationCount.fetch_add(1, std::memory_order_relaxed);
    // Checked before the rounding below, which could otherwise overflow for a huge size.
    if (size > kLargestBlock) return nullptr;
    const auto multiple = static_cast<std::size_t>(alignment);
    // The size is rounded up to a multiple of the alignment: 20 bytes at 16 become 32.
    return std::aligned_alloc(multiple, (size + multiple - 1) / multiple * multiple);
}

// The plain forms don't return without a block: somebody may make room, else they throw.
template <class Try>
void* Insist(Try allocate) {
    for (;;) {
        if (void* block = allocate()) return block;
        // Fetched anew each time round, since a handler may have put another in its place or
        // removed itself. The loop ends with a block or an exception.
        const std::new_handler makeRoom = std::get_new_handler();
        if (!makeRoom) throw std::bad_alloc();
        makeRoom();
    }
}

}  // namespace

void MemHandlerOpen() {
    // Blocks below this size come from the heap instead of getting a mapping of their own, which
    // would go back to the system when freed.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);  // as much as it allows
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    // glibc also fills fresh blocks, with the complement of the byte: 0x22.
    if constexpr (kDeveloper) mallopt(M_PERTURB, kFreedByte);
}

void* MemRedirect_Alloc(std::size_t size, unsigned) { return Allocate(size); }

void* MemRedirect_Realloc(void* block, std::size_t size, unsigned) {
    allocationCount.fetch_add(1, std::memory_order_relaxed);
    // When this returns null the old block is untouched and still belongs to the caller. A size of
    // 0 keeps a block of one byte instead of freeing it.
    return size <= kLargestBlock ? std::realloc(block, size ? size : 1) : nullptr;
}

void MemRedirect_Free(void* block) { std::free(block); }

// There are no pools to trim: the machine's allocator does as well without.
void MemHandlerCleanUp(unsigned) {}

unsigned RwsRvlGetFreeSpace(unsigned pool) {
    constexpr unsigned kPools = 2, kRoom = 1u << 30;
    RWS_ASSERT(pool < kPools, "Invalid pool");
    return pool < kPools ? kRoom : 0;
}

unsigned long long MemAllocationCount() { return allocationCount.load(std::memory_order_relaxed); }

// The whole family is replaced, so that a block from any form may be freed by any other.
void* operator new(std::size_t size, unsigned, unsigned) noexcept { return Allocate(size); }
// Because these forms are noexcept, a new expression checks for null and then skips the
// constructors.
void* operator new[](std::size_t size, unsigned, unsigned) noexcept { return Allocate(size); }
// The compiler calls this form by itself when a constructor throws after the matching new.
void operator delete(void* block, unsigned, unsigned) noexcept { std::free(block); }
void operator delete[](void* block, unsigned, unsigned) noexcept { std::free(block); }

void* operator new(std::size_t size) {
    return Insist([=] { return Allocate(size); });
}
void* operator new[](std::size_t size) {
    return Insist([=] { return Allocate(size); });
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept { return Allocate(size); }
void* operator new[](std::size_t size, const std::nothrow_t&) noexcept { return Allocate(size); }
void* operator new(std::size_t size, std::align_val_t alignment) {
    return Insist([=] { return AllocateAligned(size, alignment); });
}
void* operator new[](std::size_t size, std::align_val_t alignment) {
    return Insist([=] { return AllocateAligned(size, alignment); });
}
void* operator new(std::size_t size, std::align_val_t alignment, const std::nothrow_t&) noexcept {
    return AllocateAligned(size, alignment);
}
void* operator new[](std::size_t size, std::align_val_t alignment, const std::nothrow_t&) noexcept {
    return AllocateAligned(size, alignment);
}

void operator delete(void* block) noexcept { std::free(block); }
void operator delete[](void* block) noexcept { std::free(block); }
void operator delete(void* block, std::size_t) noexcept { std::free(block); }
void operator delete[](void* block, std::size_t) noexcept { std::free(block); }
void operator delete(void* block, const std::nothrow_t&) noexcept { std::free(block); }
void operator delete[](void* block, const std::nothrow_t&) noexcept { std::free(block); }
void operator delete(void* block, std::align_val_t) noexcept { std::free(block); }
void operator delete[](void* block, std::align_val_t) noexcept { std::free(block); }
// free needs neither size nor alignment, so these forms ignore them.
void operator delete(void* block, std::size_t, std::align_val_t) noexcept { std::free(block); }
void operator delete[](void* block, std::size_t, std::align_val_t) noexcept { std::free(block); }
void operator delete(void* block, std::align_val_t, const std::nothrow_t&) noexcept { std::free(block); }
void operator delete[](void* block, std::align_val_t, const std::nothrow_t&) noexcept { std::free(block); }
