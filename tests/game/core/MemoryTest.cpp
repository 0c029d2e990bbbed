/*
 * Mixes the ways to allocate and free memory, since a block from any form tried here must be
 * accepted by the others. Requests that can't be met are checked as well: some forms answer with
 * null, plain new throws.
 */
#include "game/QuorveFrameWork/Memory.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>
#include <new>

namespace {

struct Counted {
    inline static int s_made = 0;
    Counted() { ++s_made; }
    char bytes[40] = {};
};
// The alignment is beyond what ordinary new guarantees, so these objects go through the aligned
// forms of new and delete.
struct alignas(64) Aligned : Counted {};

// The compiler doesn't know it.
volatile std::size_t tooMuch = std::numeric_limits<std::ptrdiff_t>::max() / 2;
// Storing the result in a volatile keeps the allocation from being optimised away.
void* volatile block;

}  // namespace

// The address sanitiser stops the program when a block goes back to another allocator.
TEST(Memory, AnyFormIsFreedByAnyOther) {
    delete new (2, rwMEMHINTDUR_GLOBAL) Counted;
    delete[] new (2, rwMEMHINTDUR_GLOBAL) char[7];
    delete new (std::nothrow) Counted;
    MemRedirect_Free(new char[9]);
    // The block moves from 8 to 200 bytes before an operator that didn't allocate it frees it.
    delete[] static_cast<char*>(MemRedirect_Realloc(MemRedirect_Alloc(8, 0), 200, 0));

    auto* aligned = new Aligned;
    EXPECT_EQ(reinterpret_cast<uintptr_t>(aligned) % 64, 0u);
    delete aligned;
    delete new (std::nothrow) Aligned;
}

TEST(Memory, NoRoomGivesNullWithoutConstructing) {
    EXPECT_EQ(MemRedirect_Alloc(tooMuch, 0), nullptr);
    EXPECT_EQ((new (2, rwMEMHINTDUR_GLOBAL) char[tooMuch]), nullptr);
    EXPECT_THROW(block = ::operator new(tooMuch), std::bad_alloc);
}
