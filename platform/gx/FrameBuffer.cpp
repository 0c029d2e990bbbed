/*
 * Clears, copies, reads back and shows the frame buffer. Callers give rectangles in its nominal
 * size, and device.finer turns them into the pixels really drawn. To show a picture, it is
 * stretched into the window and, if wanted, into a screenshot; then the host is told how long that
 * took and the next picture begins. The device's own frame buffer is expected to be bound between
 * calls, so code that binds another one puts it back.
 */
#include <algorithm>
#include <vector>

#include "platform/gx/Device.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"

namespace gx {
namespace {

// What the picture is stretched into when it doesn't go straight to the window.
struct Canvas {
    GLuint frameBuffer = 0, color = 0;

    // Leaves the new frame buffer bound for drawing and reading. The callers rely on this and draw
    // into it without binding it themselves.
    Canvas(int width, int height) {
        glGenFramebuffers(1, &frameBuffer);
        glGenRenderbuffers(1, &color);
        glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, color);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    }
    ~Canvas() {
        glDeleteFramebuffers(1, &frameBuffer);
        glDeleteRenderbuffers(1, &color);
    }
};

// Draws the picture into the bound frame buffer, which the scissor box must not cut. `top` and `bottom` are rows there.
void drawPicture(Device& device, int left, int top, int right, int bottom) {
    // What was cleared before stays black.
    if (host::window().black) return;
    // Only the lines that the options name are shown, not the full height of the frame buffer.
    const Rect from = device.finer({0, 0, kFrameWidth, host::options().lines});
    // Whole factors keep the pixels sharp.
    const bool whole = (right - left) % from.width == 0 && (bottom - top) % from.height == 0;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, device.frameBuffer);
    // `bottom` may be less than `top`; the picture is then turned over on its way. The remainder
    // test above works for negative heights too.
    glBlitFramebuffer(0, 0, from.width, from.height, left, top, right, bottom, GL_COLOR_BUFFER_BIT,
                      whole ? GL_NEAREST : GL_LINEAR);
}

void clearBound() {
    static constexpr float kBlack[] = {0, 0, 0, 1};
    glClearBufferfv(GL_COLOR, 0, kBlack);
}

void saveScreenshot(Device& device) {
    // With 480 lines at scale 2 this gives 960 rows and 1280 columns, or 1706 when wide.
    const int height = host::options().lines * device.scale();
    const int width = host::options().wide ? height * 16 / 9 : height * 4 / 3;
    const Canvas canvas(width, height);
    std::vector<uint8_t> rgb(size_t(width * height * 3));
    clearBound();
    // Row 0 of the frame buffer is the top of the picture. It stays row 0 here, so the pixels are
    // read and saved from the top down.
    drawPicture(device, 0, 0, width, height);
    // drawPicture has left the device's frame buffer bound for reading.
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.frameBuffer);
    glReadPixels(0, 0, width, height, GL_RGB, GL_UNSIGNED_BYTE, rgb.data());
    host::savePicture(rgb.data(), width, height);
}

// The window's rows run from the bottom.
void drawBound(Device& device) {
    const host::Window& window = host::window();
    const host::Rect& picture = window.picture;
    // picture.y counts from the top of the window. In a window 720 high, a picture at 0 of height
    // 720 runs from row 720 down to row 0, which turns it upright.
    const int top = window.height - picture.y;
    clearBound();
    drawPicture(device, picture.x, top, picture.x + picture.width, top - picture.height);
}

void drawWindow(Device& device) {
    if (!device.windowIsSampled()) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return drawBound(device);
    }
    // Nothing may be stretched where pixels have several samples.
    const int width = host::window().width, height = host::window().height;
    const Canvas canvas(width, height);
    // Goes into the canvas, which its constructor has bound. The copy to the window below then
    // keeps the size.
    drawBound(device);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, canvas.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void showPicture(Device& device) {
    // The scissor box also cuts clears and blits, so it is opened wide before anything is shown.
    device.openBox({0, 0, 1 << 14, 1 << 14});
    if (host::pictureWanted()) saveScreenshot(device);
    drawWindow(device);
    host::window().show();
    glBindFramebuffer(GL_FRAMEBUFFER, device.frameBuffer);
    device.followWindow();
}

