#pragma once

// Registers the panels about the main character, which can then be opened by name.
void RegisterCultivation();

// Called by RegisterCultivation.
void RegisterProInfo();
void RegisterShengji();
void RegisterCostumes();
void RegisterIdentity();
