#pragma once

#include "engine/Color.h"
#include "engine/Geometry.h"

// The plan of the land Yunze: what is where, in units of its map. Places aren't here, because
// they are in the table castleData, and neither are roads: see src/theme/RoadsOnLand.cpp.
namespace Yunze {

constexpr Vec2 size{1440, 1360};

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
    // from the northern marsh to the sea
    {"M1112 140 R1138 215 1156 280 1164 350 1168 430 1158 520 1174 610 1160 690 1158 770 1195 840 "
     "1280 890",
     5, 50},
    // through the south of the land
    {"M215 740 R262 800 288 880 292 960 304 1035 334 1120 396 1180 470 1200 540 1182 620 1146 690 "
     "1160 730 1225 735 1290 760 1400",
     0, 54},
    // from the waterfall to the evening lake, and on to the first river
    {"M846 508 R880 522 884 552 858 590 822 622 792 690 800 750 826 806 866 850 900 875", 9, 17},
    {"M1030 892 R1090 896 1130 874 1190 846", 22, 15}};
constexpr Area lakes[] = {{{940, 884}, {112, 38}},
                          {{1002, 329}, {98, 27}},
                          {{1070, 466}, {64, 33}},
                          {{1206, 754}, {52, 15}}};
constexpr Area eveningLight{{930, 884}, {160, 90}};  // on the first lake
// Lakes that are places themselves, and as colourful as these.
constexpr Area brightLakes[] = {{{940, 884}, {112, 40}}, {{1002, 329}, {98, 30}}};
// The coast from the north to the south. All that is on its right is the sea.
constexpr const char* coast =
    "M1560 560 R1440 660 1370 740 1305 800 1268 860 1240 930 1204 980 1190 1025 1192 1066 1204 "
    "1096 1236 1122 1244 1150 1215 1210 1190 1290 1160 1380 1130 1600";
constexpr Area islands[] = {
    {{1350, 940}, {80, 46}}, {{1400, 1130}, {36, 16}}, {{1330, 1270}, {50, 22}}};

// Regions with colours of their own: those of the ground, the tops and the slopes of mountains, and
// leaves.
struct Colors {
  Color ground, peak, slope, leaves;
};
constexpr Colors usual{Rgb(0xb0c47a), Rgb(0x5b929c), Rgb(0x8fb790), Rgb(0x7fa868)};
struct Region {
  Area area;
  Colors colors;
};
constexpr Region regions[] = {
    // snow in the north
    {{{650, 110}, {470, 235}}, {Rgb(0xe6eeea), Rgb(0xeaf2f6), Rgb(0x9bbccc), Rgb(0xbcd3cc)}},
    // a dry battlefield, and the deserted land in the west
    {{{440, 360}, {230, 110}}, {Rgb(0xd6b27a), Rgb(0xa0785a), Rgb(0xd0ae80), Rgb(0xb3a262)}},
    {{{130, 480}, {200, 190}}, {Rgb(0xc6a886), Rgb(0x8a7468), Rgb(0xbfa78a), Rgb(0xa79a68)}},
    // maples
    {{{410, 560}, {170, 120}}, {Rgb(0xe2ae62), Rgb(0xb56f48), Rgb(0xdca872), Rgb(0xd9823f)}},
    // the valley of demons
    {{{625, 590}, {110, 110}}, {Rgb(0xa795a6), Rgb(0x6c6285), Rgb(0xa79bab), Rgb(0x7f8a78)}},
    // a marsh
    {{{1020, 320}, {200, 110}}, {Rgb(0x93bb90), Rgb(0x4f8a8a), Rgb(0x86b59c), Rgb(0x6a9c78)}},
    // sand
    {{{1180, 510}, {250, 130}}, {Rgb(0xecce88), Rgb(0xc08e58), Rgb(0xe3c389), Rgb(0xb3ae66)}},
    // peach trees
    {{{1030, 745}, {130, 110}}, {Rgb(0xe6bda8), Rgb(0x7f9aa0), Rgb(0xb9c0a0), Rgb(0xe79aa8)}},
    // the old forest of the boars
    {{{500, 900}, {150, 90}}, {Rgb(0x86ab6a), Rgb(0x4f8580), Rgb(0x86b086), Rgb(0x5f9560)}},
    // ripe fields around the first town
    {{{740, 1060}, {230, 80}}, {Rgb(0xdccf78), Rgb(0x6a979a), Rgb(0xb0bd88), Rgb(0x8fb060)}},
    // wet meadows in the south
    {{{880, 1290}, {170, 80}}, {Rgb(0x98c48a), Rgb(0x558c98), Rgb(0x8ab898), Rgb(0x74a678)}},
    // bamboo
    {{{700, 800}, {130, 90}}, {Rgb(0xa6c868), Rgb(0x4f9080), Rgb(0x8cbc86), Rgb(0x92b95c)}},
    // the blue mountains of the stargazers
    {{{170, 1040}, {230, 230}}, {Rgb(0x9cba92), Rgb(0x4a7896), Rgb(0x86aeb0), Rgb(0x6f9f80)}}};

// Where there are mountains, as far as places, roads and water leave room for them.
constexpr Area ranges[] = {
    {{120, 120}, {260, 200}},  {{640, 130}, {110, 170}},  {{930, 130}, {130, 150}},
    {{1350, 170}, {170, 260}}, {{90, 420}, {120, 160}},   {{390, 250}, {130, 90}},
    {{280, 650}, {110, 100}},  {{100, 860}, {180, 190}},  {{80, 1200}, {190, 200}},
    {{290, 1300}, {210, 90}},  {{650, 420}, {100, 70}},   {{590, 490}, {80, 40}},
    {{900, 440}, {80, 80}},    {{730, 640}, {80, 90}},    {{1330, 620}, {110, 100}},
    {{1180, 900}, {60, 90}},   {{1010, 1330}, {130, 60}}, {{560, 730}, {90, 80}},
    {{300, 860}, {70, 60}},    {{1180, 340}, {100, 110}}};

constexpr Area bambooGrove{{705, 800}, {130, 60}};
constexpr Area woods[] = {bambooGrove,
                          {{420, 540}, {170, 90}},    // maples
                          {{1020, 745}, {130, 100}},  // peach trees
                          {{500, 890}, {130, 70}},    // the haunt of boars
                          {{1200, 200}, {110, 80}},
                          {{1090, 1210}, {110, 60}}};

// Small things that one finds while wandering over the map.
struct Detail {
  const char* drawing;
  Vec2 ground;  // where it stands
  float scale;
};
constexpr Detail details[] = {
    {"thorns", {705, 622}, 0.7f},  {"thorns", {500, 684}, 0.6f},  {"thorns", {688, 545}, 0.55f},
    {"skiff", {1100, 893}, 0.6f},  {"skiff", {374, 1156}, 0.65f}, {"skiff", {735, 1262}, 0.7f},
    {"skiff", {1158, 575}, 0.7f},  {"cranes", {1110, 980}, 0.8f}, {"cranes", {640, 215}, 0.8f},
    {"cranes", {530, 1000}, 0.8f}, {"cranes", {1200, 400}, 0.8f}};
constexpr Vec2 boats[] = {{1335, 1125}, {1395, 1050}, {1275, 1200}, {1400, 770}};

}  // namespace Yunze
