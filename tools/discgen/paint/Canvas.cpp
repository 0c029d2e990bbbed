/*
 * Works out how much of each pixel a shape covers, and blends colours by that cover. Boxes and
 * ellipses become polygons, while strokes are measured by distance; both kinds keep the larger
 * cover where shapes overlap in a mask. A mask also remembers the rows it has touched, and
 * painting through it visits just those. Colours aren't multiplied by their alpha, so blending and
 * halving have to weigh them by it.
 */
#include "tools/discgen/paint/Canvas.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwRGBA.h"

namespace discgen {

namespace {

// Cover is exact along x, but along y it is sampled in eighths of a pixel.
constexpr int kRowsPerPixel = 8;

// How much of each pixel of a row lies between two places on it.
void AddSpan(float* row, int width, float from, float to, float weight) {
    // A span from 1.25 to 3.5 gives pixel 1 three quarters of the weight, pixel 2 all of it and
    // pixel 3 half. Clamping keeps the loop inside the row.
    from = std::clamp(from, 0.0f, static_cast<float>(width));
    to = std::clamp(to, 0.0f, static_cast<float>(width));
    for (int x = static_cast<int>(from); x < width && static_cast<float>(x) < to; ++x) {
        const float left = std::max(from, static_cast<float>(x)), right = std::min(to, static_cast<float>(x + 1));
        row[x] += std::max(right - left, 0.0f) * weight;
    }
}

float DistanceToLine(const RwV2d& p, const RwV2d& a, const RwV2d& b) {
    const float x = b.x - a.x, y = b.y - a.y, length = x * x + y * y;
    // `length` is squared, which is what the projection needs. Holding `along` between 0 and 1
    // gives strokes their round ends, and when both points are the same the distance is to that
    // point.
    const float along = length > 0 ? std::clamp(((p.x - a.x) * x + (p.y - a.y) * y) / length, 0.0f, 1.0f) : 0;
    return std::hypot(p.x - a.x - x * along, p.y - a.y - y * along);
}

void Blend(RwRGBAReal& under, const RwRGBAReal& over, float cover) {
    const float opacity = over.alpha * cover, alpha = opacity + under.alpha * (1 - opacity);
    // Nothing can be seen here, but the pixel still takes on the new colour, and the division
    // below is kept from zero.
    if (alpha <= 0) {
        under = {over.red, over.green, over.blue, 0};
        return;
    }
    // The new colour's part in what is visible. Half opaque over half opaque gives an alpha of
    // 0.75 and a share of 2/3; over a transparent pixel the share is 1, so the old colour leaves
    // no trace.
    const float share = opacity / alpha;
    under = {under.red + (over.red - under.red) * share, under.green + (over.green - under.green) * share,
             under.blue + (over.blue - under.blue) * share, alpha};
}

}  // namespace

// The rows start out as top = height and bottom = 0, so a mask without shapes has none to paint.
void Mask::Reach(int top, int bottom) {
    m_top = std::min(m_top, top);
    m_bottom = std::max(m_bottom, bottom);
}

void Mask::AddPolygon(const std::vector<RwV2d>& points) {
    if (points.size() < 3) return;
    // y goes down, so the highest point is the one with the least y.
    const auto [highest, lowest] = std::ranges::minmax(points, {}, &RwV2d::y);
    const int top = std::clamp(static_cast<int>(std::floor(highest.y)), 0, m_height);
    const int bottom = std::clamp(static_cast<int>(std::ceil(lowest.y)), 0, m_height);
    Reach(top, bottom);
    std::vector<float> row(m_width), crossings;
    for (int y = top; y < bottom; ++y) {
        std::ranges::fill(row, 0.0f);
        for (int part = 0; part < kRowsPerPixel; ++part) {
            const float at = static_cast<float>(y) + (static_cast<float>(part) + 0.5f) / kRowsPerPixel;
            crossings.clear();
            for (size_t i = 0; i < points.size(); ++i) {
                const RwV2d &a = points[i], &b = points[(i + 1) % points.size()];
                // A corner exactly at this height counts as above it for both of its sides. So the
                // number of crossings is even and they pair up, and level sides, which would
                // divide by zero, drop out.
                if ((a.y <= at) != (b.y <= at)) crossings.push_back(a.x + (b.x - a.x) * (at - a.y) / (b.y - a.y));
            }
            std::ranges::sort(crossings);
            // Between the first and second crossing is inside, between the second and third
            // outside; where a shape overlaps itself twice, there is a hole.
            for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
                AddSpan(row.data(), m_width, crossings[i], crossings[i + 1], 1.0f / kRowsPerPixel);
            }
        }
        // Takes the larger cover instead of the sum, so drawing the same shape again changes
        // nothing.
        for (int x = 0; x < m_width; ++x) Cover(x, y) = std::max(Cover(x, y), std::min(row[x], 1.0f));
    }
}

void Mask::AddEllipse(RwV2d centre, float radiusX, float radiusY) {
    // At a radius of 100 pixels, the sides of 64 corners stray from the true curve by about 0.12
    // pixels.
    constexpr int kCorners = 64;
    std::vector<RwV2d> points(kCorners);
    for (int i = 0; i < kCorners; ++i) {
        const float angle = static_cast<float>(i) * 6.2831853f / kCorners;
        points[i] = {centre.x + radiusX * std::cos(angle), centre.y + radiusY * std::sin(angle)};
    }
    AddPolygon(points);
}

