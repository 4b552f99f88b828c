#include "protocol/codec.h"

#include <fmt/format.h>

#include <bit>
#include <protozero/exception.hpp>
#include <protozero/types.hpp>
#include <protozero/varint.hpp>

#include "protocol/wire.h"

namespace wire {

void ThrowAbsentMessage() {
  throw BadMessage("tried to read a message that isn't set");
}

const Enumeration::Member* Enumeration::Find(int32_t number) const {
  // Most enumerations have no gaps, so the index of a member follows from its number.
  size_t place = size_t(int64_t{number} - members.front().number);
  if (place < members.size() && members[place].number == number) return &members[place];
  auto member = std::ranges::lower_bound(members, number, {}, &Member::number);
  return member != members.end() && member->number == number ? &*member : nullptr;
}

void CheckMember(const Field& field, int32_t number) {
  if (!field.enumeration->Find(number))
    throw BadMessage(
        fmt::format("{}: {} is no member of {}", field.name, number, field.enumeration->name));
}

// --- Reading ---

void Input::ThrowTooShort() {
  throw protozero::end_of_buffer_exception{};
}

// Skips a field that this version of the message doesn't have.
Input SkipUnknown(Input in) {
  using protozero::pbf_wire_type;
  const uint64_t key = in.Varint(), number = key >> 3;
  if (number == 0 || key > UINT32_MAX) throw protozero::invalid_tag_exception{};
  switch (pbf_wire_type(key & 7)) {
    case pbf_wire_type::varint:
      in.Varint();
      break;
    case pbf_wire_type::fixed64:
      in.Bytes(8);
      break;
    case pbf_wire_type::length_delimited:
      in.Bytes(in.LikelySmallVarint());
      break;
    case pbf_wire_type::fixed32:
      in.Bytes(4);
      break;
    default:
      throw protozero::unknown_pbf_wire_type_exception{};
  }
  return in;
}

// Returns how many values of this list follow each other. `in` stands behind the key of the first.
size_t CountRun(const Field& field, Input in) {
  for (size_t count = 1;; ++count) {
    in.Bytes(in.LikelySmallVarint());
    if (!IsKey(field.key, in.Peek())) return count;
    in.at += KeyLength(field.key);
  }
}

namespace {

// Drops the highest bit of each byte, and closes the gaps: first within pairs of bytes, so that
// 0aaaaaaa 0bbbbbbb becomes 00aaaaaa abbbbbbb, then between these pairs, and then in the middle.
uint64_t JoinSevenBits(uint64_t bytes) {
  bytes = (bytes & 0x007f007f007f007f) | (bytes & 0x7f007f007f007f00) >> 1;  // 4 x 14 bits
  bytes = (bytes & 0x00003fff00003fff) | (bytes & 0x3fff00003fff0000) >> 2;  // 2 x 28 bits
  return (bytes & 0x000000000fffffff) | (bytes & 0x0fffffff00000000) >> 4;   // 56 bits
}

// Reads the numbers of a list. Adds up to 64 of them at a time, because that is faster.
template <Field::Kind kind, class T>
Input ReadBatches(const Field& field, void* list, Input in) {
  static_assert(std::is_arithmetic_v<T>);
  T batch[64];
  size_t count = 0;
  while (true) {
    ReadValue<kind>(field, &batch[count++], in);
    const bool isLast = !IsKey(field.key, in.Peek());
    if (isLast || count == std::size(batch)) {
      std::memcpy(field.list->grow(list, count), batch, count * sizeof(T));
      count = 0;
    }
    if (isLast) return in;
    in.at += KeyLength(field.key);
  }
}

// Spreads 28 bits over four bytes, and leaves the highest bit of each byte free. Opens a gap in the
// middle first, and then within both halves.
uint32_t SplitSevenBits(uint32_t number) {
  number = (number & 0x00003fff) | (number & 0x0fffc000) << 2;  // 2 x 14 bits
  return (number & 0x007f007f) | (number & 0x3f803f80) << 1;    // 4 x 7 bits
}

}  // namespace

// Each byte contains seven bits of the number, and its highest bit says whether another byte
// follows. Reads up to eight bytes at once, because a loop over the bytes would be slower.
Input::Number Input::ReadVarint(Input in) {
  if (in.end - in.at >= 8) {
    uint64_t word;
    static_assert(std::endian::native == std::endian::little);  // the first byte is the lowest
    std::memcpy(&word, in.at, 8);
    // In the last byte of each number the highest bit is not set. endBits marks these places.
    if (const uint64_t endBits = ~word & 0x8080808080808080) {
      const int length = std::countr_zero(endBits) / 8 + 1;
      const uint64_t ownBytes = UINT64_MAX >> (64 - 8 * length);  // without the next numbers
      return {JoinSevenBits(word & ownBytes), in.at + length};
    }
  }
  // The number is longer than that, or fewer bytes are left.
  uint64_t value = protozero::decode_varint(&in.at, in.end);
  return {value, in.at};
}

// Reads a list of numbers. Each kind of numbers has its own variant of ReadBatches.
Input ReadNumbers(const Field& field, void* list, Input in) {
  switch (field.kind) {
    case Field::Bool:
      return ReadBatches<Field::Bool, bool>(field, list, in);
    case Field::Int32:
      return ReadBatches<Field::Int32, int32_t>(field, list, in);
    case Field::Int64:
      return ReadBatches<Field::Int64, int64_t>(field, list, in);
    case Field::Float:
      return ReadBatches<Field::Float, float>(field, list, in);
    default:  // only Field::Enum, because texts and messages are no numbers
      return ReadBatches<Field::Enum, int32_t>(field, list, in);
  }
}

// --- Writing ---

// Writes a number so that it ends just before `at`, and returns where it begins. Each byte takes
// seven bits of the number, and its highest bit says whether another byte follows. To be fast, this
// always writes four bytes, for which Output::Reserve has made room. For the number 300, they are
// 80 80 ac 02. Only the last two count, and what is written next replaces the others.
char* WriteVarint(uint64_t value, char* at) {
  static_assert(std::endian::native == std::endian::little);  // the last byte is the highest
  const uint32_t bytes = SplitSevenBits(value & 0x0fffffff);
  if (const uint64_t rest = value >> 28) {
    // The rest follows these four bytes, so it is written first.
    at = WriteVarint(rest, at) - 4;
    const uint32_t word = bytes | 0x80808080;
    std::memcpy(at, &word, 4);
    return at;
  }
  const int unneededBytes = std::countl_zero(bytes | 1) / 8;
  const uint32_t word = bytes << 8 * unneededBytes | 0x00808080;  // more follows all but the last
  std::memcpy(at - 4, &word, 4);
  return at - 4 + unneededBytes;
}

// Writes a list of numbers. Each kind of numbers has its own variant of WriteAll.
char* WriteNumbers(const Field& field, const void* items, size_t count, char* at, Output& out) {
  switch (field.kind) {
    case Field::Bool:
      return WriteAll<Field::Bool>(field, items, count, at, out);
    case Field::Int32:
      return WriteAll<Field::Int32>(field, items, count, at, out);
    case Field::Int64:
      return WriteAll<Field::Int64>(field, items, count, at, out);
    case Field::Float:
      return WriteAll<Field::Float>(field, items, count, at, out);
    default:  // only Field::Enum, because texts and messages are no numbers
      return WriteAll<Field::Enum>(field, items, count, at, out);
  }
}

// Replaces the buffer by a larger one, and returns the new place of `at`. Messages are written from
// the end of the buffer to its beginning, so the part that is written moves to the new one's end.
char* Output::Grow(size_t size, char* at) {
  size_t written = end - at;
  size_t capacity = 2 * (end - begin) + size;
  std::unique_ptr<char[]> larger(new char[capacity]);
  std::memcpy(larger.get() + capacity - written, at, written);
  heap = std::move(larger);
  begin = heap.get();
  end = begin + capacity;
  return end - written;
}

// --- Printing ---

namespace {

void PrintMessage(const Schema& schema, const char* message, std::string& line);

// Adds a text in quotes to a line of the log. Control characters become octal numbers.
void PrintText(std::string_view text, std::string& line) {
  line += '"';
  for (char c : text) {
    if (c == '"' || c == '\\') line += '\\';
    if (uint8_t(c) < ' ')
      fmt::format_to(std::back_inserter(line), "\\{:03o}", uint8_t(c));
    else
      line += c;
  }
  line += '"';
}

// Adds a field's name and value to a line of the log. Secret values are replaced by "***".
void PrintValue(const Field& field, const void* value, std::string& line) {
  auto print = [&](const auto& what) { fmt::format_to(std::back_inserter(line), "{}", what); };
  if (!line.empty()) line += ' ';
  line += field.name;
  line += field.kind == Field::SubMessage ? " " : ": ";
  if (field.secret) {
    line += "***";
    return;
  }
  switch (field.kind) {
    case Field::Bool:
      return print(As<bool>(value));
    case Field::Int32:
      return print(As<int32_t>(value));
    case Field::Int64:
      return print(As<int64_t>(value));
    case Field::Float:
      return print(As<float>(value));
    case Field::MaybeText:
    case Field::String:
      return PrintText(As<std::string>(value), line);
    case Field::Enum: {
      const int32_t number = NumberOf(value);
      if (auto* member = field.enumeration->Find(number)) return print(member->name);
      return print(number);
    }
    case Field::SubMessage:
      line += '{';
      PrintMessage(*field.message, static_cast<const char*>(value), line);
      line += " }";
      break;
  }
}

// Adds the fields of a message to a line of the log.
void PrintMessage(const Schema& schema, const char* message, std::string& line) {
  for (const Field& field : schema.fields) {
    const char* value = message + field.offset;
    if (field.list) {
      auto [items, count] = field.list->items(value);
      for (size_t i = 0; i < count; ++i)
        PrintValue(field, static_cast<const char*>(items) + i * field.size, line);
    } else if (IsWritten(field, value)) {
      PrintValue(field, value, line);
    }
  }
}

}  // namespace

}  // namespace wire

