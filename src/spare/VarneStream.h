#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Varne {

// A buffer of bytes, with functions that write values to it and read values from it, in
// little-endian order. Reading and writing share one position.
class VarneStream {
 public:
  VarneStream() = default;
  explicit VarneStream(std::vector<uint8_t> udata) : m_byte(std::move(udata)), isOpen(true) {}

  const std::vector<uint8_t>& GetBuffer() const { return m_byte; }
  void Seek(int iOff);  // ignored when iOff is outside the buffer
  int GetOffset() const { return position; }
  int Lenght() const { return int(m_byte.size()); }
  int GetRest() const { return isOpen ? Lenght() - position : -1; }
  void Reset();  // clears all bytes and goes back to the beginning
  void Close() { *this = {}; }

  // Throws when the buffer has no room for these bytes.
  void Write(std::span<const uint8_t> uDate);
  // Reads the next bytes into `uDate`. Returns how many there were, or -1 if the stream is closed.
  int Read(std::span<uint8_t> uDate);

  // VALUE(int32_t, Int) defines these functions:
  //
  //   WriteInt(value);
  //   ReadInt(value);     // returns how many bytes were read
  //   value = ReadInt();  // bytes beyond the end are read as 0
#define VALUE(Type, Name)        \
  void Write##Name(Type uDate) { \
    Put(uDate);                  \
  }                              \
  int Read##Name(Type& uDate) {  \
    return Get(uDate);           \
  }                              \
  Type Read##Name() {            \
    Type value{};                \
    Get(value);                  \
    return value;                \
  }
  VALUE(uint8_t, Byte)
  VALUE(int32_t, Int)
  VALUE(uint32_t, UInt)
  VALUE(uint16_t, UShort)
  VALUE(int64_t, Long)
  VALUE(float, Float)
  VALUE(double, Double)
  using Vector2 = std::array<float, 2>;
  using Vector3 = std::array<float, 3>;
  using Vector4 = std::array<float, 4>;
  VALUE(Vector2, Vector2)
  VALUE(Vector3, Vector3)
  VALUE(Vector4, Vector4)
  VALUE(Vector4, Quaternion)
  VALUE(Vector4, Color)
#undef VALUE
  void WriteBool(bool uDate) {
    Put(uint8_t{uDate});
  }
  bool ReadBool() {
    return ReadByte() != 0;
  }

  // In the buffer, the length of a text stands before the text. ReadString returns false if the
  // stream is closed, and throws if the buffer ends before the text does.
  bool WriteString(std::string_view strOut);
  bool ReadString(std::string& strOut);
  bool ReadString(std::string& strOut, int size);  // for a text that has no length before it
  static int StringInFileSize(std::string_view strOut) {
    return 4 + int(strOut.size());
  }

 private:
  template <class T>
  void Put(const T& value) {
    Write({reinterpret_cast<const uint8_t*>(&value), sizeof value});
  }
  template <class T>
  int Get(T& value) {
    value = {};
    return Read({reinterpret_cast<uint8_t*>(&value), sizeof value});
  }

  std::vector<uint8_t> m_byte;
  int position = 0;
  bool isOpen = false;
};

}  // namespace Varne
