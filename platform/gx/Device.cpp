/*
 * Mirrors OpenGL's state and calls the driver only where a wanted value differs from the
 * remembered one. Device::get builds the one Device once there is a window with OpenGL; the
 * constructor brings both sides into step, and set, use and the bind methods keep them so.
 * followWindow picks the scale between pictures and gives the frame buffer its storage, with the
 * timer's verdict lowering the finest scale allowed. The mirror holds only while nobody changes
 * this state behind its back.
 */
#include "platform/gx/Device.h"

#include <algorithm>
#include <map>
#include <string_view>
#include <tuple>

#include "platform/gx/Texture.h"
#include "platform/host/host.h"

namespace gx {
namespace {

void enable(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

// Works on the frame buffer that is bound at the moment. New storage has undefined contents, so a
// clear has to follow.
void attach(GLuint buffer, GLenum format, GLenum attachment, int scale) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorage(GL_RENDERBUFFER, format, kFrameWidth * scale, kFrameHeight * scale);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
}

// Needs a current context, as the driver is asked for its name.
bool drawsInSoftware() {
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    constexpr std::string_view kNames[] = {"llvmpipe", "softpipe", "swrast", "Software"};
    return std::ranges::any_of(kNames, [&](std::string_view name) { return renderer.find(name) != renderer.npos; });
}

void setBox(void (*set)(GLint, GLint, GLsizei, GLsizei), const Rect& box) { set(box.x, box.y, box.width, box.height); }

void setBlend(const GXBlend& blend) {
    static constexpr GLenum kFactors[] = {GL_ZERO,      GL_ONE,
                                          GL_SRC_COLOR, GL_ONE_MINUS_SRC_COLOR,
                                          GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA,
                                          GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA,
                                          GL_DST_COLOR, GL_ONE_MINUS_DST_COLOR};
    enable(GL_BLEND, blend.mode != GX_BM_NONE);
    // GL_FUNC_REVERSE_SUBTRACT takes the source from the destination, not the other way round.
    glBlendEquation(blend.mode == GX_BM_SUBTRACT ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD);
    glBlendFunc(kFactors[blend.source], kFactors[blend.destination]);
}

// OpenGL writes no depth without a test.
void setDepth(const GXDepth& depth) {
    enable(GL_DEPTH_TEST, depth.test || depth.write);
    // OpenGL's eight comparisons are numbered in a row from GL_NEVER, so function 3 gives
    // GL_LEQUAL. Writing without a test becomes a test that always passes.
    glDepthFunc(depth.test ? GLenum(GL_NEVER + depth.function) : GL_ALWAYS);
    glDepthMask(depth.write);
}

void setCull(GXCullMode mode) {
    // Indexed by the mode. The entry for GX_CULL_NONE has no effect, since culling is off then.
    static constexpr GLenum kFaces[] = {GL_BACK, GL_FRONT, GL_BACK, GL_FRONT_AND_BACK};
    enable(GL_CULL_FACE, mode != GX_CULL_NONE);
    glCullFace(kFaces[mode]);
}

}  // namespace

Device* Device::get() {
    static Device* device = nullptr;
    // Tried again at each call until the window has OpenGL; from then on the same Device is
    // returned.
    if (!device && host::window().gl) device = new Device;
    return device;
}

Device::Device() : m_software(drawsInSoftware()) {
    GLint samples = 0;
    // Asked before the own frame buffer is bound, so the answer is about the window.
    glGetIntegerv(GL_SAMPLES, &samples);
    m_windowIsSampled = samples > 0;
    glGenFramebuffers(1, &copyTarget);
    glGenFramebuffers(1, &frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glGenRenderbuffers(1, &m_color);
    glGenRenderbuffers(1, &m_depth);
    // The picture's top is row 0, so faces turn round.
    glFrontFace(GL_CW);
    // Stays on for good: glClear obeys the scissor too, which is how openBox can limit a clear.
    glEnable(GL_SCISSOR_TEST);
    // Rows of pixels follow each other without padding; the default of 4 would expect a row of 5
    // bytes to take up 8.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // set skips whatever equals m_pipeline, so its initial values must really be in force before
    // the first comparison.
    setBlend(m_pipeline.blend);
    setDepth(m_pipeline.depth);
    setCull(m_pipeline.cull);

    glGenTextures(1, &m_white);
    openTexture(m_white);
    const uint8_t white[] = {255, 255, 255, 255};
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, white);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);

