// Numbers in files, byte by byte: no struct is ever copied to or from a file. LE is little-endian, BE big-endian.
#pragma once

#include <bit>
#include <cstdint>

// Builds numbers from single bytes and takes them apart again, so neither the machine's byte order
// nor the pointer's alignment matters. The wider functions are made of the narrower ones, and
// reals travel as the integer with the same bits. The bytes 12 34 read as 0x3412 in LE and 0x1234
// in BE. No length is checked: the caller must have enough bytes at the pointer.
inline uint16_t GetLE16(const uint8_t* p) { return static_cast<uint16_t>(p[0] | p[1] << 8); }
// Widened before the shift, because a 16-bit value would become a signed int, which 0x8000 << 16
// doesn't fit.
inline uint32_t GetLE32(const uint8_t* p) { return GetLE16(p) | static_cast<uint32_t>(GetLE16(p + 2)) << 16; }
inline uint16_t GetBE16(const uint8_t* p) { return static_cast<uint16_t>(p[0] << 8 | p[1]); }
inline uint32_t GetBE32(const uint8_t* p) { return static_cast<uint32_t>(GetBE16(p)) << 16 | GetBE16(p + 2); }
inline uint64_t GetBE64(const uint8_t* p) { return static_cast<uint64_t>(GetBE32(p)) << 32 | GetBE32(p + 4); }
inline float GetLEReal(const uint8_t* p) { return std::bit_cast<float>(GetLE32(p)); }
inline float GetBEReal(const uint8_t* p) { return std::bit_cast<float>(GetBE32(p)); }

inline void PutLE16(uint8_t* p, uint16_t v) {
    p[0] = static_cast<uint8_t>(v);
    p[1] = static_cast<uint8_t>(v >> 8);
}
inline void PutLE32(uint8_t* p, uint32_t v) {
    PutLE16(p, static_cast<uint16_t>(v));
    PutLE16(p + 2, static_cast<uint16_t>(v >> 16));
}
inline void PutBE16(uint8_t* p, uint16_t v) {
    p[0] = static_cast<uint8_t>(v >> 8);
    p[1] = static_cast<uint8_t>(v);
}
inline void PutBE32(uint8_t* p, uint32_t v) {
    PutBE16(p, static_cast<uint16_t>(v >> 16));
    PutBE16(p + 2, static_cast<uint16_t>(v));
}
inline void PutBE64(uint8_t* p, uint64_t v) {
    PutBE32(p, static_cast<uint32_t>(v >> 32));
    PutBE32(p + 4, static_cast<uint32_t>(v));
}
inline void PutLEReal(uint8_t* p, float v) { PutLE32(p, std::bit_cast<uint32_t>(v)); }
inline void PutBEReal(uint8_t* p, float v) { PutBE32(p, std::bit_cast<uint32_t>(v)); }

namespace RWS::Utils {

// 1 becomes 0x01000000; a second call restores it.
inline int IntReverseByteOrder(int v) { return static_cast<int>(__builtin_bswap32(static_cast<uint32_t>(v))); }

}  // namespace RWS::Utils
