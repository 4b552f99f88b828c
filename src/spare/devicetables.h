#pragma once

class CsvManager;

// Replaces the table of passive skills by the one for iOS, which differs in some of them.
void ReLoadData(CsvManager& tables);
