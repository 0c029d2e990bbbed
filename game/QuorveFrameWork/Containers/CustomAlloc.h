// The allocator of containers whose blocks must come from the memory handler: the standard one, as every new goes
// there.
#pragma once

#include <vector>

namespace CustomAlloc {

template <class T>
using StdAlloc = std::allocator<T>;

}  // namespace CustomAlloc
