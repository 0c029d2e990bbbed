// Shows one of up to eleven textures: the first whose threshold the percentage doesn't exceed, or the last.
#pragma once

#include "game/UI/Plova/Controls/TextureRef.h"
#include "game/UI/Plova/UIElement.h"

namespace Plova {

class SegmentedBar : public UIElement {
public:
    void LoadProps(const XAMLElement& xml) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;
    RwTexture* GetShownTexture() const;

    float m_fillPercent = 0;

private:
    static constexpr int kMaxSegments = 11;

    TextureRef m_segments[kMaxSegments];
    int m_thresholds[kMaxSegments] = {};
    int m_segmentsLoaded = 0;  // up to the first without a texture
};

}  // namespace Plova
