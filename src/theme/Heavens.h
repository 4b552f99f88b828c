#pragma once

#include <string_view>

class Brush;

// Pictures for the player's home, the upper realms, and the thunderstorms called tribulations.

void PaintValley(Brush& brush);        // the hills around the player's home, in the evening
void PaintSectMountain(Brush& brush);  // with room for the halls of a sect
void PaintHeaven(Brush& brush);        // isles in a sea of clouds
void PaintStorm(Brush& brush);         // the sky over a tribulation
void PaintCloudLand(Brush& brush, std::string_view name);  // a map: large isles in the clouds

// These have another shape for each `number`, which is a whole number as text, such as "3".
void PaintWhiteCloud(Brush& brush, std::string_view number);
void PaintThundercloud(Brush& brush, std::string_view number);
void PaintBolt(Brush& brush, std::string_view number);
void PaintGlow(Brush& brush);    // light that fades towards the edges
void PaintShield(Brush& brush);  // a dome of light around somebody
void PaintFlames(Brush& brush);
void PaintHeartDemon(Brush& brush);

void PaintWheel(Brush& brush);  // the five elements around a yin-yang sign
void PaintSoil(Brush& brush);   // an empty plot of the player's garden
void PaintWilds(Brush& brush);  // a plot that the player hasn't opened yet
