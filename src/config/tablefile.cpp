/*
 * Reads text tables into blocks of typed rows and indexes these by an int32_t key. Load takes a
 * table from a file and LoadPackaged from the assets. Both go through Rows, which reuses the
 * earlier result for unchanged text, then Parse, which lets the columns of the RowType write into
 * the row memory, and finally Fill, which builds a new RowIndex. Cell converters throw BadTable,
 * and Parse catches it to add the path, row and column. An index holds only pointers, so the
 * blocks have to outlive it.
 */
#include "config/tablefile.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <cstring>
#include <map>
#include <memory_resource>
#include <unordered_set>

#include "config/columns.h"
#include "config/encrypter.h"
#include "engine/Assets.h"
#include "engine/Files.h"

namespace config {

// --- Tables ---

void RowIndex::Clear(std::string name, size_t expected) {
  rows.clear();
  rows.reserve(expected);
  this->name = std::move(name);
}

void RowIndex::Add(int32_t key, const void* row) {
  if (!rows.emplace(key, row).second) throw BadTable(fmt::format("{}: a second row {}", name, key));
}

void RowIndex::Replace(int32_t key, const void* row) {
  rows[key] = row;
}

const void* RowIndex::FindRow(int32_t key) const {
  auto row = rows.find(key);
  return row == rows.end() ? nullptr : row->second;
}

const void* RowIndex::GetRow(int32_t key) const {
  if (auto* row = FindRow(key)) return row;
  throw BadTable(fmt::format("{} has no row {}", name, key));
}

void KeepUntilExit(const void* rows) {
  static auto& all = *new std::vector<const void*>;
  all.push_back(rows);
}

// --- Cells ---

std::string_view Trim(std::string_view cell) {
  constexpr std::string_view blanks = "\t\n\v\f\r ";
  size_t first = std::min(cell.find_first_not_of(blanks), cell.size());
  // For a cell of blanks only, find_last_not_of gives npos, and npos + 1 is 0. With two spaces the
  // length is then 0 - 2, which wraps to a huge number, and substr(2, huge) is still empty.
  return cell.substr(first, cell.find_last_not_of(blanks) + 1 - first);
}

namespace {

// Converts a cell to a number. Spaces around it and a plus before it are allowed.
template <class T>
T Number(std::string_view cell) {
  T number{};
  auto convert = [&](std::string_view text) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc{} && end == text.data() + text.size();
  };
  if (convert(cell)) return number;  // nearly always, so this saves the time for trimming
  std::string_view trimmed = Trim(cell);
  // from_chars accepts no plus, so " +7 " is cut down to "7". "+-5" keeps its plus and is refused,
  // because it would otherwise pass as -5.
  if (trimmed.starts_with('+') && !trimmed.starts_with("+-")) trimmed.remove_prefix(1);
  if (convert(trimmed)) return number;
  throw BadTable(fmt::format("\"{}\" is no number", cell));
}

// Splits a cell and returns the converted pieces.
template <class Convert>
auto Pieces(std::string_view cell, char separator, Convert convert) {
  std::vector<std::decay_t<decltype(convert(cell))>> pieces;
  pieces.reserve(std::ranges::count(cell, separator) + 1);
  for (size_t end; (end = cell.find(separator)) != cell.npos; cell.remove_prefix(end + 1))
    pieces.push_back(convert(cell.substr(0, end)));
  // What follows the last separator is a piece too, even if it is empty: "" gives one piece, and
  // "1#2#" gives three, the last of which Int would refuse.
  pieces.push_back(convert(cell));
  return pieces;
}

}  // namespace

int32_t Int(std::string_view cell) {
  return Number<int32_t>(cell);
}
int64_t Long(std::string_view cell) {
  return Number<int64_t>(cell);
}

double Decimal(std::string_view cell) {
  double number = Number<double>(cell);
  if (!std::isfinite(number)) throw BadTable(fmt::format("\"{}\" is no number", cell));
  return number;
}

std::vector<std::string_view> Split(std::string_view cell, char separator) {
  return Pieces(cell, separator, std::identity());
}

std::vector<int32_t> Ints(std::string_view cell) {
  return Pieces(cell, '#', Int);
}

