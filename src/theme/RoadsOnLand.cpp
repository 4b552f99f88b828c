/*
 * Keeps a table of hand-placed roads and paints a glow along one of them. A place's name selects a
 * path, which is read into parts that end at bridges. These parts serve both for measuring the
 * rectangle a light needs and for painting it, so the two agree on where the road runs. Painting
 * can go into a picture of any piece of the land, or into one that begins at the corner of that
 * rectangle.
 */
#include "theme/RoadsOnLand.h"

#include "theme/Curves.h"
#include "theme/Palette.h"

using namespace Palette;

// They lead from door to door. Where the path of a road is interrupted, there is a bridge.
constexpr RoadOnLand roadsOnLand[] = {
    {"野猪林",
     "M720 1034 R722 1080 700 1098 650 1098 602 1080 574 1040 568 990 570 948 556 926 530 914 504 "
     "910"},
    {"落霞湖",
     "M720 1034 R718 1080 742 1098 796 1096 842 1074 862 1030 872 990 868 950 862 924 M888 892 "
     "L894 888"},
    {"云来客栈", "M796 1096 R836 1106 876 1122 920 1120 946 1110 954 1092"},
    {"铁匠谷", "M620 1090 R590 1088 556 1104 524 1110 496 1106 478 1092"},
    {"青竹洞天", "M870 970 R866 935 846 908 815 888 780 872 736 857 714 838 710 816"},
    {"黑石矿", "M504 910 R480 930 446 950 392 950 350 918 340 860 338 812 364 788 408 782 420 764"},
    {"观星台", "M454 950 R404 976 364 1012 317 1034 M281 1043 R250 1052 224 1048 216 1034"},
    {"桃花坞", "M952 846 R958 826 984 818 1010 800 1018 764"},
    {"藏经洞", "M946 844 R938 812 908 796 888 754 870 732 864 712"},
    {"枫叶谷", "M350 796 R316 784 302 750 304 700 340 648 408 624 424 590 418 554"},
    {"流沙渡", "M1018 764 R1024 720 1018 680 1012 645 1006 604 998 564"},
    {"古战场", "M426 566 R450 548 456 512 454 470 462 440 486 420 508 392 514 356"},
    {"万妖谷", "M426 566 R476 586 494 616 512 646 556 652 596 646 608 626"},
    {"大梦泽",
     "M1006 606 R958 606 916 584 916 540 958 508 1002 495 992 458 988 430 1000 390 1006 362"},
    {"葬剑原", "M1006 606 R1060 606 1100 596 1122 574 1140 556 M1180 548 R1210 540 1236 526"},
    {"龙宫遗迹", "M1084 601 R1106 612 1116 640 1122 680 1130 712 M1186 724 R1194 728 1204 730"},
    {"断剑峡", "M540 356 R582 384 622 372 640 336 682 312 726 306 740 286"},
    {"天外遗迹", "M500 360 R460 384 410 396 376 432 330 440 290 436 272 418"},
    {"通天木之巅",
     "M1020 360 R1070 378 1104 366 1112 330 1112 290 1122 264 M1168 246 R1186 238 1204 210 1218 "
     "178"},
    {"飞升台", "M748 288 R764 262 758 232 766 204 770 180 760 150 760 116"},
    {"天缺山", "M684 312 R640 290 616 250 604 214 560 194 520 184 504 168"},
    {"静水潭", "M956 1094 R950 1140 938 1180 890 1210 866 1264"},
    {"镇妖塔",
     "M474 1094 R478 1136 462 1152 456 1176 M490 1222 R486 1250 474 1285 484 1312 540 1320 586 "
     "1300"},
    {"地宫遗迹", "M266 418 R244 460 240 500 250 560 232 612 190 640 148 634 134 616"},
    {"蓬莱渡口", "M872 1262 R920 1216 1000 1200 1060 1160 1130 1118 1156 1100 1162 1084"},
    {"碧落洞天",
     "M710 822 R690 846 650 846 600 820 592 750 620 690 700 660 752 610 770 556 776 526"}};

// The span refers to the table itself, which exists as long as the program runs, so callers may
// keep it.
std::span<const RoadOnLand> RoadsOnLand() {
  return roadsOnLand;
}

std::vector<Polyline> PartsOfRoadTo(std::string_view place) {
  // The name has to match exactly, and the first match wins.
  const auto road = std::ranges::find(roadsOnLand, place, &RoadOnLand::place);
  return road != std::end(roadsOnLand) ? ReadPath(road->path) : std::vector<Polyline>{};
}

// The wider ribbon in LightUpRoadTo reaches 7 from the middle of the road, so this leaves 4 more
// for its soft edge. Whoever widens the ribbon must check this too.
constexpr float halfWidthOfLight = 11;

Rect PlaceOfLightOnRoadTo(std::string_view place) {
  std::vector<Vec2> points;
  // One rectangle has to hold the whole road, so the points of all parts are joined, across
  // bridges too.
  for (const Polyline& part : PartsOfRoadTo(place))
    points.insert(points.end(), part.points.begin(), part.points.end());
  return Around(points, halfWidthOfLight);
}

// Lays a light on the road to a place. `corner` is the point of the land at the picture's upper
// left corner. The light ends a little before doors and bridges, so that it doesn't lie on them.
void LightUpRoadTo(Brush& brush, std::string_view place, Vec2 corner) {
  for (const Polyline& part : PartsOfRoadTo(place)) {
    constexpr float spacing = 9;
    const std::vector<Vec2> points = PointsAlong(part, spacing);
    std::vector<Vec2> lit;
    // Drops the first and last point: of 5 points, those at 1 to 3 stay. Writing `i + 1 < size`
    // instead of `i < size - 1` matters, because the unsigned size would wrap around at 0.
    for (size_t i = 1; i + 1 < points.size(); ++i) lit.push_back(points[i] - corner);
    // A part with at most two points leaves nothing, and DistanceFromRoad reads its first point
    // unconditionally.
    if (lit.empty()) continue;
    const auto fromRoad = DistanceFromRoad(lit);
    // `halfWidth` is captured by value because the inner function is used after this call has
    // returned. The result is negative within the ribbon: 5 from the middle gives -2 for a half
    // width of 7. Where the road runs sideways, 7 on the ground is only 7 * 0.7 = 4.9 up or down
    // in the picture.
    const auto ribbon = [&](float halfWidth) {
      return ShapeByDistance(
          [&, halfWidth](float x, float y) { return fromRoad(x, y) - halfWidth; });
    };
    brush.Fill(ribbon(7), WithOpacity(Rgb(0xffd27a), 0.5f), /*softness=*/8);
    // The narrow, pale core comes second, or the wide golden glow would tint it.
    brush.Fill(ribbon(3.5f), WithOpacity(Rgb(0xfff6d8), 0.6f), /*softness=*/4);
  }
}

void PaintLightOnRoadTo(Brush& brush, std::string_view place) {
  LightUpRoadTo(brush, place, PlaceOfLightOnRoadTo(place).min);
}
