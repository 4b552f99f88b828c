#pragma once

// The panels that all features share. Call it before any other panel is opened.
void RegisterShared();

// Its pieces.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
