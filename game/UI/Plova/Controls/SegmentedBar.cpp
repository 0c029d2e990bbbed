/*
 * Loads numbered textures with their thresholds and draws the one that matches the fill
 * percentage.
 */
#include "game/UI/Plova/Controls/SegmentedBar.h"

#include <algorithm>
#include <string>

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void SegmentedBar::LoadProps(const XAMLElement& xml) {
    UIElement::LoadProps(xml);
    if (!IsMarkupExtension(xml, "FillPc")) SerialiseFloat(xml, "FillPc", m_fillPercent);
    // Segments count up to the first gap: with 0, 1 and 3 given, two are loaded and 3 is never
    // shown.
    for (int i = 0; i < kMaxSegments; ++i) {
        SerialiseImageSource(xml, "Segment" + std::to_string(i), m_segments[i]);
        SerialiseInt(xml, "Threshold" + std::to_string(i), m_thresholds[i]);
    }
    while (m_segmentsLoaded < kMaxSegments && m_segments[m_segmentsLoaded]) ++m_segmentsLoaded;
}

RwTexture* SegmentedBar::GetShownTexture() const {
    // With three segments and thresholds 25 and 50, 25 still shows the first, 26 the second and 51
    // the third. The threshold of the last is not consulted.
    const float percent = std::clamp(m_fillPercent, 0.0f, 100.0f);
    int segment = 0;
    while (segment < m_segmentsLoaded - 1 && percent > static_cast<float>(m_thresholds[segment])) ++segment;
    return m_segments[segment];
}

void SegmentedBar::Draw(float opacity, PackedMatrix matrix, Window* window) {
    if (!BeginDraw(opacity, matrix, window) || m_segmentsLoaded == 0) return;
    Render::DrawTexturedRect(TopLeft, BottomRight, matrix, kWhite, opacity, GetShownTexture());
}

}  // namespace Plova
