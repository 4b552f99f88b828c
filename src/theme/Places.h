#pragma once

class Brush;

// Places that pages are about. They stand in the room that the texts leave.

// Shelves with scrolls and books, by the light of a lamp.
void PaintLibrary(Brush& brush);
// A round door of stone in the rock, with chains and a charm on it.
void PaintSealedGate(Brush& brush);
// Stalls below tiled roofs.
void PaintMarketStreet(Brush& brush);
// The eight trigrams in a ring, with room for a sign in their middle.
void PaintTrigrams(Brush& brush);
