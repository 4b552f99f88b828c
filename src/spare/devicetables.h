#pragma once

class CsvManager;

// Replaces the table of passive skills by the one for iOS.
void ReLoadData(CsvManager& tables);
