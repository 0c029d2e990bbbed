// Creates behaviours by class name, and whole sets of entities by stream name.
//
// Every behaviour's source file registers its class before main, which also names its section of the packets:
//
//     const RWS::ClassId CDoor::kClassId = RWS::CClassFactory::Registrar<CDoor>("CDoor");
//
// "CPickUp.Egg" is a stream: its class data is loaded once, kept while somebody counts on it, and instantiated as often
// as asked. A failed allocation or an unknown name gives null.
#pragma once

#include <cstddef>
#include <type_traits>

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Memory.h"

class CZone;

namespace RWS {

class CAttributeHandler;
namespace AssetTracker {
class CAssetList;
}

class CClassFactory {
public:
    using Creator = CAttributeHandler* (*)(const CAttributePacket& packet);
    // Called for each entity with the caller's data.
    using Callback = void (*)(CAttributeHandler* entity, void* data);

    class CRegistrar {
    public:
        CRegistrar(const char* className, Creator creator, size_t objectSize);
        operator ClassId() const { return m_classId; }

    private:
        ClassId m_classId;
    };
    // The class is constructed from the packet when it has such a constructor, else without arguments.
    template <class T>
    static CRegistrar Registrar(const char* className) {
        return CRegistrar(className, &Create<T>, sizeof(T));
    }

    static bool IsRegistered(const char* className);
    // The bare object of a registered class; null for others. The stream handler and CreateInstance do the rest.
    static CAttributeHandler* MakeNew(const CAttributePacket& packet);
    // Deletes an entity that MakeNew made. The hook then hears which memory is gone; null removes it.
    static void Destroy(CAttributeHandler* entity);
    static void SetDestroyedHook(void (*hook)(const void* object, size_t size));

    // `callback` comes after an entity has read its attributes and before any PostCreate, `postCallback` after its
    // PostCreate. The entities see the class's own packet with the instance's sections behind it.
    static AssetTracker::CAssetList* CreateInstance(const char* name, const CAttributePacket* instance = nullptr,
                                                    const char* filter = nullptr, CZone* owner = nullptr,
                                                    Callback callback = nullptr, void* data = nullptr,
                                                    Callback postCallback = nullptr, void* postData = nullptr);

    static void PreCache(const char* name);  // loads ahead and counts one use
    static void UnCache(const char* name);
    static void Purge(bool force = false);  // frees class data that nobody uses, or all
    static void ListDied(const AssetTracker::CAssetList* list);

private:
    template <class T>
    static CAttributeHandler* Create(const CAttributePacket& packet) {
        if constexpr (std::is_constructible_v<T, const CAttributePacket&>) {
            return new (2, rwMEMHINTDUR_GLOBAL) T(packet);
        } else {
            return new (2, rwMEMHINTDUR_GLOBAL) T;
        }
    }
};

}  // namespace RWS
