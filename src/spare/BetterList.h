#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace Varne {

// A list that keeps its memory when it is cleared, so that it can be filled again quickly.
template <class T>
class BetterList {
 public:
  // Returns a number above 0 when the left item belongs after the right one.
  using CompareFunc = std::function<int(const T& left, const T& right)>;

  std::vector<T> buffer;  // its first `size` items are the list, the rest is unused
  int size = 0;

  int Count() const { return size; }
  auto begin() { return buffer.begin(); }
  auto end() { return buffer.begin() + size; }

  void Add(T item) {
    GrowIf(size == Room());
    buffer[size++] = std::move(item);
  }
  // Inserts an item before `index`. If there is no such index, adds the item at the end.
  void Insert(int index, T item) {
    Add(std::move(item));
    if (index >= 0 && index < size - 1) std::rotate(begin() + index, end() - 1, end());
  }
  const T& operator[](int i) const { return buffer.at(i); }
  // Replaces the item at this index. If `i` equals the size, adds the item at the end. Don't pass a
  // higher index: the size grows only by one, so the new item wouldn't be in the list.
  void Set(int i, T item) {
    GrowIf(size == Room() || i > Room());
    buffer.at(i) = std::move(item);
    size += i >= size;
  }

  int IndexOf(const T& item) {
    const auto found = std::find(begin(), end(), item);
    return found == end() ? -1 : int(found - begin());
  }
  bool Contains(const T& item) { return IndexOf(item) >= 0; }

  bool Remove(const T& item) {
    const int before = size;
    return RemoveAt(IndexOf(item)) < before;
  }
  // Removes the item at this index, if there is one. Returns how many are left.
  int RemoveAt(int index) {
    if (index < 0 || index >= size) return size;
    std::move(begin() + index + 1, end(), begin() + index);
    buffer[--size] = {};
    return size;
  }
  T Pop() { return size ? std::exchange(buffer[--size], {}) : T{}; }

  void Clear() { size = 0; }
  void Release() { *this = {}; }
  void Trim() {
    buffer.resize(size);
    buffer.shrink_to_fit();
  }
  std::vector<T>& ToArray() { return Trim(), buffer; }
  void Sort(const CompareFunc& comparer) {
    std::stable_sort(begin(), end(), [&](const T& a, const T& b) { return comparer(b, a) > 0; });
  }

 private:
  int Room() const { return int(buffer.size()); }
  void GrowIf(bool isNeeded) {
    if (isNeeded) buffer.resize(std::max(32, 2 * Room()));
  }
};

}  // namespace Varne