std::vector<int32_t> ZeroOrRange(std::string_view cell) {
  // "0" gives no numbers and "3#5" gives 3, 4 and 5. Any other single number is too short a list
  // for FirstInts.
  if (cell == "0") return {};
  auto ends = FirstInts(cell, 2);
  return Range(ends[0], ends[1]);
}

std::vector<int32_t> FirstInts(std::string_view cell, size_t count, char separator) {
  auto pieces = Split(cell, separator);
  if (pieces.size() < count) throw BadTable(fmt::format("\"{}\" is too short a list", cell));
  std::vector<int32_t> numbers(count);
  for (size_t i = 0; i < count; ++i) numbers[i] = Int(pieces[i]);
  return numbers;
}

std::vector<std::string> Texts(std::string_view cell) {
  auto pieces = Split(cell);
  return {pieces.begin(), pieces.end()};
}

std::vector<int32_t> Range(int32_t first, int32_t last) {
  // Calculated in 64 bits, because the difference of two int32_t values may not fit in 32. 5#4
  // gives 0 and so an empty list, while 5#3 gives -1 and throws.
  int64_t count = int64_t{last} - first + 1;
  if (count < 0 || count > 1'000'000) throw BadTable(fmt::format("no range: {}#{}", first, last));
  std::vector<int32_t> numbers(count);
  for (int32_t& number : numbers) number = first++;
  return numbers;
}

std::string Lines(std::string_view cell) {
  std::string text(cell);
  std::ranges::replace(text, '#', '\n');
  return text;
}

// --- Files ---

// Returns the index of the column with this name.
size_t Cells::Place(std::string_view column) const {
  // The search begins after the last found column, because columns are usually requested in order.
  for (size_t i = 0; i < header.size(); ++i) {
    if (++latest >= header.size()) latest = 0;
    if (header[latest] == column) return latest;
  }
  throw BadTable(fmt::format("there is no column \"{}\"", column));
}

namespace {

// A table file. `text` is its readable content, without the marker that scrambled files begin with.
struct File {
  explicit File(const std::string& path) {
    std::optional<std::string> found = Files::Read(path);
    if (!found) throw BadTable(path + " cannot be read");
    content = std::move(*found);
    const bool isScrambled = content.starts_with(Encrypter::marker);
    if (isScrambled) Encrypter::EncodeCsv(content);  // scrambling a text again restores it
    text = std::string_view(content).substr(isScrambled ? Encrypter::marker.size() : 0);
  }

  std::string content;
  std::string_view text;
};

// Removes the first line from the text, and returns it without its end, "\n" or "\r\n".
std::string_view TakeLine(std::string_view& text) {
  std::string_view line = text.substr(0, text.find('\n'));
  text.remove_prefix(std::min(line.size() + 1, text.size()));
  if (line.ends_with('\r')) line.remove_suffix(1);
  return line;
}

// Splits a row into cells. Cells beyond the last column are ignored.
void SplitRow(std::string_view line, std::vector<std::string_view>& cells) {
  // Tells an empty last cell from a missing one: "a\t" fills two columns with "a" and "", but is
  // too short for three.
  bool isAtEnd = false;
  for (std::string_view& cell : cells) {
    if (isAtEnd) throw BadTable("the row is too short");
    cell = line.substr(0, line.find('\t'));
    isAtEnd = cell.size() == line.size();
    if (!isAtEnd) line.remove_prefix(cell.size() + 1);
  }
}

}  // namespace

std::string TableFile::Text(const std::string& path) {
  return std::string(File(path).text);
}

TableFile::Found TableFile::Rows(const std::string& path, const RowType& type,
                                 bool (*wanted)(const Cells&)) {
  // The File, and the text that points into it, live until this call returns, so rows have to hold
  // copies of their cells and not views.
  return Rows(File(path + ".txt").text, path, type, wanted);
}

TableFile::Found TableFile::Rows(std::string_view text, const std::string& path,
                                 const RowType& type, bool (*wanted)(const Cells&)) {
  struct Known {
    size_t digest;
    Found found;
  };
  // The key contains the address of the RowType, so a table has to come with the same object each
  // time to be found again. `wanted` isn't part of the key, so one path and type need the same
  // filter on each call.
  static std::map<std::pair<std::string, const RowType*>, Known> all;

  const size_t digest = std::hash<std::string_view>()(text);
  const auto known = all.find({path, &type});
  if (known != all.end() && known->second.digest == digest) return known->second.found;
  // If this throws, the earlier result stays. Nothing here frees rows that are replaced, and
  // tables may still point to them.
  const Found found = Parse(text, path, type, wanted);
  all[{path, &type}] = {digest, found};
  return found;
}