    glClearColor(0, 0, 0, 1);
    // m_scale is still 0 and matches no wanted scale, so this first call always creates the
    // storage and sets the boxes.
    followWindow();
}

// As many lines as the window shows, at least. The processor has no time for more, and repeatable runs must not depend
// on a window.
int Device::wantedScale() const {
    const host::Options& options = host::options();
    // A chosen scale comes before everything else, even the limits for software drawing and
    // repeatable runs.
    if (options.scale) return options.scale;
    if (options.virtualTime || m_software) return 1;
    // Rounded up: a picture 1000 pixels high with 480 lines gives 1479 / 480 = 3. m_finest then
    // caps it, and never falls below 1, as clamp requires.
    return std::clamp((host::window().picture.height + options.lines - 1) / options.lines, 1, m_finest);
}

void Device::followWindow() {
    // Too slow at scale 3 means at most 2 from now on.
    if (m_timer.isTooSlow()) m_finest = std::max(m_scale - 1, 1);
    if (m_scale == wantedScale()) return;
    m_scale = wantedScale();
    attach(m_color, GL_RGBA8, GL_COLOR_ATTACHMENT0, m_scale);
    attach(m_depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, m_scale);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        host::fatal("The graphics driver refuses the frame buffer");
    }
    glLineWidth(float(m_scale));
    glPointSize(float(m_scale));
    // The remembered boxes are in the callers' pixels and haven't changed, so set would see no
    // difference. They have to be sent again here for the new scale.
    setBox(glViewport, finer(m_pipeline.viewport));
    setBox(glScissor, finer(m_pipeline.scissor));
    // glClear obeys the scissor and the write masks; without this, parts of the fresh storage
    // would keep undefined contents.
    openBox({0, 0, kFrameWidth, kFrameHeight});
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

// A picture can only become coarser when nobody has chosen how fine it is.
void Device::beginPicture() {
    if (m_scale > 1 && !host::options().scale) m_timer.begin();
}

// Compares part by part, then takes over the whole. Boxes are compared before scaling, which is
// why a change of scale must send them itself.
void Device::set(const Pipeline& wanted) {
    Pipeline& now = m_pipeline;
    if (now.blend != wanted.blend) setBlend(wanted.blend);
    if (now.depth != wanted.depth) setDepth(wanted.depth);
    if (now.cull != wanted.cull) setCull(wanted.cull);
    if (now.colorUpdate != wanted.colorUpdate || now.alphaUpdate != wanted.alphaUpdate) {
        glColorMask(wanted.colorUpdate, wanted.colorUpdate, wanted.colorUpdate, wanted.alphaUpdate);
    }
    if (now.viewport != wanted.viewport) setBox(glViewport, finer(wanted.viewport));
    if (now.scissor != wanted.scissor) setBox(glScissor, finer(wanted.scissor));
    now = wanted;
}

// Goes through set, so the mirror stays true and the next set puts back whatever differs.
// Viewport, blending and culling are left as they are.
void Device::openBox(const Rect& box) {
    Pipeline pipeline = m_pipeline;
    pipeline.scissor = box;
    pipeline.colorUpdate = pipeline.alphaUpdate = pipeline.depth.write = true;
    set(pipeline);
}

void Device::use(GLuint program) {
    if (m_program != program) glUseProgram(m_program = program);
}

void Device::bindArray(GLuint array) {
    if (m_array != array) glBindVertexArray(m_array = array);
}

void Device::enterUnit(int unit) {
    if (m_unit != unit) glActiveTexture(GLenum(GL_TEXTURE0 + (m_unit = unit)));
}

