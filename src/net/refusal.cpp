/*
 * Finds an answer's success flag by name, as its spelling varies.
 */
#include "net/refusal.h"

#include <algorithm>
#include <string_view>

#include "protocol/fields.h"

const wire::Field* SuccessFlag(const wire::Schema& answer) {
  constexpr std::string_view names[] = {"bSuccess",  "isSuccess",  "IsSuccess",
                                        "issuccess", "bIsSuccess", "dealSuccess"};
  // The schema's order decides between two matches, and an integer named isSuccess is skipped.
  for (const wire::Field& field : answer.fields)
    if (field.kind == wire::Field::Bool && std::ranges::count(names, field.name)) return &field;
  return nullptr;
}
