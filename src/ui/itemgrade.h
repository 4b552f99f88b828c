#pragma once

#include <string>
#include <string_view>

// Some names of items begin with a grade, such as "3级" in "3级红玉". Returns the length of the
// grade in bytes, or 0 if there is none. A name that is only "3级" has none.
inline size_t GradeLength(std::string_view name) {
  constexpr std::string_view grades = "123456789一二三四五六七八九十低中高上下极";
  constexpr size_t longest = 3;  // bytes of one Chinese character
  for (const std::string_view unit : {"级", "品阳", "品阴", "品", "阶"}) {
    const size_t at = name.find(unit), end = at + unit.size();
    const bool isShort = at > 0 && at <= longest;
    const bool isGrade = isShort && grades.find(name.substr(0, at)) != grades.npos;
    if (isGrade && end < name.size()) return end;
  }
  return 0;
}

// Returns an item's grade without its unit, for the corner of the icon: "3" for "3级红玉".
inline std::string GradeOf(const std::string& name) {
  std::string grade = name.substr(0, GradeLength(name));
  for (const std::string_view unit : {"级", "品", "阶"})
    if (const size_t at = grade.find(unit); at != grade.npos) grade.erase(at, unit.size());
  return grade;
}
