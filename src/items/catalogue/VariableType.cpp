/*
 * Ties the component's value fields, and the type that goes with them, to their names in content.
 */
#include "items/catalogue/VariableType.h"

void VariableType::Describe(Type<VariableType>& type) {
  type.Field("ValueType", &VariableType::ValueType);
  type.Field("ValueI", &VariableType::ValueI);
  type.Field("ValueF", &VariableType::ValueF);
  type.Field("ValueS", &VariableType::ValueS);
}
