#pragma once

#include "engine/Color.h"
#include "engine/Geometry.h"

// The plan of the land Yunze: what is where, in units of its map. Places and roads aren't here,
// because they are in the table castleData.
namespace Yunze {

constexpr Vec2 size{1440, 1360};
constexpr Vec2 firstTown{720, 1010};  // where the table's position 0, 0 is

// An oval with a soft edge.
struct Area {
  Vec2 middle, half;  // half: half of its width and height
};

// A river as the path of a drawing, from its source to its mouth.
struct River {
  const char* path;
  float sourceWidth, mouthWidth;
};
constexpr River rivers[] = {
    {"M1178 235 R1135 300 1105 370 1125 450 1200 515 1226 585 1190 650 1126 692 1108 750 1092 812 "
     "1072 880 1030 960 1012 1040 1035 1120 1100 1180 1200 1215 1300 1235",
     10, 66},
    {"M1000 496 R1045 478 1085 448 1122 440", 26, 20},
    {"M262 800 R300 850 372 890 408 950 398 1020 420 1100 468 1173 540 1198 618 1196 700 1184 768 "
     "1226 850 1292 950 1296 1040 1262 1120 1225",
     8, 52}};
constexpr Area lakes[] = {{{886, 985}, {80, 49}},
                          {{940, 1000}, {70, 38}},
                          {{960, 500}, {92, 32}},
                          {{1044, 704}, {88, 38}}};
// The coast from the north to the south. All that is on its right is the sea.
constexpr const char* coast =
    "M1500 560 R1440 640 1330 735 1262 800 1232 870 1222 950 1232 1010 1240 1070 1215 1150 1200 "
    "1230 1165 1300 1140 1400 1130 1600";
constexpr Area islands[] = {
    {{1320, 935}, {78, 42}}, {{1405, 1120}, {34, 15}}, {{1330, 1290}, {46, 20}}};

// Mountains with their height, of which 1 is the greatest.
struct Range {
  Area area;
  float height;
};
constexpr Range ranges[] = {
    // in the north
    {{{90, 190}, {190, 150}}, 1},
    {{{330, 130}, {150, 110}}, 1},
    {{{600, 130}, {110, 90}}, 1},
    {{{860, 150}, {120, 110}}, 1},
    {{{1110, 150}, {150, 120}}, 1},
    {{{1330, 200}, {170, 170}}, 1},
    {{{590, 360}, {110, 80}}, 0.9f},
    {{{860, 330}, {90, 90}}, 0.9f},
    {{{1230, 420}, {150, 140}}, 0.95f},
    {{{1370, 520}, {110, 130}}, 0.8f},
    // in the west
    {{{110, 480}, {130, 150}}, 1},
    {{{330, 330}, {130, 90}}, 1},
    {{{90, 850}, {130, 160}}, 1},
    {{{250, 600}, {120, 70}}, 0.9f},
    {{{330, 800}, {90, 90}}, 0.9f},
    {{{130, 1130}, {150, 150}}, 1},
    {{{260, 1290}, {170, 120}}, 1},
    {{{380, 560}, {70, 60}}, 0.7f},
    // in the middle and in the south
    {{{730, 520}, {95, 100}}, 1},
    {{{840, 610}, {130, 95}}, 1},
    {{{930, 690}, {70, 80}}, 0.85f},
    {{{560, 700}, {75, 70}}, 0.9f},
    {{{530, 410}, {60, 50}}, 0.7f},
    {{{450, 1330}, {110, 90}}, 0.9f},
    {{{1190, 690}, {70, 60}}, 0.7f},
    {{{1135, 950}, {60, 90}}, 0.75f},
    {{{850, 1390}, {180, 60}}, 0.6f}};

// Regions where the ground has another colour.
struct Soil {
  Area area;
  Color color;
};
constexpr Soil soils[] = {
    {{{420, 650}, {270, 200}}, Rgb(0xd2ac68)},  {{{520, 500}, {220, 130}}, Rgb(0xc9ab74)},
    {{{1060, 660}, {150, 130}}, Rgb(0xe0c78c)}, {{{985, 850}, {130, 90}}, Rgb(0xd6bb92)},
    {{{950, 500}, {170, 100}}, Rgb(0xaab889)},  {{{1130, 560}, {130, 90}}, Rgb(0xbfae92)},
    {{{650, 820}, {130, 110}}, Rgb(0xaebd7c)},  {{{200, 700}, {150, 110}}, Rgb(0xc4ab81)},
    {{{280, 480}, {140, 100}}, Rgb(0xb9af97)},  {{{660, 1290}, {130, 70}}, Rgb(0xafac88)}};

// Regions whose trees have leaves of another colour.
struct Grove {
  Area area;
  Color leaves;
};
constexpr Grove groves[] = {{{{425, 650}, {190, 150}}, Rgb(0xd98f52)},  // maples
                            {{{985, 845}, {125, 90}}, Rgb(0xe6a4aa)},   // peach trees
                            {{{650, 810}, {110, 70}}, Rgb(0xa5bd70)},   // bamboo
                            {{{520, 490}, {110, 70}}, Rgb(0xb9ad72)}};  // dry trees

// Fields, with some houses in their middle.
constexpr Area farmland[] = {{{645, 1048}, {50, 30}}, {{485, 1010}, {76, 44}},
                             {{765, 1150}, {84, 36}}, {{742, 905}, {58, 40}},
                             {{910, 1120}, {50, 34}}, {{880, 860}, {46, 36}},
                             {{1190, 930}, {44, 50}}};
constexpr Vec2 boats[] = {{1300, 1060}, {1385, 1010}, {1260, 1180}, {1395, 820}};

}  // namespace Yunze
