#include "ZidFramework/Components/EmptyDataAssets.h"

DESCRIBE(AvatarAnimeRaceDummySO)
DESCRIBE(LeapOfFaithPolygonColliderSOReplacement)
