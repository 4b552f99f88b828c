/*
 * Declares the function that registers the feature's windows, and its helpers.
 */
#pragma once

void RegisterCultivation();

// Called by RegisterCultivation.
void RegisterProInfo();
void RegisterShengji();
void RegisterCostumes();
void RegisterIdentity();
