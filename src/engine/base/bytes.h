#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Integers in files and network frames are big-endian.

inline uint32_t FromBigEndian(std::string_view bytes) {
  uint32_t number = 0;
  for (const char byte : bytes) number = number << 8 | uint8_t(byte);
  return number;
}
inline std::string ToBigEndian(size_t number) {
  std::string bytes;
  for (int shift = 24; shift >= 0; shift -= 8) bytes += char(number >> shift);
  return bytes;
}
