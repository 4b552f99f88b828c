/*
 * Registers the tutorial panels; RegisterGuides already calls RegisterNewcomers itself.
 */
#pragma once

void RegisterGuides();
void RegisterNewcomers();
