/*
 * Loads passiveSkillData, and no other table, from its file under iosData.
 */
#include "spare/devicetables.h"

#include "config/csvmanager.h"
#include "config/skill.h"
#include "config/tablefile.h"

void ReLoadData(CsvManager& tables) {
  config::TableFile::Load(tables.passiveSkillData, tables.PathOf("iosData/passiveSkillData"));
}
