#pragma once

#include "engine/data/Type.h"

// How the values of Ref fields are found, set and written. All Ref<T> share one layout.
namespace engine {

// Reads a path or an asset key. See Reading for where paths start.
void ReadReference(const Kind& kind, void* to, const Value& from, const Reading& reading);
Value WriteReference(const void* from);  // an asset's key; null for anything else

Referable* TargetOf(const void* ref);
// The target must be what the kind wants, or null; false when it isn't.
bool SetReference(const Kind& kind, void* ref, Referable* target);

// What an event's call names: the object, or its component that has the operation. Null when there is none, with a
// message.
Referable* FindCallTarget(const Value& target, std::string_view operation, const Reading& reading);

void ReadCalls(class SceneCalls& calls, const Value& from, const Reading& reading);
void MoveCalls(SceneCalls& calls, Referable* (*map)(void* context, Referable* old), void* context);

// The paths of everything below an object, from it, for "did you mean".
std::vector<std::string> PathsBelow(const Object& object);

}  // namespace engine
