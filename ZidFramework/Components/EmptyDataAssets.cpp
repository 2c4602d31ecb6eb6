/*
 * Describes two data asset types, and lists no fields for either.
 */
#include "ZidFramework/Components/EmptyDataAssets.h"

using namespace engine;

DESCRIBE(AvatarAnimeRaceDummySO)
DESCRIBE(LeapOfFaithPolygonColliderSOReplacement)
