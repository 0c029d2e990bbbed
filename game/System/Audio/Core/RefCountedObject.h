// A count of holders. It deletes nothing: the owners do.
#pragma once

namespace Audio {

class RefCountedObject {
public:
    RefCountedObject() = default;
    RefCountedObject(const RefCountedObject&) = delete;
    RefCountedObject& operator=(const RefCountedObject&) = delete;
    virtual ~RefCountedObject() = default;

    virtual void AddRef() { ++m_refCount; }
    virtual void ReleaseRef() { --m_refCount; }
    int GetRefCount() const { return m_refCount; }

private:
    int m_refCount = 0;
};

}  // namespace Audio
