#pragma once

class Brush;

void PaintCavern(Brush& brush);  // a cave with a pool, which opens on the moon
void PaintLedge(Brush& brush);   // a slab of rock in the pool, for somebody to stand on
