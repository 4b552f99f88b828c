/*
 * Reads and writes bytes at one shared position in a buffer that keeps its size here. Each
 * transfer moves the position on, so reading back what was written needs a Seek first. A text is
 * stored as its length, followed by its bytes.
 */
#include "spare/VarneStream.h"

#include <algorithm>
#include <stdexcept>

namespace Varne {

void VarneStream::Seek(int iOff) {
  // The end itself is a valid position; anything outside is ignored.
  if (iOff >= 0 && iOff <= Lenght()) position = iOff;
}

void VarneStream::Reset() {
  position = 0;
  std::ranges::fill(m_byte, uint8_t{0});
}

void VarneStream::Write(std::span<const uint8_t> uDate) {
  if (!isOpen) return;
  // Checked before copying, so a refused write changes nothing.
  if (uDate.size() > size_t(GetRest())) throw std::length_error("the bytes don't fit");
  std::ranges::copy(uDate, m_byte.begin() + position);
  position += int(uDate.size());
}

int VarneStream::Read(std::span<uint8_t> uDate) {
  // -1 means closed, whereas 0 means that no bytes are left or none were requested.
  if (!isOpen) return -1;
  const int size = std::min(int(uDate.size()), GetRest());
  std::copy_n(m_byte.begin() + position, size, uDate.begin());
  position += size;
  return size;
}

bool VarneStream::WriteString(std::string_view strOut) {
  WriteInt(int(strOut.size()));
  Write({reinterpret_cast<const uint8_t*>(strOut.data()), strOut.size()});
  return isOpen;
}

bool VarneStream::ReadString(std::string& strOut) {
  return ReadString(strOut, ReadInt());
}

// Reads the next `size` bytes as a text. Returns false if the stream is closed.
bool VarneStream::ReadString(std::string& strOut, int size) {
  strOut.clear();
  if (!isOpen) return false;
  // The size may come from the data itself, so it is checked before use.
  if (size < 0 || size > GetRest()) throw std::length_error("a text is longer than its data");
  strOut.assign(m_byte.begin() + position, m_byte.begin() + position + size);
  position += size;
  return true;
}

}  // namespace Varne
