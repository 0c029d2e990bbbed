// Draws the program's own menus: panels, texts and pictures, in the windows' thick letters once those are loaded.
//
// Its units are square on the player's screen: 480 down, and as many across as the screen is wide. Only within a camera
// update. It sets the render states that it wants; its end puts back those that the game begins each picture with.
#pragma once

#include "game/QuorveFrameWork/Font/CFont.h"
#include "platform/rw/draw/RwIm2D.h"

struct RwRaster;

class MenuPainter {
public:
    static constexpr float kHeight = 480;

    explicit MenuPainter(float opacity = 1);
    ~MenuPainter();
    MenuPainter(const MenuPainter&) = delete;
    MenuPainter& operator=(const MenuPainter&) = delete;

    static float GetWidth();

    // From one colour at the top to the other at the bottom; the corners are round.
    void Panel(const Font::BBox& box, float radius, const RwRGBA& top, const RwRGBA& bottom);
    void Panel(const Font::BBox& box, float radius, const RwRGBA& colour) { Panel(box, radius, colour, colour); }
    void Shape(std::span<const RwV2d> corners, const RwRGBA& top, const RwRGBA& bottom);  // convex
    // One line, in the middle of the box's height.
    void Text(Font::Text text, const Font::BBox& box, float size, const RwRGBA& colour,
              Font::eJustify justify = Font::eJustifyLeft);
    void Picture(RwRaster* raster, const Font::BBox& box);

private:
    void Draw(RwRaster* raster, int filter);

    float m_opacity;
    RwV2d m_scale;  // from its units to pixels
    std::vector<RwIm2DVertex> m_vertices;
};
