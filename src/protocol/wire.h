#pragma once

#include <cstring>
#include <memory>

#include "protocol/fields.h"

// Reads and writes the fields of messages.

// Builds with the sanitizer needn't be fast, but they should compile quickly.
#ifdef __SANITIZE_ADDRESS__
#define INLINE inline
#else
#define INLINE [[gnu::always_inline]] inline
#endif

namespace wire {

// --- Reading. No message type contains itself, so the recursion always ends. ---

struct Input {
  const char* at;
  const char* end;

  INLINE uint64_t Varint() {
    Number number = ReadVarint(*this);
    at = number.next;
    return number.value;
  }

  // Like Varint, but faster for numbers that usually take one byte, such as lengths.
  uint64_t LikelySmallVarint() { return at != end && !(*at & 0x80) ? uint64_t(*at++) : Varint(); }

  Input Bytes(uint64_t count) {
    if (count > size_t(end - at)) ThrowTooShort();
    at += count;
    return {at - count, at};
  }

  // Returns the next two bytes. A field's key (its number and type) never takes more.
  INLINE uint16_t Peek() const {
    if (end - at >= 2) return uint16_t(uint8_t(at[0]) | uint8_t(at[1]) << 8);
    return at == end ? 0 : uint8_t(*at);
  }

 private:
  struct Number {
    uint64_t value;
    const char* next;
  };
  static Number ReadVarint(Input in);
  [[noreturn]] static void ThrowTooShort();
};

constexpr int KeyLength(uint32_t key) {
  return key < 0x80 ? 1 : 2;
}

INLINE bool IsKey(uint32_t key, uint16_t peeked) {
  return key < 0x80 ? uint8_t(peeked) == key : peeked == (key >> 7 << 8 | (key & 0x7f) | 0x80);
}

Input SkipUnknown(Input in);
Input ReadNumbers(const Field& field, void* list, Input in);
size_t CountRun(const Field& field, Input in);
void CheckMember(const Field& field, int32_t number);

// Reads a single value from the received bytes.
template <Field::Kind kind>
INLINE void ReadValue(const Field& field, void* value, Input& in) {
  if constexpr (kind == Field::Bool) {
    *static_cast<bool*>(value) = in.LikelySmallVarint() != 0;
  } else if constexpr (kind == Field::Int32) {
    *static_cast<int32_t*>(value) = int32_t(in.Varint());
  } else if constexpr (kind == Field::Int64) {
    *static_cast<int64_t*>(value) = int64_t(in.Varint());
  } else if constexpr (kind == Field::Float) {
    std::memcpy(value, in.Bytes(sizeof(float)).at, sizeof(float));
  } else if constexpr (kind == Field::Enum) {
    int32_t number = int32_t(in.LikelySmallVarint());
    CheckMember(field, number);
    std::memcpy(value, &number, sizeof number);
  } else if constexpr (kind == Field::SubMessage) {
    field.message->read(value, in.Bytes(in.LikelySmallVarint()));
  } else {
    Input text = in.Bytes(in.LikelySmallVarint());
    static_cast<std::string*>(value)->assign(text.at, text.end);
    // The text of a required field is a MaybeText, a std::string that knows whether it was set.
    if constexpr (kind == Field::MaybeText) static_cast<MaybeText*>(value)->present = true;
  }
}

// A message inside another one is a Maybe<T>: the flag behind the T says whether it is present.
INLINE bool IsPresent(const Field& field, const char* value) {
  return value[field.size];
}
INLINE void MarkPresent(const Field& field, char* value) {
  value[field.size] = true;
}

// Reads the field that comes next. For a list, reads all of its values that follow one another.
template <Field::Kind kind, bool isList>
INLINE void ReadField(const Field& field, void* message, Input& in) {
  in.at += KeyLength(field.key);
  char* value = static_cast<char*>(message) + field.offset;
  if constexpr (!isList) {
    ReadValue<kind>(field, value, in);
    if constexpr (kind == Field::SubMessage) MarkPresent(field, value);
  } else if constexpr (kind == Field::String || kind == Field::SubMessage) {
    // The values of a list are counted first, so that the list grows only once.
    size_t count = CountRun(field, in);
    value = static_cast<char*>(field.list->grow(value, count));
    while (true) {
      ReadValue<kind>(field, value, in);
      if (--count == 0) return;
      value += field.size;
      in.at += KeyLength(field.key);
    }
  } else {
    in = ReadNumbers(field, value, in);  // by value, so that `in` can stay in registers
  }
}

// Reads this field if `next`, the key at `in`, is its own. Then `next` is the key behind the field.
template <Field::Kind kind, bool isList>
INLINE void ReadIfNext(const Field& field, uint16_t& next, void* message, Input& in) {
  if (!IsKey(field.key, next)) return;
  ReadField<kind, isList>(field, message, in);
  next = in.Peek();
}

// --- Writing, from the last byte to the first, because a length stands before its content. ---

class Output {
 public:
  char* End() const { return end; }

  // The buffer is filled from its end to its beginning. Makes room for `size` more bytes before
  // `at`. Use the returned pointer from then on, because the buffer may have moved.
  char* Reserve(size_t size, char* at) { return size_t(at - begin) < size ? Grow(size, at) : at; }

 private:
  char* Grow(size_t size, char* at);

