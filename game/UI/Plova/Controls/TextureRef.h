// Keeps a texture alive: a window may go on showing one whose stream has been unloaded.
#pragma once

#include <utility>

#include "platform/rw/materials/RwTexture.h"

namespace Plova {

class TextureRef {
public:
    TextureRef(RwTexture* texture = nullptr) : m_texture(texture ? RwTextureAddRef(texture) : nullptr) {}
    TextureRef(const TextureRef& other) : TextureRef(other.m_texture) {}
    TextureRef& operator=(TextureRef other) {
        std::swap(m_texture, other.m_texture);
        return *this;
    }
    ~TextureRef() {
        if (m_texture) RwTextureDestroy(m_texture);
    }

    operator RwTexture*() const { return m_texture; }

private:
    RwTexture* m_texture;
};

}  // namespace Plova
