#pragma once

// The main character's sheet, and how he grows.
void RegisterCultivation();

// Parts of it, each with its panel.
void RegisterProInfo();
void RegisterShengji();
void RegisterCostumes();
void RegisterIdentity();
