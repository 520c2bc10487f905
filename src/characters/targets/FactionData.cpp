/*
 * Lists the fields of a faction, private ones included, and of the asset that holds one, under
 * fixed names.
 */
#include "characters/targets/FactionData.h"

void FactionData::Describe(Type<FactionData>& type) {
  type.Field("Name", &FactionData::Name);
  type.Field("_factionId", &FactionData::_factionId);
  type.Field("_enemyFractions", &FactionData::_enemyFractions);
}

void FactionDataSO::Describe(Type<FactionDataSO>& type) { type.Field("Faction", &FactionDataSO::Faction); }
