/*
 * Carries out an operation on a handle in a single call: each callback answers Ok at once, and the
 * destructor withdraws an item that is still queued.
 */
#include "game/System/Audio/Files/AsyncQueueItem.h"

#include <utility>

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Files/AsyncHandle.h"

namespace Audio {

AsyncQueueItem::~AsyncQueueItem() {
    if (System* system = System::GetInstance()) system->RemoveQueuedAsyncItem(this);
}

int AsyncQueueItemCallback_Open(AsyncQueueItem* item) {
    item->data->Open();
    return Ok;
}

int AsyncQueueItemCallback_Read(AsyncQueueItem* item) {
    item->data->ReadBlocks(false);
    return Ok;
}

// Clearing data leaves the item no pointer to the deleted handle.
int AsyncQueueItemCallback_Close(AsyncQueueItem* item) { return AsyncFileClose(std::exchange(item->data, nullptr)); }

}  // namespace Audio
