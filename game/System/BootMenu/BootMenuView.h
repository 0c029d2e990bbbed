// The picture of the boot menu: the children of one entry.
#pragma once

#include <cstddef>

namespace BootMenu {

class CBootEntity;
void DrawBootMenu(const CBootEntity& folder, size_t selected);

}  // namespace BootMenu
