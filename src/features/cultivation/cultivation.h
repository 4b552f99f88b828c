#pragma once

// Registers the panels about the main character, such as his equipment and his level.
void RegisterCultivation();

// Called by RegisterCultivation.
void RegisterProInfo();
void RegisterShengji();
void RegisterCostumes();
void RegisterIdentity();
