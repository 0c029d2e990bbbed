// The zone's grass. There is none yet.
#pragma once

class CGrassClumpManager {
public:
    static CGrassClumpManager* Instance() { return nullptr; }
    void Render() {}
};