void Mask::AddBox(float left, float top, float right, float bottom, float cornerRadius) {
    constexpr int kSteps = 8;
    // A corner can't be rounder than half the shorter side: a box of 10 by 4 with a radius of 3
    // gets 2, and so half circles at its ends.
    const float r = std::min({cornerRadius, (right - left) / 2, (bottom - top) / 2});
    if (r <= 0) return AddPolygon({{left, top}, {right, top}, {right, bottom}, {left, bottom}});
    // The order has to match the angles below: corner 0 turns from 0 to 90 degrees, which is
    // bottom right as y goes down. The straight sides come from joining the end of one arc to the
    // start of the next.
    const RwV2d centres[] = {
        {right - r, bottom - r}, {left + r, bottom - r}, {left + r, top + r}, {right - r, top + r}};
    std::vector<RwV2d> points;
    for (int corner = 0; corner < 4; ++corner) {
        for (int i = 0; i <= kSteps; ++i) {
            const float angle = (static_cast<float>(corner) + static_cast<float>(i) / kSteps) * 1.5707963f;
            points.push_back({centres[corner].x + r * std::cos(angle), centres[corner].y + r * std::sin(angle)});
        }
    }
    AddPolygon(points);
}

void Mask::AddStroke(const std::vector<RwV2d>& points, float thickness) {
    const float radius = thickness / 2, reach = radius + 1;
    for (size_t i = 0; i < points.size(); ++i) {
        // The last point is paired with itself and adds a dot, so a single point draws one too.
        const RwV2d &a = points[i], &b = points[std::min(i + 1, points.size() - 1)];
        const int left = std::max(static_cast<int>(std::min(a.x, b.x) - reach), 0);
        const int right = std::min(static_cast<int>(std::max(a.x, b.x) + reach) + 1, m_width);
        const int top = std::max(static_cast<int>(std::min(a.y, b.y) - reach), 0);
        const int bottom = std::min(static_cast<int>(std::max(a.y, b.y) + reach) + 1, m_height);
        Reach(top, bottom);
        for (int y = top; y < bottom; ++y) {
            for (int x = left; x < right; ++x) {
                const RwV2d middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                // The edge fades over one pixel: at a thickness of 4, a pixel's middle 1.5 from
                // the line is covered fully, at 2 by half and at 2.5 not at all. That is why
                // `reach` goes beyond the radius.
                const float cover = std::clamp(radius - DistanceToLine(middle, a, b) + 0.5f, 0.0f, 1.0f);
                Cover(x, y) = std::max(Cover(x, y), cover);
            }
        }
    }
}

std::vector<RwRGBA> Canvas::GetBytes() const {
    std::vector<RwRGBA> bytes(m_pixels.size());
    std::ranges::transform(m_pixels, bytes.begin(), RwRGBAFromRwRGBAReal);
    return bytes;
}

void Canvas::Paint(const Brush& brush) {
    for (int y = 0; y < m_height; ++y) {
        for (int x = 0; x < m_width; ++x) {
            const RwRGBAReal paint = brush(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            // Transparent paint is let through only onto transparent pixels, where it sets the
            // colour they keep. Elsewhere it would change nothing.
            if (paint.alpha != 0 || At(x, y).alpha <= 0) Blend(At(x, y), paint, 1);
        }
    }
}

void Canvas::Paint(const Mask& mask, const Brush& brush) {
    // Rows come from the mask and columns from the canvas, so both must have the same size.
    for (int y = mask.GetTop(); y < mask.GetBottom(); ++y) {
        for (int x = 0; x < m_width; ++x) {
            const float cover = mask.At(x, y);
            if (cover > 0) Blend(At(x, y), brush(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f), cover);
        }
    }
}

void Canvas::Paint(const Mask& mask, const RwRGBAReal& colour) {
    for (int y = mask.GetTop(); y < mask.GetBottom(); ++y) {
        for (int x = 0; x < m_width; ++x) {
            if (mask.At(x, y) > 0) Blend(At(x, y), colour, mask.At(x, y));
        }
    }
}

Canvas Halve(const Canvas& canvas) {
    Canvas half(std::max(canvas.GetWidth() / 2, 1), std::max(canvas.GetHeight() / 2, 1));
    for (int y = 0; y < half.GetHeight(); ++y) {
        for (int x = 0; x < half.GetWidth(); ++x) {
            RwRGBAReal sum, plain;
            for (int i = 0; i < 4; ++i) {
                // The limit matters only where a side is 1 pixel long: it stays 1, and that pixel
                // is read twice.
                const int right = std::min(x * 2 + i % 2, canvas.GetWidth() - 1);
                const RwRGBAReal& part = canvas.At(right, std::min(y * 2 + i / 2, canvas.GetHeight() - 1));
                // Colours count by their alpha. One opaque red pixel among three transparent black
                // ones gives pure red with an alpha of 0.25, not a dark red. If all four are
                // transparent, the plain mean keeps a colour.
                const float weight = part.alpha / 4;
                sum = {sum.red + part.red * weight, sum.green + part.green * weight, sum.blue + part.blue * weight,
                       sum.alpha + weight};
                plain = {plain.red + part.red / 4, plain.green + part.green / 4, plain.blue + part.blue / 4, 0};
            }
            half.At(x, y) =
                sum.alpha > 0 ? RwRGBAReal{sum.red / sum.alpha, sum.green / sum.alpha, sum.blue / sum.alpha, sum.alpha}
                              : plain;
        }
    }
    return half;
}

}  // namespace discgen