TableFile::Found TableFile::Parse(std::string_view rest, const std::string& path,
                                  const RowType& type, bool (*wanted)(const Cells&)) {
  Cells row;
  row.header = Split(TakeLine(rest), '\t');
  if (row.header[0].empty()) throw BadTable(path + " has no line of column names");
  row.cells.resize(row.header.size());
  std::vector<std::string_view> lines;
  while (!rest.empty()) {
    std::string_view line = TakeLine(rest);
    if (!line.empty() && line[0] != '\t') lines.push_back(line);
  }
  if (lines.empty()) return {};

  std::pmr::monotonic_buffer_resource memory;  // one allocation for all keys
  std::pmr::unordered_set<std::string_view> keys(lines.size(), &memory);
  std::vector<size_t> places;
  // Makes room for all lines, since it isn't known yet how many `wanted` will accept. The count
  // returned at the end covers just the filled rows.
  char* rows = static_cast<char*>(type.make(lines.size()));
  char* next = rows;
  try {
    if (std::unordered_set(row.header.begin(), row.header.end()).size() < row.header.size())
      throw BadTable("a column stands there twice");
    for (const Column& column : type.columns)
      places.push_back(column.name ? row.Place(column.name) : 0);
    for (std::string_view line : lines) {
      SplitRow(line, row.cells);
      row.latest = 0;
      // This compares text, so "1" and "01" both pass. Fill refuses keys that are equal as
      // numbers.
      if (!keys.insert(row.cells[0]).second)
        throw BadTable("an earlier row has the same first cell");
      if (wanted && !wanted(row)) continue;
      for (size_t i = 0; i < places.size(); ++i) {
        const Column& column = type.columns[i];
        // The entries run in order, so a `then` step can use fields that earlier entries have
        // filled. It gets the start of the row, not the address of one field.
        if (column.then) {
          column.then(next, row);
        } else {
          // Set before reading, so that the handler below can name the column if the cell is bad.
          row.latest = places[i];
          column.read(row.cells[places[i]], next + column.offset);
        }
      }
      next += type.size;
    }
  } catch (const BadTable& e) {
    // While this pointer is null, no row has been split, so the message can't name a row.
    if (!row.cells[0].data()) throw BadTable(fmt::format("{}: {}", path, e.what()));
    throw BadTable(fmt::format("{}, row {}, column {}: {}", path, row.cells[0],
                               row.header[row.latest], e.what()));
  }
  return {rows, static_cast<size_t>(next - rows) / type.size};
}

void TableFile::Load(RowIndex& table, const std::string& path, const RowType& type) {
  Fill(table, Rows(path, type, nullptr), path, type);
}

void TableFile::LoadPackaged(RowIndex& table, const std::string& path, const RowType& type) {
  // Load throws if its file can't be read, whereas a missing asset leaves an empty table here.
  const auto text = Assets::Read(path + ".txt");
  Fill(table, text ? Rows(*text, path, type, nullptr) : Found{}, path, type);
}

// Puts rows into a table, in place of its old ones. Rows of all types are handled as bytes here.
// `type` says how large a row is, and where its key is.
void TableFile::Fill(RowIndex& table, Found found, const std::string& path, const RowType& type) {
  const auto [rows, count] = found;
  RowIndex loaded;  // if two rows have the same key, Add throws, and the table stays as it is
  loaded.Clear(/*name=*/path.substr(path.rfind('/') + 1), /*expected=*/count);
  for (size_t i = 0; i < count; ++i) {
    const char* row = static_cast<const char*>(rows) + i * type.size;
    int32_t key;
    // The row is only bytes here, so the key is copied out of it. The key field has to be an
    // int32_t.
    std::memcpy(&key, row + type.keyOffset, sizeof key);
    loaded.Add(key, row);
  }
  table = std::move(loaded);
}

}  // namespace config
