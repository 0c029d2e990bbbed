// Boxes and texts on the virtual screen, and the one mapping from there to the pixels of the frame buffer, which the
// pointers go through as well. Drawing only within a camera update.
#pragma once

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/UI/Plova/Brush.h"
#include "game/UI/Plova/PackedMatrix.h"

struct RwCamera;

namespace Plova::Render {

// A point p lands at offset + (aspect ratio * scale.x * p.x, scale.y * p.y).
void SetScale(RwV2d scale);
RwV2d GetScale();
void SetOffset(RwV2d offset);
RwV2d GetOffset();
void SetPixelAspectRatio(float ratio);
float GetPixelAspectRatio();
void SetCamera(const RwCamera* camera);  // its near plane is only kept

PackedMatrix ScaleMatrix(const PackedMatrix& matrix);    // followed by the scale
PackedMatrix ToPixels(const PackedMatrix& matrix = {});  // followed by the whole mapping
Font::BBox CalculateFontBBox(RwV2d topLeft, RwV2d bottomRight, const PackedMatrix& scaledMatrix);  // in pixels
void ProcessCursorPickCorners(RwV2d topLeft, RwV2d bottomRight, RwV2d& pixelTopLeft, RwV2d& pixelBottomRight);

void SetStates();  // that all of the interface is drawn with

// The colours of a box's corners: top left, bottom left, top right, bottom right.
struct Paint {
    Paint(RwRGBA colour) : corners{colour, colour, colour, colour} {}
    Paint(const Brush* brush);  // null: white
    RwRGBA corners[4];
};

// Nothing is drawn at an opacity of 0 or less.
void DrawRect(RwV2d topLeft, RwV2d bottomRight, const PackedMatrix& matrix, const Paint& paint, float opacity);
// Plain without a texture.
void DrawTexturedRect(RwV2d topLeft, RwV2d bottomRight, const PackedMatrix& matrix, const Paint& paint, float opacity,
                      const RwTexture* texture, RwV2d minUV = {0, 0}, RwV2d maxUV = {1, 1});
// It is wrapped in units of the virtual screen and then goes through the matrix. Without a font: the default one.
void DrawText(Font::Text text, const Font::CFont* font, float size, RwV2d topLeft, RwV2d bottomRight,
              const PackedMatrix& matrix, RwRGBA colour, Font::CFont::Justification justification, float opacity,
              bool* scrollFinished = nullptr, const RwV2d* scrollOffset = nullptr);

// These two count pixels.
void DrawRect(float x, float y, float width, float height, RwRGBA colour);
void DrawLine(float x0, float y0, float x1, float y1, RwRGBA colour, float halfWidth);

}  // namespace Plova::Render
