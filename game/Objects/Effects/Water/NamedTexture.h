// A texture that an entity's attribute names. It is looked up once all of the stream is there, and held from then on.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/materials/RwTexture.h"

class NamedTexture {
public:
    NamedTexture() = default;
    NamedTexture(const NamedTexture&) = delete;
    NamedTexture& operator=(const NamedTexture&) = delete;
    ~NamedTexture() { Hold(nullptr); }

    void Read(const RWS::CAttributeCommand& command) { m_name = command.GetAs_String(); }
    void Find(CBaseBehaviour& owner) {
        Hold(owner.FindTexture(m_name, true));
        if (m_name && !m_texture)
            RWS_WARNING(owner.GetDebugName() << ": no texture \"" << m_name << "\" in its stream");
    }
    const RwTexture* Get() const { return m_texture; }  // null without a name, or when there is none of that name

private:
    void Hold(RwTexture* texture) {
        if (m_texture) RwTextureDestroy(m_texture);
        m_texture = texture;
    }

    const char* m_name = nullptr;
    RwTexture* m_texture = nullptr;
};
