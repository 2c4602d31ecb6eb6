#pragma once

#include "Engine/Content/Asset.h"

// They hold nothing: content refers to them by type.
class AvatarAnimeRaceDummySO : public engine::DataAsset {
  ASSET(AvatarAnimeRaceDummySO, engine::DataAsset)
};
class LeapOfFaithPolygonColliderSOReplacement : public engine::DataAsset {
  ASSET(LeapOfFaithPolygonColliderSOReplacement, engine::DataAsset)
};
