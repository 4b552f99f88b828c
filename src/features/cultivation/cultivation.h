#pragma once

// The main character's sheet, and how he grows.
void RegisterCultivation();

// Called by RegisterCultivation.
void RegisterProInfo();
void RegisterShengji();
void RegisterCostumes();
void RegisterIdentity();
