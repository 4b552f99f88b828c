#pragma once

#include <string_view>

class Brush;

// Enemies from head to foot. assets/drawings/foes.txt says how they look.
void PaintFoe(Brush& brush, std::string_view name);          // waits
void PaintStrikingFoe(Brush& brush, std::string_view name);  // leans forwards
void PaintCastingFoe(Brush& brush, std::string_view name);
void PaintDodgingFoe(Brush& brush, std::string_view name);  // evades a blow
void PaintHurtFoe(Brush& brush, std::string_view name);
bool FoldsWhenHit(std::string_view enemy);  // as old men do; most are thrown back
