#pragma once

class CsvManager;

// Reads the passive skills of the other kind of device.
void ReLoadData(CsvManager& tables);
