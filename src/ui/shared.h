#pragma once

// The panels, widgets and confirmations that all features share. Call it before anything is shown.
void RegisterShared();

// Its pieces.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
void RegisterQuantityDialog();
void AddItemConfirmations();
void AddSocialConfirmations();
