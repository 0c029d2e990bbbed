/*
 * Draws one untextured rectangle of the size of the frame buffer with the given blending. The
 * states are set through scopes that end with the function; the texture is set directly and stays
 * null.
 */
#include "game/System/Graphics/FadeFX/CoverScreen.h"

#include "game/System/Types/VideoMode.h"
#include "platform/rw/draw/RwIm2D.h"

void CoverScreen(RwRGBA colour, RwBlendFunction source, RwBlendFunction destination) {
    const RwRenderStateScope states[] = {
        {rwRENDERSTATESRCBLEND, source},     {rwRENDERSTATEDESTBLEND, destination},
        {rwRENDERSTATEVERTEXALPHAENABLE, 1}, {rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONALWAYS},
        {rwRENDERSTATEZTESTENABLE, 0},       {rwRENDERSTATEZWRITEENABLE, 0},
        {rwRENDERSTATEFOGENABLE, 0},
    };
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    const auto corner = [&](int x, int y) {
        return RwIm2DVertex{
            static_cast<float>(x), static_cast<float>(y), RwIm2DGetNearScreenZ(), colour.red, colour.green,
            colour.blue,           colour.alpha};
    };
    const int width = gREVCurrentEFBWidth, height = gREVCurrentEFBHeight;
    // A strip needs this zigzag order: the two triangles share the edge from bottom left to top
    // right.
    const RwIm2DVertex corners[] = {corner(0, 0), corner(0, height), corner(width, 0), corner(width, height)};
    RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, corners, 4);
}
