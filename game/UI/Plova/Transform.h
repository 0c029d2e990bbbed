// An element's render transform: it changes how the element and its children are drawn, not how they are laid out.
#pragma once

#include "game/UI/Plova/PackedMatrix.h"
#include "game/UI/Plova/UIObject.h"

namespace Plova {

struct TransformData {
    RwV2d Scale{1, 1};
    RwV2d Translate{0, 0};
    float Rotate = 0;  // degrees, clockwise on the screen
};

class Transform : public UIObject {
public:
    bool CanAddData(const XAMLElement& xml) const override;
    void AddData(const XAMLElement& xml) override;

    // Behind what the matrix does: scales and turns about the origin, then moves.
    void Concatenate(PackedMatrix& matrix, RwV2d origin) const;

    TransformData m_pData;
};

}  // namespace Plova