std::shared_ptr<void> Make(const wire::Schema& schema) {
  return {schema.make(), schema.destroy};
}

void Decode(const wire::Schema& schema, void* message, std::string_view bytes) try {
  schema.read(message, {bytes.data(), bytes.data() + bytes.size()});
} catch (const std::exception& e) {
  throw BadMessage(fmt::format("{}: {}", schema.name, e.what()));
}

std::string Encode(const wire::Schema& schema, const void* message) try {
  wire::Output out;
  char* begin = schema.write(message, out.End(), out);
  return std::string(begin, out.End());
} catch (const std::exception& e) {
  throw BadMessage(fmt::format("{}: {}", schema.name, e.what()));
}

std::string Print(const wire::Schema& schema, const void* message) {
  std::string line;
  wire::PrintMessage(schema, static_cast<const char*>(message), line);
  return line;
}

namespace {

// Messages inside a message and lists of texts can't be copied byte by byte. Nobody needs them.
bool CanCopy(const wire::Field& from, const wire::Field& to) {
  const bool hasSameName = from.name == std::string_view(to.name);
  const bool hasSameType = from.kind == to.kind && from.enumeration == to.enumeration &&
                           bool(from.list) == bool(to.list);
  const bool isTextList = from.list && from.kind == wire::Field::String;
  return hasSameName && hasSameType && !from.message && !isTextList;
}

// Copies a single value, but no message. A MaybeText is a text that knows whether it was set.
void CopyValue(const wire::Field& field, const char* value, char* target) {
  if (field.kind == wire::Field::String)
    *reinterpret_cast<std::string*>(target) = wire::As<std::string>(value);
  else if (field.kind == wire::Field::MaybeText)
    *reinterpret_cast<MaybeText*>(target) = wire::As<MaybeText>(value);
  else
    std::memcpy(target, value, field.size);
}

}  // namespace

// Copies the fields that two kinds of messages have in common. Adds lists to those in `target`.
void CopySame(const wire::Schema& from, const void* source, const wire::Schema& to, void* target) {
  for (const wire::Field& field : from.fields)
    for (const wire::Field& same : to.fields) {
      if (!CanCopy(field, same)) continue;
      const char* value = static_cast<const char*>(source) + field.offset;
      char* place = static_cast<char*>(target) + same.offset;
      if (!field.list) {
        CopyValue(field, value, place);
      } else if (const auto [items, count] = field.list->items(value); count > 0) {
        std::memcpy(same.list->grow(place, count), items, count * field.size);
      }
    }
}
