/*
 * Blends the kept picture over the new one, then keeps the result, so trails fade over several
 * pictures.
 */
#include "game/System/Graphics/FullScreenEffects/cRVLMotionBlur.h"

#include <algorithm>
#include <cmath>

#include "game/System/Graphics/FullScreenEffects/ScreenPass.h"
#include "platform/console/os.h"

void cRVLMotionBlur::Render(float coefficient, float step) {
    constexpr float kHeaviest = 245, kPicturesPerSecond = 30;
    const float weight = coefficient > 0 ? std::min(std::trunc(255 - 255 / (1 + coefficient)), kHeaviest) : 0;
    if (weight == 0) {
        m_Valid_Buffer = false;
        return;
    }
    const ScreenPass pass(m_last.width() * 2, m_last.height() * 2);
    if (m_Valid_Buffer) {
        // Makes the fading independent of the picture rate: coefficient 0.7 gives weight 105, and
        // a sixtieth of a second leaves 164, whose effect over two pictures is again 105.
        const float left = std::round(255 * std::pow(weight / 255, kPicturesPerSecond * step));
        pass.Draw(pass.Whole(), &m_last, {255, 255, 255, OSf32tou8(std::min(left, kHeaviest))}, ScreenPass::kBlend);
    }
    m_Valid_Buffer |= gx::copy(pass.Whole(), m_last, true);
}
