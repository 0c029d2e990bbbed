// How an atomic or a world sector gets into the picture.
#pragma once

struct RpAtomic;
struct RpWorldSector;

// False when there is nothing to draw.
bool RxDrawAtomic(RpAtomic* atomic);
bool RxDrawSector(RpWorldSector* sector);
