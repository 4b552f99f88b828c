#pragma once

// Registers the panels about the main character: his equipment and attributes, his level, his
// costumes, and his name and sex.
void RegisterCultivation();

// Called by RegisterCultivation.
void RegisterProInfo();
void RegisterShengji();
void RegisterCostumes();
void RegisterIdentity();