  char small[4096];
  std::unique_ptr<char[]> heap;
  char* begin = small;
  char* end = small + sizeof small;
};

constexpr size_t longestNumberWithKey = 10 + 5;  // in bytes

char* WriteVarint(uint64_t value, char* at);
char* WriteNumbers(const Field& field, const void* items, size_t count, char* at, Output& out);

// Like WriteVarint, but faster for keys and lengths, which usually take one or two bytes.
inline char* WriteLikelySmallVarint(uint64_t value, char* at) {
  if (value >= 1 << 14) return WriteVarint(value, at);
  if (value >= 0x80) *--at = char(value >> 7);
  *--at = char(value < 0x80 ? value : value | 0x80);  // 0x80 means that another byte follows
  return at;
}

inline char* WriteBytes(const void* bytes, size_t size, char* at, Output& out) {
  at = out.Reserve(size, at) - size;
  std::memcpy(at, bytes, size);
  return at;
}

template <class T>
const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

// Returns the value of an int32_t or an enum. C++ forbids reading an enum by an int32_t pointer.
inline int32_t NumberOf(const void* value) {
  int32_t number;
  std::memcpy(&number, value, sizeof number);
  return number;
}

// Writes a number or a bool just before `at`, because messages are written from their end. Returns
// where it begins. Negative numbers are always sent with 64 bits.
template <Field::Kind kind>
INLINE char* WriteNumber(const Field& field, const void* value, char* at) {
  if constexpr (kind == Field::Float) {
    at -= sizeof(float);
    std::memcpy(at, value, sizeof(float));
  } else if constexpr (kind == Field::Bool) {
    *--at = As<bool>(value);
  } else if constexpr (kind == Field::Int64) {
    at = WriteVarint(uint64_t(As<int64_t>(value)), at);
  } else {
    const int32_t number = NumberOf(value);
    if constexpr (kind == Field::Enum) CheckMember(field, number);
    at = WriteVarint(uint64_t(int64_t{number}), at);
  }
  return at;
}

// Writes a text or a message that is the value of a field. Messages are written from their end, so
// the caller writes the length afterwards, which stands before the value.
template <Field::Kind kind>
INLINE char* WriteContent(const Field& field, const void* value, char* at, Output& out) {
  if constexpr (kind == Field::SubMessage) {
    return field.message->write(value, at, out);
  } else {
    const auto& text = As<std::string>(value);
    return WriteBytes(text.data(), text.size(), at, out);
  }
}

// Writes a field's key and value. The buffer is filled from its end, so the value is written before
// the key, and the content of a text or message before its length.
template <Field::Kind kind>
INLINE char* WriteValue(const Field& field, const void* value, char* at, Output& out) {
  if constexpr (kind == Field::SubMessage || kind == Field::String || kind == Field::MaybeText) {
    // The buffer may move, so a place in it is only known by its distance from the end.
    const size_t distance = out.End() - at;
    at = WriteContent<kind>(field, value, at, out);
    const size_t length = out.End() - at - distance;
    at = WriteLikelySmallVarint(length, out.Reserve(longestNumberWithKey, at));
  } else {
    at = WriteNumber<kind>(field, value, out.Reserve(longestNumberWithKey, at));
  }
  return WriteLikelySmallVarint(field.key, at);
}

// Returns whether a field is sent. Optional fields with their default value are left out.
INLINE bool IsWritten(const Field& field, const char* value) {
  if (field.kind == Field::SubMessage) return IsPresent(field, value);
  if (field.kind == Field::MaybeText) {
    // An empty text is sent if it was set. A text that was filled by append() isn't marked as set.
    const auto& text = As<MaybeText>(value);
    return text.present || !text.empty();
  }
  if (field.label == Field::Required) return true;
  switch (field.kind) {
    case Field::Bool:
      return As<bool>(value);
    case Field::Int32:
      return As<int32_t>(value) != 0;
    case Field::Int64:
      return As<int64_t>(value) != 0;
    case Field::Float:
      return As<float>(value) != 0;
    case Field::Enum:
      return NumberOf(value) != field.enumeration->members[0].number;  // the first is the default
    default:
      return !As<std::string>(value).empty();
  }
}

// Writes the items of a list. The buffer is filled from its end, so the last item comes first.
template <Field::Kind kind>
INLINE char* WriteAll(const Field& field, const void* items, size_t count, char* at, Output& out) {
  while (count-- > 0)
    at = WriteValue<kind>(field, static_cast<const char*>(items) + count * field.size, at, out);
  return at;
}

// Writes one field of a message so that it ends just before `at`, and returns where it begins. A
// message is written from its end, because a length stands before its content.
template <Field::Kind kind, bool isList>
INLINE char* WriteField(const Field& field, const void* message, char* at, Output& out) {
  const char* value = static_cast<const char*>(message) + field.offset;
  if constexpr (!isList) {
    return IsWritten(field, value) ? WriteValue<kind>(field, value, at, out) : at;
  } else {
    auto [items, count] = field.list->items(value);
    if constexpr (kind == Field::String || kind == Field::SubMessage)
      return WriteAll<kind>(field, items, count, at, out);
    else
      return WriteNumbers(field, items, count, at, out);
  }
}

}  // namespace wire

#undef INLINE
