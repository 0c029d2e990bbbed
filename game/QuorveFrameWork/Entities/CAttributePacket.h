// The data that configures one entity: commands (an id and its data), in one section for each class of its inheritance
// chain.
//
//     entity:   GUID instanceId | text creatorClassName | section*
//     section:  u32 bytes that follow in this section | text sectionClassName | command*
//     command:  u32 size of the whole command, a multiple of 4 | u32 id | data
//
// Little-endian; a text is zero-terminated and padded with zeros to a multiple of 4. All sizes are checked when the
// packet is made, so walking needs no checks. Entities keep pointers into their packet for life: it lives as long as
// the asset list.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/QuorveFrameWork/CountedPtr.h"
#include "game/QuorveFrameWork/RWSGUID.h"
#include "platform/rw/math/RwTypes.h"

struct RwMatrixTag;

namespace RWS {

using ClassId = const char*;  // an interned class name

// One command; it lies in the packet's bytes. Data shorter than the type asked for gives 0, "" or null and an
// assertion.
class CAttributeCommand {
public:
    uint32_t GetCommandId() const { return m_id; }
    uint32_t GetDataSize() const { return m_size - 8; }

    RwUInt32 GetAs_RwUInt32() const;
    unsigned GetAs_unsigned_int() const { return GetAs_RwUInt32(); }
    RwInt32 GetAs_RwInt32() const { return static_cast<RwInt32>(GetAs_RwUInt32()); }
    int GetAs_int() const { return GetAs_RwInt32(); }
    bool GetAs_bool() const { return GetAs_RwUInt32() != 0; }
    RwReal GetAs_RwReal() const;
    float GetAs_float() const { return GetAs_RwReal(); }
    const RwRGBA* GetAs_RwRGBA() const;
    const RwV3d* GetAs_RwV3d() const;
    const RwMatrixTag* GetAs_RwMatrix() const;
    const RWSGUID* GetAs_RWSGUID() const;
    const char* GetAs_char_ptr() const;  // the text in the packet
    const char* GetAs_RwChar_ptr() const { return GetAs_char_ptr(); }
    const char* GetAs_String() const;  // the same, null when it is empty
    char* GetAs_NewString() const;     // a copy, which the caller frees with delete[]
    const void* GetAs_void_ptr() const { return Data(); }
    // The same by the variable's type.
    void GetCommandData(float& value) const { value = GetAs_float(); }
    void GetCommandData(unsigned& value) const { value = GetAs_unsigned_int(); }
    void GetCommandData(int& value) const { value = GetAs_int(); }
    void GetCommandData(bool& value) const { value = GetAs_bool(); }
    template <class T>  // an id, a vector, a matrix
    void GetCommandData(const T*& value) const {
        value = static_cast<const T*>(GetData(sizeof(T)));
    }

    // The command behind this one, or the section's end.
    const CAttributeCommand* GetNext() const {
        return reinterpret_cast<const CAttributeCommand*>(reinterpret_cast<const uint8_t*>(this) + m_size);
    }

private:
    const uint8_t* Data() const { return reinterpret_cast<const uint8_t*>(this) + 8; }
    // Null, with an assertion, when the data is shorter than that.
    const void* GetData(uint32_t size) const;

    uint32_t m_size;
    uint32_t m_id;
};

class CAttributePacket {
public:
    struct Section {
        ClassId classId;
        const CAttributeCommand *begin, *end;
        bool ofSpawner = false;
    };

    CAttributePacket() = default;
    // One without commands, for an entity that is made by its class name alone.
    CAttributePacket(const char* className, const RWSGUID& instanceId);
    // Takes over the bytes of an entity (layout above). Nothing, with a report, when anything in them is wrong.
    static std::optional<CAttributePacket> Create(std::vector<uint8_t> bytes, const char* streamName);
    // Adds the other's sections behind its own: the later values win. Packets share their bytes.
    void Append(const CAttributePacket& other, bool ofSpawner = false);

    const RWSGUID& GetInstanceId() const { return m_instanceId; }
    ClassId GetClassName() const { return m_className; }
    const std::vector<Section>& GetSections() const { return m_sections; }

private:
    struct Bytes {
        std::vector<uint8_t> bytes;
        uint32_t holders = 0;
    };

    RWSGUID m_instanceId;
    ClassId m_className = "";
    std::vector<Section> m_sections;
    std::vector<CountedPtr<Bytes>> m_bytes;  // where the commands lie
};

// Walks the commands of all sections of one class, in the packet's order.
class CAttributeCommandIterator {
public:
    CAttributeCommandIterator(const CAttributePacket& packet, ClassId classId);
    bool IsFinished() const { return m_command == nullptr; }
    CAttributeCommandIterator& operator++() {
        m_command = m_command->GetNext();
        if (m_command == m_section->end) {
            ++m_section;
            EnterSection();
        }
        return *this;
    }
    bool IsSpawners() const { return m_section->ofSpawner; }
    const CAttributeCommand& operator*() const { return *m_command; }
    const CAttributeCommand* operator->() const { return m_command; }

private:
    void EnterSection();

    const CAttributePacket::Section *m_section, *m_sectionsEnd;
    ClassId m_classId;
    const CAttributeCommand* m_command = nullptr;
};

}  // namespace RWS
