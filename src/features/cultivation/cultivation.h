#pragma once

// The main character's sheet, and how he grows.
void RegisterCultivation();
