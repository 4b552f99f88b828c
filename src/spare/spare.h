/*
 * Offers a single entry point that needs no other header.
 */
#pragma once

void RegisterSpare();
