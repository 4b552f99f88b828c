#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Describes the columns of a table file:
//
//   ROWS(ShopData, id, COLS(id, name), COL(shopItemArray, "items"), COL_AS(ToShopType, type));
//
//   id       the key
//   COLS     fields that have the same name as their column
//   COL      a field and the name of its column
//   COL_AS   like COL, with a function that converts the cell
//   THEN(f)  comes last, for fields from several cells: void f(ShopData&, const Cells&)

// The rows don't have standard layout, but GCC supports offsetof for them.
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

namespace config {

// An error in a table file. Its text names the file, the row and the column.
struct BadTable : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// --- Converting cells. All these functions throw BadTable if the cell is invalid. ---

int32_t Int(std::string_view cell);
int64_t Long(std::string_view cell);
double Decimal(std::string_view cell);
std::vector<int32_t> Ints(std::string_view cell);         // 3#5#9
std::vector<int32_t> Range(int32_t first, int32_t last);  // both included
std::vector<int32_t> ZeroOrRange(std::string_view cell);  // "0" is empty, 3#6 is 3, 4, 5, 6
std::vector<int32_t> FirstInts(std::string_view cell, size_t count, char separator = '#');
std::vector<std::string> Texts(std::string_view cell);  // a#b
std::vector<std::string_view> Split(std::string_view cell, char separator = '#');
std::vector<std::string_view> Split(std::string&& gone, char separator = '#') = delete;
std::string_view Trim(std::string_view cell);
std::string Lines(std::string_view cell);  // a#b is two lines

inline bool Flag(std::string_view cell) {
  return cell == "1";
}
inline bool IsOne(std::string_view cell) {
  return Int(cell) == 1;
}

template <class E>
struct Code {
  int32_t first, last;  // consecutive numbers stand for consecutive members
  E member;
};

template <class E>
E FromNumber(int32_t number, std::initializer_list<Code<E>> codes, E otherwise = E{}) {
  for (auto [first, last, member] : codes)
    if (first <= number && number <= last) return E(int32_t(member) + number - first);
  return otherwise;
}

// Returns the enumerator that belongs to a code in the file, or `otherwise` if the code is unknown.
// Codes are texts, although they consist of digits. So "01" isn't the same as "1", and is unknown.
template <class E>
E FromCode(std::string_view cell, std::initializer_list<Code<E>> codes, E otherwise = E{}) {
  constexpr size_t mostDigits = 9;  // more might not fit into an int32_t
  const bool hasLeadingZero = cell.size() > 1 && cell[0] == '0';
  if (cell.empty() || cell.size() > mostDigits || hasLeadingZero) return otherwise;
  int32_t number = 0;
  for (char digit : cell) {
    if (digit < '0' || digit > '9') return otherwise;
    number = number * 10 + (digit - '0');
  }
  return FromNumber(number, codes, otherwise);
}

template <class E>
E FromWord(std::string_view cell, std::initializer_list<std::pair<std::string_view, E>> words,
           E otherwise = E{}) {
  for (auto& [word, member] : words)
    if (word == cell) return member;
  return otherwise;
}

inline void Read(std::string_view cell, int32_t& field) {
  field = Int(cell);
}
inline void Read(std::string_view cell, int64_t& field) {
  field = Long(cell);
}
inline void Read(std::string_view cell, float& field) {
  field = float(Decimal(cell));
}
inline void Read(std::string_view cell, bool& field) {
  field = Flag(cell);
}
inline void Read(std::string_view cell, std::string& field) {
  field = cell;
}
inline void Read(std::string_view cell, std::vector<int32_t>& field) {
  field = Ints(cell);
}
inline void Read(std::string_view cell, std::vector<std::string>& field) {
  field = Texts(cell);
}

// The cell contains the enumerator's value. For other numbers, use COL_AS with a function that
// converts them.
template <class E>
requires std::is_enum_v<E>
void Read(std::string_view cell, E& field) {
  field = E(Int(cell));
}

// --- The description ---

// A row of a table file, whose cells are still texts.
class Cells {
 public:
  std::string_view operator[](std::string_view column) const { return cells[Place(column)]; }

