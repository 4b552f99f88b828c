#pragma once

class Brush;
class Layer;

// Paints a body that bursts into flakes and vanishes: a number of `fallPictures`, from 1.
void PaintFadingBody(Brush& brush, const Layer& body, int number, bool looksRight);
