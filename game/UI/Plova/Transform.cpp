/*
 * Reads a transform group into one scale, one angle and one move, and appends them to a matrix
 * when an element is drawn. The order of the children in the file is not kept: scaling comes
 * first, then turning, then moving.
 */
#include "game/UI/Plova/Transform.h"

#include <cmath>

#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

bool Transform::CanAddData(const XAMLElement& xml) const { return xml.GetName() == "TransformGroup"; }

void Transform::AddData(const XAMLElement& group) {
    m_pData = {};
    group.ForEachChild([this](const XAMLElement& xml) {
        if (xml.GetName() == "ScaleTransform") {
            SerialiseFloat(xml, "ScaleX", m_pData.Scale.x);
            SerialiseFloat(xml, "ScaleY", m_pData.Scale.y);
        } else if (xml.GetName() == "TranslateTransform") {
            SerialiseFloat(xml, "X", m_pData.Translate.x);
            SerialiseFloat(xml, "Y", m_pData.Translate.y);
        } else if (xml.GetName() == "RotateTransform") {
            SerialiseFloat(xml, "Angle", m_pData.Rotate);
        } else {
            return;  // a skew only holds its place in the group
        }
        xml.ReportUnknownAttributes();
    });
}

void Transform::Concatenate(PackedMatrix& matrix, RwV2d origin) const {
    const auto& [scale, move, degrees] = m_pData;
    PackedMatrix own{.Scale = scale};
    if (degrees != 0) {
        const float angle = RWS::Utils::DegToRad(degrees), sine = std::sin(angle), cosine = std::cos(angle);
        own = own.Then({.Scale = {cosine, cosine}, .Rotate = {sine, -sine}});
    }
    const RwV2d carried = own.TurnVector(origin);
    // Shifting by origin minus carried keeps the origin in place. At scale 2 about x = 100,
    // carried.x is 200 and the shift -100, so 100 stays at 100 and 110 goes to 120.
    own.Translate = {origin.x - carried.x + move.x, origin.y - carried.y + move.y};
    matrix = matrix.Then(own);
}

}  // namespace Plova
