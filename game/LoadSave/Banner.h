// What the console's data management shows for this game.
#pragma once

#include "platform/console/nand.h"

namespace LoadSave {

// With the images of "savebanner.tpl" and "saveicon.tpl"; missing ones stay black.
void InitBanner(NANDBanner& banner);

}  // namespace LoadSave
