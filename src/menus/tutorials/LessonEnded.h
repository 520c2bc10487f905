#pragma once

#include "Common.h"

// For reports: the player has learnt a lesson, or has skipped it. The lesson's name comes first.
inline Event<const std::string&, bool> LessonEnded;
