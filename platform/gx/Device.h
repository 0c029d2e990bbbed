// This layer's side of OpenGL: what is bound and switched on, so that nothing is set twice.
//
// Everything here draws into the frame buffer of the chip; only show turns to the window and back. Whoever binds
// something by calls of his own puts it back or tells forget. Boxes are given in the callers' pixels, each of which
// is scale x scale pixels to OpenGL.
#pragma once

#include <epoxy/gl.h>

#include "platform/gx/GXState.h"
#include "platform/gx/PictureTimer.h"
#include "platform/host/host.h"

namespace gx {

// The switches of the fixed steps behind the shader.
struct Pipeline {
    GXBlend blend;
    GXDepth depth;
    GXCullMode cull = GX_CULL_NONE;
    bool colorUpdate = true, alphaUpdate = true;
    Rect viewport, scissor;
};

class Device {
public:
    static Device* get();  // null without a picture

    int scale() const { return m_scale; }
    bool windowIsSampled() const { return m_windowIsSampled; }  // several times a pixel, as some drivers are told to
    Rect finer(const Rect& r) const { return {r.x * m_scale, r.y * m_scale, r.width * m_scale, r.height * m_scale}; }
    void followWindow();  // between two pictures; another scale leaves the frame buffer black
    void beginPicture();
    void cameraEnds() { m_timer.end(); }

    void set(const Pipeline& pipeline);
    void openBox(const Rect& box);  // for clears and copies: everything may be written there and nowhere else
    void use(GLuint program);
    void bindArray(GLuint array);
    void bindTexture(int unit, const GXTexObj& object);
    void openTexture(GLuint texture);    // for loads, copies and settings, which mean the texture that was opened last
    void forgetTexture(GLuint texture);  // before it is deleted
    void forgetArray(GLuint array);

    GLuint frameBuffer = 0;
    GLuint copyTarget = 0;  // a frame buffer without anything, for textures to be drawn into

private:
    Device();
    int wantedScale() const;
    void enterUnit(int unit);
    void bindTexture(int unit, GLuint texture);
    GLuint sampler(const GXTexObj& object);

    int m_scale = 0, m_finest = host::Options::kFinest;
    PictureTimer m_timer;
    bool m_software = false;  // the driver draws with the processor
    bool m_windowIsSampled = false;
    GLuint m_color = 0, m_depth = 0;  // of the frame buffer
    Pipeline m_pipeline;
    GLuint m_program = 0, m_array = 0, m_white = 0;
    int m_unit = 0;
    struct Unit {
        GLuint texture = 0, sampler = 0;
        GXTexObj look;  // that the sampler was made for
    } m_units[GX_MAX_TEXMAP];
};

}  // namespace gx
