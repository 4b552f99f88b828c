#pragma once

#include <string_view>

class Brush;

// Where cultivators live, and what awaits them above.

void PaintValley(Brush& brush);  // the hills around the player's own place, in the evening
void PaintCavern(Brush& brush);  // a cave that opens on the moon
void PaintHeaven(Brush& brush);  // isles in a sea of clouds
void PaintStorm(Brush& brush);   // the sky over a tribulation
// The background of a world map in the upper realms: isles below its places, clouds between them.
// PaintLand is that of the other maps.
void PaintCloudLand(Brush& brush, std::string_view name);
// Where immortals fight: the arena, among clouds.
void PaintCloudArena(Brush& brush, float below, float scale);

// Clouds and a bolt of lightning. Each number has a shape of its own.
void PaintWhiteCloud(Brush& brush, std::string_view number);
void PaintThundercloud(Brush& brush, std::string_view number);
void PaintBolt(Brush& brush, std::string_view number);
void PaintGlow(Brush& brush);    // light that fades towards the edges
void PaintShield(Brush& brush);  // a dome of light around somebody
void PaintFlames(Brush& brush);  // the fire of old deeds
void PaintHeartDemon(Brush& brush);

void PaintWheel(Brush& brush);          // of the five elements
void PaintSoil(Brush& brush);           // a plot that waits for seeds
void PaintWilds(Brush& brush);          // a plot that nobody has dug yet
void PaintFoldingScreen(Brush& brush);  // with bamboo on it
