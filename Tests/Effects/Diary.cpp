/*
 * Lets events in a scene call Write by its name.
 */
#include "Tests/Effects/Diary.h"

DESCRIBE(Diary, OPERATIONS(Write))