 private:
  friend class TableFile;
  size_t Place(std::string_view column) const;

  std::vector<std::string_view> header;
  std::vector<std::string_view> cells;
  mutable size_t latest = 0;  // the column that is being read, for the error text
};

struct Column {
  const char* name{};
  uint32_t offset{};
  void (*read)(std::string_view cell, void* target){};  // `target` is the field of a row
  void (*then)(void* row, const Cells& cells){};

  template <class T>
  static constexpr Column For(size_t offset, const char* field, const char* column = nullptr) {
    return {
        .name = column ? column : field,
        .offset = uint32_t(offset),
        .read = [](std::string_view cell, void* target) { Read(cell, *static_cast<T*>(target)); }};
  }

  // Describes a column whose cells the function `convert` reads. The field is `offset` bytes after
  // the beginning of the row. The column has the same name, unless `column` is given.
  template <class T, auto convert>
  static constexpr Column As(size_t offset, const char* field, const char* column = nullptr) {
    return {.name = column ? column : field,
            .offset = uint32_t(offset),
            .read = [](std::string_view cell, void* target) {
              *static_cast<T*>(target) = convert(cell);
            }};
  }

  template <class Row, void (*complete)(Row&, const Cells&)>
  static constexpr Column Then() {
    return {
        .then = [](void* row, const Cells& cells) { complete(*static_cast<Row*>(row), cells); }};
  }
};

struct RowType {
  size_t size;
  uint32_t keyOffset;           // where the key is in a row; the key is an int
  void* (*make)(size_t count);  // an array that exists until the program ends
  std::span<const Column> columns;
};

template <class T>
constexpr bool isKey = std::is_same_v<T, int32_t> || (std::is_enum_v<T> && sizeof(T) == 4);

void KeepUntilExit(const void* rows);

template <class Row>
Row* KeptRows(size_t count) {
  Row* rows = new Row[count]();
  KeepUntilExit(rows);
  return rows;
}

}  // namespace config

#define COL(field, ...) \
  config::Column::For<decltype(M::field)>(offsetof(M, field), #field __VA_OPT__(, ) __VA_ARGS__)
#define COL_AS(convert, field, ...)                                   \
  config::Column::As<decltype(M::field), convert>(offsetof(M, field), \
                                                  #field __VA_OPT__(, ) __VA_ARGS__)
#define THEN(function) config::Column::Then<M, function>()

#define ROWS(Row, keyField, ...)                                                              \
  struct Row##Columns {                                                                       \
    using M = Row;                                                                            \
    static_assert(config::isKey<decltype(M::keyField)>);                                      \
    static constexpr config::Column all[] = {__VA_ARGS__};                                    \
  };                                                                                          \
  constinit const config::RowType Row::rowType {                                              \
    sizeof(Row), offsetof(Row, keyField),                                                     \
        [](size_t count) -> void* { return config::KeptRows<Row>(count); }, Row##Columns::all \
  }

// COLS(a, b) becomes COL(a), COL(b). A macro can't call itself. So COLS_NEXT handles only the first
// field and leaves a call for the others, which COLS_256 carries out, up to 256 times.
#define COLS(...) __VA_OPT__(COLS_256(COLS_NEXT(__VA_ARGS__)))
#define COLS_NEXT(field, ...) COL(field) __VA_OPT__(, COLS_AGAIN COLS_PARENTHESES(__VA_ARGS__))
#define COLS_AGAIN() COLS_NEXT
#define COLS_PARENTHESES ()
#define COLS_256(...) COLS_64(COLS_64(COLS_64(COLS_64(__VA_ARGS__))))
#define COLS_64(...) COLS_16(COLS_16(COLS_16(COLS_16(__VA_ARGS__))))
#define COLS_16(...) COLS_4(COLS_4(COLS_4(COLS_4(__VA_ARGS__))))
#define COLS_4(...) COLS_1(COLS_1(COLS_1(COLS_1(__VA_ARGS__))))
#define COLS_1(...) __VA_ARGS__
