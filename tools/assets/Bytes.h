// A growing run of bytes that every writer of a file format fills. Numbers are little-endian unless the name says
// otherwise.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace assets {

class Bytes {
public:
    Bytes& U8(uint8_t value);
    Bytes& U16(uint16_t value);
    Bytes& U32(uint32_t value);
    Bytes& I32(int32_t value) { return U32(static_cast<uint32_t>(value)); }
    Bytes& Real(float value);
    Bytes& U16BE(uint16_t value);
    Bytes& U32BE(uint32_t value);
    // Zero-terminated, padded with zeros to a multiple of 4.
    Bytes& Text(std::string_view text);
    Bytes& Raw(const void* data, size_t size);
    Bytes& Append(const Bytes& other) { return Raw(other.m_bytes.data(), other.m_bytes.size()); }
    Bytes& Pad(size_t multiple);

    void SetU32(size_t position, uint32_t value);
    size_t Size() const { return m_bytes.size(); }
    const std::vector<uint8_t>& Data() const { return m_bytes; }
    std::vector<uint8_t> Take() { return std::move(m_bytes); }

private:
    std::vector<uint8_t> m_bytes;
};

}  // namespace assets