// Each pixel of the rectangle is the mean of those that it was drawn as.
void readFiner(const Device& device, const Rect& rect, uint8_t* rgb) {
    // The fine rectangle holds scale * scale pixels for each one asked for, in all `scale` times
    // as wide and as high.
    const Rect fine = device.finer(rect);
    std::vector<uint8_t> pixels(size_t(fine.width * fine.height * 3));
    glReadPixels(fine.x, fine.y, fine.width, fine.height, GL_RGB, GL_UNSIGNED_BYTE, pixels.data());
    const int scale = device.scale(), count = scale * scale;
    for (int y = 0; y < fine.height; y += scale) {
        for (int x = 0; x < fine.width; x += scale) {
            for (int component = 0; component < 3; ++component) {
                // Starting at half the count rounds to the nearest: at scale 2, the values 10, 11,
                // 11 and 11 give (2 + 43) / 4 = 11.
                int sum = count / 2;
                for (int i = 0; i < count; ++i) {
                    // `i` walks the block row by row: i / scale is the row in it, i % scale the
                    // column.
                    sum += pixels[size_t(((y + i / scale) * fine.width + x + i % scale) * 3 + component)];
                }
                *rgb++ = uint8_t(sum / count);
            }
        }
    }
}

}  // namespace

void clear(const Rect& rect, const Clear& clear) {
    Device* device = Device::get();
    if (!device || !host::frameIsSeen()) return;
    // The box is what limits the clear to the rectangle.
    device->openBox(rect);
    const GXColor& c = clear.value;
    // Depth is cleared to 1, the far end.
    const float color[] = {c.r / 255.f, c.g / 255.f, c.b / 255.f, c.a / 255.f}, depth = 1;
    if (clear.color) glClearBufferfv(GL_COLOR, 0, color);
    if (clear.depth) glClearBufferfv(GL_DEPTH, 0, &depth);
}

// Copies a rectangle of the frame buffer into a texture, at half size if asked, then clears the
// rectangle if `behind` is given. False means that nothing was copied or cleared.
bool copy(const Rect& from, Texture& to, bool half, const Clear* behind) {
    Device* device = Device::get();
    if (!device || !host::frameIsSeen()) return false;
    to.setScale(device->scale());
    const Rect fine = device->finer(from);
    if (half) {
        // The blit obeys the scissor box, so the box must cover the target, not what was drawn
        // last.
        device->openBox({0, 0, to.width(), to.height()});
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, device->copyTarget);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, to.name(), 0);
        const Rect small = device->finer({0, 0, from.width / 2, from.height / 2});
        // The source is measured as twice the target, so the ratio stays exactly 2 for odd sizes:
        // a width of 101 gives 50 and reads 100, leaving out the last column.
        glBlitFramebuffer(fine.x, fine.y, fine.x + small.width * 2, fine.y + small.height * 2, 0, 0, small.width,
                          small.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, 0, 0);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, device->frameBuffer);
    } else {
        device->openTexture(to.name());
        const Rect room = device->finer({0, 0, to.width(), to.height()});
        // Cut to the texture's room, since OpenGL refuses a copy that reaches past the edge.
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, fine.x, fine.y, std::min(fine.width, room.width),
                            std::min(fine.height, room.height));
    }
    // Must follow the copy, or the texture would get the cleared pixels.
    if (behind) clear(from, *behind);
    return true;
}

void cameraEnds() {
    if (Device* device = Device::get(); device && host::frameIsSeen()) device->cameraEnds();
}

void show(const Clear* behind) {
    Device* device = Device::get();
    if (!device) return;
    const int64_t begin = host::now();
    if (host::frameIsSeen()) showPicture(*device);
    host::nextPicture(host::now() - begin);
    // Asked anew, because nextPicture has moved on to another frame since the check above.
    if (host::frameIsSeen()) device->beginPicture();
    if (behind) clear({0, 0, kFrameWidth, kFrameHeight}, *behind);
}

// `rgb` must have room for width * height * 3 bytes. Without a device it is filled with black.
// Unlike drawing, this doesn't ask whether the frame is seen.
void readPixels(const Rect& rect, uint8_t* rgb) {
    const Device* device = Device::get();
    if (!device) {
        std::fill_n(rgb, rect.width * rect.height * 3, uint8_t(0));
    } else if (device->scale() > 1) {
        readFiner(*device, rect, rgb);
    } else {
        glReadPixels(rect.x, rect.y, rect.width, rect.height, GL_RGB, GL_UNSIGNED_BYTE, rgb);
    }
}

}  // namespace gx
