// One operation on an AsyncHandle, which the system calls in each update until it answers 0. It belongs to its maker.
#pragma once

#include <string>

namespace Audio {

struct AsyncHandle;

struct AsyncQueueItem {
    ~AsyncQueueItem();

    AsyncHandle* data = nullptr;
    bool complete = false, cancelled = false;
    std::string filename;
    int (*callback)(AsyncQueueItem* item) = nullptr;
};

int AsyncQueueItemCallback_Open(AsyncQueueItem* item);
int AsyncQueueItemCallback_Read(AsyncQueueItem* item);  // the handle's request; it is completed later
int AsyncQueueItemCallback_Close(AsyncQueueItem* item);

}  // namespace Audio
