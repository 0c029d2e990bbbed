// Where the AI reaches what it shares. So far that is the zone's navigation data and the characters' controllers.
#pragma once

#include <vector>

struct AIHeader;
namespace Characters {
class CAIController;
class CCharacterBehaviour;
}  // namespace Characters

namespace AI {

class Manager {
public:
    static Manager* Instance() {
        static Manager manager;
        return &manager;
    }
    void SetAIData(AIHeader* data);  // the zone's resource; null when it has none
    AIHeader* GetAIData() const;
    static void ProcessNavMesh(AIHeader* data);                            // reports what is odd about it
    Characters::CAIController* GetFocusPlayer() const { return nullptr; }  // nobody plays yet
    // Whether it lets them think.
    void SetPlayersEnabled(bool) {}
    void SetEnemiesEnabled(bool) {}

    // Every character has one controller, which it gives back before it ends.
    void CreateAIController(Characters::CAIController*& controller, Characters::CCharacterBehaviour* owner);
    void ReleaseAIController(Characters::CAIController*& controller);
    const std::vector<Characters::CAIController*>& GetAIControllers() const { return mp_aiControllers; }

private:
    std::vector<Characters::CAIController*> mp_aiControllers;  // owned; the oldest first
};

}  // namespace AI
