// A small portrait of a creature, drawn anew for each picture while it is visible. A window shows its texture.
#pragma once

#include "game/UI/Screens/Creatures/CUI3DScene.h"

enum e3DObjType { eCharSelect, eCharViewer };

class CUI3DObj : public CUI3DScene {
public:
    static constexpr RwV2d sc3DObjTextSize{256, 256};

    CUI3DObj();

    // Loads what the stream has and hides it. Without a model the texture stays clear.
    void Initialise(const char* streamName, const RwV2d& textureSize = sc3DObjTextSize, e3DObjType type = eCharSelect);
    void Cleanup();
    void SetVisible(bool visible);
    RwTexture* GetTexture() const { return mpTexture; }  // null before it is initialised
    void SetScreenPos(unsigned x, unsigned y) { mScreenPos = {static_cast<float>(x), static_cast<float>(y)}; }

private:
    void CreateCamera(const RwV2d& textureSize);
    void LoadClumps(const char* streamName, e3DObjType type);
    void Update(float seconds) override;
    void Render3d() override;

    bool mbVisible = false;
    RwV2d mScreenPos;
};
