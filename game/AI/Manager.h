// Where the AI reaches what it shares. So far that is the zone's navigation data.
#pragma once

struct AIHeader;

namespace AI {

class Manager {
public:
    static Manager* Instance() {
        static Manager manager;
        return &manager;
    }
    void SetAIData(AIHeader* data) { mp_aiData = data; }  // null when the zone has none
    AIHeader* GetAIData() const { return mp_aiData; }

private:
    AIHeader* mp_aiData = nullptr;  // the zone's resource
};

}  // namespace AI
