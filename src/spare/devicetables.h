#pragma once

class CsvManager;

// Replaces the table of passive skills by the one for iOS, where some of these skills are
// different.
void ReLoadData(CsvManager& tables);
