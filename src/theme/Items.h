#pragma once

#include <string_view>

class Brush;

// Paints the drawing of an item on a tile, or a medal for a name without one. The quality is a
// digit, or empty.
void PaintItem(Brush& brush, std::string_view name, std::string_view quality);
// Paints a framed picture for a title or a stage of experience, with room for its name at the foot.
// The words are its quality and its name.
void PaintHonour(Brush& brush, std::string_view words);
void PaintOffice(Brush& brush, std::string_view words);
// Paints an item on the shelf of a shop. The words are its quality and its name, as in "4 聚气丹".
void PaintGoods(Brush& brush, std::string_view words);
// Does the same for a treasure, which is larger, and shines. If the player doesn't own it yet, it
// stands in a half-light.
void PaintTreasure(Brush& brush, std::string_view words);
void PaintTreasureWithStars(Brush& brush, std::string_view words);
void PaintMissingTreasure(Brush& brush, std::string_view words);
// Paints a chest with a gift, without a tile. Its quality is a digit.
void PaintGift(Brush& brush, std::string_view quality);
void PaintNest(Brush& brush, std::string_view kind);  // with an egg, for example of 铁 (iron)
// Paints an item without a tile. The words are its quality and its name.
void PaintWithoutTile(Brush& brush, std::string_view words);
// Paints a medal for the place 1, 2 or 3 of a ranking.
void PaintRank(Brush& brush, std::string_view rank);
void PaintRankRow(Brush& brush, std::string_view rank);  // the silk below it
// Paints a beast of the player on a tile. The words are its quality and its name, as in "4 雪狼".
void PaintBeast(Brush& brush, std::string_view words);
// Paints the emblem of something that a player can do, such as 斗法 (duel), in gold.
void PaintDeed(Brush& brush, std::string_view name);
// Paints a small seal, on which the corner of an item's icon says its grade.
void PaintCornerSeal(Brush& brush);
