// A texture stretched over a box and tinted by its colour, and another while it has the focus. Without one it is plain.
#pragma once

#include "game/UI/Plova/Controls/Rectangle.h"
#include "game/UI/Plova/Controls/TextureRef.h"

namespace Plova {

class Image : public Rectangle {
public:
    void LoadProps(const XAMLElement& xml) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;
    Image* GetAsImage() override { return this; }
    RwRGBA* GetTintColour() override { return &m_otherColour; }
    RwV2d* GetMinUV() override { return &m_minUV; }
    RwV2d* GetMaxUV() override { return &m_maxUV; }

    RwTexture* GetTexture() const { return m_pTexture; }
    void SetTexture(RwTexture* texture) { m_pTexture = texture; }
    void SetFocusTexture(RwTexture* texture) { m_pFocusTexture = texture; }

protected:
    TextureRef m_pTexture, m_pFocusTexture;
    RwV2d m_minUV{0, 0}, m_maxUV{1, 1}, m_focusMinUV{0, 0}, m_focusMaxUV{1, 1};
};

// Always tinted green, and never transformed.
class ButtonImage : public Image {
public:
    void LoadProps(const XAMLElement& xml) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;

private:
    TextureRef m_pInFocusTexture;
};

}  // namespace Plova
