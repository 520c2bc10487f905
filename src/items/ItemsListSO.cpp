/*
 * Describes Items under the name that data files use.
 */
#include "items/ItemsListSO.h"

void ItemsListSO::Describe(Type<ItemsListSO>& type) { type.Field("Items", &ItemsListSO::Items); }
