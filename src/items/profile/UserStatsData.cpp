/*
 * Registers the experience total under the name that saves use for it.
 */
#include "items/profile/UserStatsData.h"

void UserStatsData::Describe(Type<UserStatsData>& type) { type.Field("Expirience", &UserStatsData::Expirience); }
