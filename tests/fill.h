/*
 * Walks the schema of a message and writes a value into the memory of each field, so a new message
 * type needs no code here. Fill and FillValue call each other for nested messages. The engine
 * starts from a fixed seed, so the same calls give the same values.
 */
#pragma once

#include <cstring>
#include <random>
#include <vector>

#include "protocol/fields.h"

// Fills messages with made-up values, so that tests reach every field of every message.
struct Filler {
  int listLength = 2;
  double share = 1;  // of the optional fields that get a value
  std::minstd_rand random{1};
  std::vector<int64_t> numbers{};  // to choose from; if empty, numbers are made up

  template <class T>
  T Make() {
    T message;
    Fill(T::schema, &message);
    return message;
  }

  void Fill(const wire::Schema& schema, void* message) {
    for (const wire::Field& field : schema.fields) {
      char* value = static_cast<char*>(message) + field.offset;
      if (field.list) {
        // The list returns the place of its first new entry, and the others follow at steps of
        // field.size bytes.
        value = static_cast<char*>(field.list->grow(value, listLength));
        for (int i = 0; i < listLength; ++i) FillValue(field, value + i * field.size);
      } else if (field.label != wire::Field::Optional || Chance() < share) {
        FillValue(field, value);
        // A single submessage has a bool right behind its bytes, which is set here.
        if (field.message) value[field.size] = true;
      }
    }
  }

 private:
  double Chance() { return std::uniform_real_distribution<>()(random); }

  // Returns a random number: never 0, seldom negative, and more often small than large.
  int64_t Number(int bits) {
    if (!numbers.empty()) return numbers[random() % numbers.size()];
    // The product is below 2^62, so a remainder of 3 shifts it to 0 to 7 and gives 1 to 8.
    int64_t number = 1 + int64_t(random() * uint64_t{random()} >> (62 - random() % bits));
    return Chance() < 0.03 ? -number : number;
  }

  void FillValue(const wire::Field& field, void* value) {
    switch (field.kind) {
      case wire::Field::Bool:
        *static_cast<bool*>(value) = numbers.empty() || random() % 2;
        break;
      case wire::Field::Int32:
        *static_cast<int32_t*>(value) = int32_t(Number(24));
        break;
      case wire::Field::Int64:
        *static_cast<int64_t*>(value) = Number(48);
        break;
      case wire::Field::Float:
        *static_cast<float*>(value) = float(Number(16)) / 4;
        break;
      case wire::Field::String:
        *static_cast<std::string*>(value) = "道友 " + std::to_string(random());
        break;
      case wire::Field::MaybeText:
        *static_cast<MaybeText*>(value) = std::to_string(random());
        break;
      case wire::Field::Enum: {
        const auto& members = field.enumeration->members;
        const size_t place = numbers.empty() ? members.size() - 1 : random() % members.size();
        std::memcpy(value, &members[place].number, 4);
        break;
      }
      case wire::Field::SubMessage:
        Fill(*field.message, value);
        break;
    }
  }
};
