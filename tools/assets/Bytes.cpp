/*
 * Appends values to one growing vector. Numbers are put in order in a small array and go through
 * Raw, which returns the object so that calls chain.
 */
#include "tools/assets/Bytes.h"

#include "game/misc/ByteOrder.h"

namespace assets {

Bytes& Bytes::U8(uint8_t value) { return Raw(&value, 1); }

Bytes& Bytes::U16(uint16_t value) {
    uint8_t bytes[2];
    PutLE16(bytes, value);
    return Raw(bytes, 2);
}

Bytes& Bytes::U32(uint32_t value) {
    uint8_t bytes[4];
    PutLE32(bytes, value);
    return Raw(bytes, 4);
}

Bytes& Bytes::Real(float value) {
    uint8_t bytes[4];
    PutLEReal(bytes, value);
    return Raw(bytes, 4);
}

Bytes& Bytes::U16BE(uint16_t value) {
    uint8_t bytes[2];
    PutBE16(bytes, value);
    return Raw(bytes, 2);
}

Bytes& Bytes::U32BE(uint32_t value) {
    uint8_t bytes[4];
    PutBE32(bytes, value);
    return Raw(bytes, 4);
}

Bytes& Bytes::Text(std::string_view text) {
    Raw(text.data(), text.size());
    U8(0);
    return Pad(4);
}

Bytes& Bytes::Raw(const void* data, size_t size) {
    const auto* bytes = static_cast<const uint8_t*>(data);
    m_bytes.insert(m_bytes.end(), bytes, bytes + size);
    return *this;
}

// Counts from the start of the whole run: 5 bytes padded to 4 become 8, and 8 stay 8. The multiple
// can't be 0.
Bytes& Bytes::Pad(size_t multiple) {
    m_bytes.resize((m_bytes.size() + multiple - 1) / multiple * multiple);
    return *this;
}

// Overwrites four bytes that must be there already; it doesn't grow the run.
void Bytes::SetU32(size_t position, uint32_t value) { PutLE32(m_bytes.data() + position, value); }

}  // namespace assets
