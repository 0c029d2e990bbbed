// A texture that an entity's attribute names. It is looked up once all of the stream is there, and held from then on.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "platform/rw/materials/RwTexture.h"

class NamedTexture {
public:
    NamedTexture() = default;
    NamedTexture(const NamedTexture&) = delete;
    NamedTexture& operator=(const NamedTexture&) = delete;
    ~NamedTexture() { Hold(nullptr); }

    void Read(const RWS::CAttributeCommand& command) { m_name = command.GetAs_String(); }
    void Find(RWS::CAttributeHandler& owner) { Hold(owner.FindTexture(m_name, true)); }
    const RwTexture* Get() const { return m_texture; }  // null without a name, or when there is none of that name

private:
    void Hold(RwTexture* texture) {
        if (m_texture) RwTextureDestroy(m_texture);
        m_texture = texture;
    }

    const char* m_name = nullptr;
    RwTexture* m_texture = nullptr;
};