// A texture that is bound already returns early, without making its unit the active one.
void Device::bindTexture(int unit, GLuint texture) {
    if (m_units[unit].texture == texture) return;
    enterUnit(unit);
    glBindTexture(GL_TEXTURE_2D, m_units[unit].texture = texture);
}

void Device::openTexture(GLuint texture) {
    // Needed although bindTexture enters the unit too: it doesn't when the texture is bound
    // already, and the caller's next texture calls would then hit another unit.
    enterUnit(0);
    bindTexture(0, texture);
}

// Binds the texture and its way of sampling separately, so one texture can be used with different
// looks. An object without a texture gets the white one.
void Device::bindTexture(int index, const GXTexObj& object) {
    Unit& unit = m_units[index];
    bindTexture(index, object.texture ? object.texture->name() : m_white);
    const GXTexObj& look = unit.look;
    // While sampler is 0 none has been bound, so a look that happens to equal the defaults must
    // not count as a match.
    if (unit.sampler && look.wrapS == object.wrapS && look.wrapT == object.wrapT && look.filter == object.filter &&
        look.anisotropy == object.anisotropy && look.lodBias == object.lodBias) {
        return;
    }
    unit.look = object;
    const GLuint wanted = sampler(object);
    if (unit.sampler != wanted) glBindSampler(GLuint(index), unit.sampler = wanted);
}

// Makes one sampler for each combination of settings and keeps it. A new entry in the map starts
// as 0, which OpenGL never hands out as a name, so 0 means that it has yet to be made.
GLuint Device::sampler(const GXTexObj& object) {
    static std::map<std::tuple<int, int, int, int, float>, GLuint> samplers;
    GLuint& name = samplers[{object.wrapS, object.wrapT, object.filter, object.anisotropy, object.lodBias}];
    if (name) return name;
    static constexpr GLint kWraps[] = {GL_CLAMP_TO_EDGE, GL_REPEAT, GL_MIRRORED_REPEAT};
    static constexpr GLint kFilters[] = {GL_NEAREST,
                                         GL_LINEAR,
                                         GL_NEAREST_MIPMAP_NEAREST,
                                         GL_LINEAR_MIPMAP_NEAREST,
                                         GL_NEAREST_MIPMAP_LINEAR,
                                         GL_LINEAR_MIPMAP_LINEAR};
    glGenSamplers(1, &name);
    glSamplerParameteri(name, GL_TEXTURE_WRAP_S, kWraps[object.wrapS]);
    glSamplerParameteri(name, GL_TEXTURE_WRAP_T, kWraps[object.wrapT]);
    glSamplerParameteri(name, GL_TEXTURE_MIN_FILTER, kFilters[object.filter]);
    // Magnifying knows no mipmaps and accepts just these two filters, so GX_NEAR_MIP_LIN becomes
    // GL_NEAREST.
    const bool nearest =
        object.filter == GX_NEAR || object.filter == GX_NEAR_MIP_NEAR || object.filter == GX_NEAR_MIP_LIN;
    glSamplerParameteri(name, GL_TEXTURE_MAG_FILTER, nearest ? GL_NEAREST : GL_LINEAR);
    glSamplerParameterf(name, GL_TEXTURE_LOD_BIAS, object.lodBias);
    if (object.anisotropy != GX_ANISO_1 && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic")) {
        // The setting is a power of two: 2 stands for 4 samples.
        glSamplerParameterf(name, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(1 << object.anisotropy));
    }
    return name;
}

// OpenGL may give a deleted name to the next texture. If a unit still remembered it, the new
// texture would pass for bound and the call would be skipped.
void Device::forgetTexture(GLuint texture) {
    for (Unit& unit : m_units) {
        if (unit.texture == texture) unit.texture = 0;
    }
}

// Array names are reused in the same way.
void Device::forgetArray(GLuint array) {
    if (m_array == array) m_array = 0;
}

}  // namespace gx
