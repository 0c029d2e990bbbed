// The queue of entities that are to appear, and the mix-in of the spawners that fill it.
//
// Nothing is made inside the message or contact that asks for it: once a frame the logic empties the queue into the
// active zone, in the order of the requests. What still waits when a zone is left is dropped. Main thread only.
#pragma once

namespace RWS {
class CAttributeHandler;
class CAttributePacket;
struct CMsg;
}  // namespace RWS

namespace Spawning {

// Stands first among a spawner's bases, so that it has the spawner's address.
class CBaseSpawner {
public:
    using Callback = void (*)(RWS::CAttributeHandler* entity, void* data);

    explicit CBaseSpawner(const RWS::CAttributePacket& packet) : mAttr(&packet) {}
    virtual void HandleEvents(RWS::CMsg&) {}
    virtual void HandleAttributes(const RWS::CAttributePacket&) {}  // its section is for what it spawns
    virtual ~CBaseSpawner();                                        // takes back its requests
    virtual void PostCreate(const RWS::CAttributePacket* packet);
    void UpdateDataCanSpawn();

    // Name and packet are copied, and so is the data when it has a size. Both callbacks get that data: one before any
    // PostCreate, one after the entity's own. All but the name may be null.
    static void QueueSpawn(const char* className, const RWS::CAttributePacket* packet, Callback created, void* data,
                           int dataSize, Callback postCreated);
    static void QueuePoll(float seconds);  // also makes what the callbacks ask for meanwhile
    static bool QueueStatus();             // true: nothing waits

    // Who gives his own address as the data, and is no spawner, takes his requests back before he ends.
    static void QueueFlushPacket(const RWS::CAttributePacket* packet);
    static void QueueFlushData(const void* data);
    static void QueueFlush();

protected:
    // Two flags of the saved game that must allow it to spawn; without a name there is no such condition.
    const char* m_pDataName = nullptr;
    bool mDoSpawn = true;
    bool m_oldSpawnIfDataTriggerTrue = true;
    const char* m_oldSpawnDataTriggerName = "";

    // What goes with its requests.
    const RWS::CAttributePacket* mAttr;
    Callback mCBfoo = nullptr;
    void* mCBData = nullptr;
};

inline void SetIfNotEmpty(const char* text, const char*& target) { target = text && *text ? text : nullptr; }

}  // namespace Spawning
