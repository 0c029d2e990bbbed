// What the few helper threads need: who am I, wait, and a lock.
#pragma once

#include <cstdint>

#include "platform/console/os.h"

namespace ThreadSync {

bool IsMainThread();
void Sleep(uint32_t milliseconds);

// Any thread may release it, not only the one that took it. It can't be taken twice.
class cLockObject {
public:
    cLockObject() { OSInitSemaphore(&m_semaphore, 1); }
    void Lock() { OSWaitSemaphore(&m_semaphore); }
    void UnLock() { OSSignalSemaphore(&m_semaphore); }

private:
    OSSemaphore m_semaphore;
};

class cLockHelper {
public:
    explicit cLockHelper(cLockObject& lock) : m_lock(lock) { m_lock.Lock(); }
    ~cLockHelper() { m_lock.UnLock(); }
    cLockHelper(const cLockHelper&) = delete;
    cLockHelper& operator=(const cLockHelper&) = delete;

private:
    cLockObject& m_lock;
};

}  // namespace ThreadSync
