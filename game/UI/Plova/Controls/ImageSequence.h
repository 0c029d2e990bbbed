// Shows one of a series of numbered textures, "Anim0003" to "Anim0010". Behind the last it begins again.
#pragma once

#include <vector>

#include "game/UI/Plova/Controls/Rectangle.h"
#include "game/UI/Plova/Controls/TextureRef.h"

namespace Plova {

class ImageSequence : public Rectangle {
public:
    void LoadProps(const XAMLElement& xml) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;
    ImageSequence* GetAsImageSequence() override { return this; }
    int* GetDisplayFrame() override { return &m_currentFrame; }
    RwTexture* GetShownTexture() const;  // null before the first frame

private:
    std::vector<TextureRef> m_frames;
    int m_currentFrame = 0;  // as in the names
    int m_frameOffset = 0;   // the number of the first
};

}  // namespace Plova
