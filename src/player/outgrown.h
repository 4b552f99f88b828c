/*
 * Declares the check for gear that a stronger worn piece replaces.
 */
#pragma once

class InventoryItem;

bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn);
