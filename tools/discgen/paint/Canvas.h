// Paints smooth-edged shapes into a picture.
//
// A shape is first drawn into a mask, which knows how much of each pixel it covers, and then painted through it. y goes
// down; whole numbers are the edges between pixels.
#pragma once

#include <functional>
#include <vector>

#include "platform/rw/math/RwTypes.h"

namespace discgen {

class Mask {
public:
    Mask(int width, int height)
        : m_width(width), m_height(height), m_top(height), m_cover(static_cast<size_t>(width) * height) {}

    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }
    float At(int x, int y) const { return m_cover[static_cast<size_t>(y) * m_width + x]; }
    // All that is covered lies between these rows.
    int GetTop() const { return m_top; }
    int GetBottom() const { return m_bottom; }

    // The points go round the shape, either way.
    void AddPolygon(const std::vector<RwV2d>& points);
    void AddEllipse(RwV2d centre, float radiusX, float radiusY);
    void AddBox(float left, float top, float right, float bottom, float cornerRadius = 0);
    // A line with round ends.
    void AddStroke(const std::vector<RwV2d>& points, float thickness);

private:
    float& Cover(int x, int y) { return m_cover[static_cast<size_t>(y) * m_width + x]; }
    void Reach(int top, int bottom);

    int m_width, m_height;
    int m_top, m_bottom = 0;
    std::vector<float> m_cover;
};

class Canvas {
public:
    using Brush = std::function<RwRGBAReal(float x, float y)>;

    Canvas(int width, int height) : m_width(width), m_height(height), m_pixels(static_cast<size_t>(width) * height) {}

    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }
    const RwRGBAReal& At(int x, int y) const { return m_pixels[static_cast<size_t>(y) * m_width + x]; }
    RwRGBAReal& At(int x, int y) { return m_pixels[static_cast<size_t>(y) * m_width + x]; }
    std::vector<RwRGBA> GetBytes() const;

    void Paint(const Brush& brush);  // everywhere
    void Paint(const Mask& mask, const Brush& brush);
    void Paint(const Mask& mask, const RwRGBAReal& colour);

private:
    int m_width, m_height;
    std::vector<RwRGBAReal> m_pixels;  // transparent pixels keep their colour, so that edges don't darken
};

// The picture in half the size.
Canvas Halve(const Canvas& canvas);

}  // namespace discgen
