// The animated entities that the callbacks of effects may reach: an effect may outlive the entity that started it.
//
// It exists while the main loop is open. Without it nobody is registered.
#pragma once

#include "game/Objects/Animation/CAnimBehaviour.h"

namespace Animation {

class CAnimBehaviour::CallbackRegister {
public:
    static void Create() { m_Instance = new CallbackRegister; }
    static void Release() { delete std::exchange(m_Instance, nullptr); }
    static CallbackRegister* Instance() { return m_Instance; }

    void Register(CAnimBehaviour* entity) {
        if (!FindRegistered(entity)) m_UsedBehavioursList.push_back(entity);
    }
    void Unregister(CAnimBehaviour* entity) { std::erase(m_UsedBehavioursList, entity); }
    CAnimBehaviour* FindRegistered(const void* entity) const {
        for (CAnimBehaviour* registered : m_UsedBehavioursList) {
            if (registered == entity) return registered;
        }
        return nullptr;
    }

private:
    static inline CallbackRegister* m_Instance = nullptr;
    std::vector<CAnimBehaviour*> m_UsedBehavioursList;
};

// The entity that a callback's data names, or null when it is gone.
inline CAnimBehaviour* FindAnimBehaviour(const void* data) {
    const auto* entities = CAnimBehaviour::CallbackRegister::Instance();
    return entities ? entities->FindRegistered(data) : nullptr;
}

}  // namespace Animation
