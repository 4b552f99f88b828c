/*
 * Makes the fight pages known by name, so call it before opening them.
 */
#pragma once

void RegisterCombat();
