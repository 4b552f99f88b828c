#include "config/stats.h"

#include "config/columns.h"

using namespace config;

// A range of numbers stands for consecutive enumerators: 1 is Str, 2 is the next one, and so on.
// WuxingKangXing_Tu, the resistance to earth, has the number 1154 in the tables, and not 154.
BattleInfoType ProType(int32_t id) {
  using enum BattleInfoType;
  return FromNumber(id,
                    {{1, 6, Str},
                     {100, 138, Speed},
                     {140, 144, WuxingAtkMax_Jin},
                     {150, 153, WuxingKangXing_Jin},
                     {1154, 1154, WuxingKangXing_Tu},
                     {201, 205, XuanyunKangxing},
                     {211, 215, XuanyunValue}},
                    None);
}

// Converts the word for a kind of equipment, such as "ring". Returns `otherwise` if it is unknown.
EquipType ToEquipType(std::string_view word, EquipType otherwise) {
  using enum EquipType;
  return FromWord(word,
                  {{"weapon", Weapon},
                   {"ring", Ring},
                   {"bracelet", Bracelet},
                   {"necklace", Necklace},
                   {"cloth", Cloth},
                   {"trousers", Trousers},
                   {"shoes", Shoes},
                   {"helm", Helm},
                   {"shenbing", Shenbing}},
                  otherwise);
}

void Read(std::string_view cell, BattleInfoType& field) {
  field = ProType(Int(cell));
}

void Read(std::string_view cell, std::vector<BattleInfoType>& field) {
  for (int32_t id : Ints(cell)) field.push_back(ProType(id));
}
