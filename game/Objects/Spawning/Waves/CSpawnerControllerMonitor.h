// All spawner controllers that live, for the developers' statistics. In game_final it stays empty.
#pragma once

#include <vector>

namespace Spawning {

class CSpawnerController;

class CSpawnerControllerMonitor {
public:
    void RegisterSpawner(CSpawnerController* controller);
    void UnregisterSpawner(CSpawnerController* controller);
    unsigned GetNumSpawnerControllers() const { return static_cast<unsigned>(mSpawners.size()); }
    CSpawnerController* GetSpawnerController(unsigned index) const { return mSpawners[index]; }

private:
    std::vector<CSpawnerController*> mSpawners;
};

inline CSpawnerControllerMonitor gSpawnerControllerMonitor;

}  // namespace Spawning
