/*
 * Gives a gate, whenever it is enabled, the next picture and label from the set with its ID,
 * either in order or shuffled. The sets remember how far they have come, so gates that share an ID
 * take turns through the same list.
 */
#include "Games/Quarnovex/QuarnovexGates.h"

#include <algorithm>

#include "Engine/Platform/Log.h"

using namespace engine;
using QuarnovexGateSingleData = QuarnovexGateData::QuarnovexGateSingleData;
using QuarnovexGateDataSet = QuarnovexGateData::QuarnovexGateDataSet;

DESCRIBE(QuarnovexGateSingleData, FIELDS(ID, Sprite))
DESCRIBE(QuarnovexGateDataSet, FIELDS(ID, UseRandomSampling, SpriteList))
DESCRIBE(QuarnovexGateData, FIELDS(_dataSetList))
DESCRIBE(QuarnovexGateDataController, FIELDS(_dataId, _spriteRenderer, _text))

const QuarnovexGateSingleData* QuarnovexGateDataSet::GetNextData() {
  const int count = static_cast<int>(SpriteList.size());
  if (count == 0) return nullptr;
  // The remainder starts the list again: with 3 entries, the fourth call is back at index 0.
  return &SpriteList[UseRandomSampling ? _bag.Draw(count) : _currentIndex++ % count];
}

const QuarnovexGateSingleData* QuarnovexGateData::GetDataForID(const std::string& id) {
  // An empty set doesn't end the search, as a later one may have the same ID.
  for (QuarnovexGateDataSet& set : _dataSetList)
    if (set.ID == id)
      if (const QuarnovexGateSingleData* data = set.GetNextData()) return data;
  // Gates may ask again each time they are enabled, so an ID is logged only once.
  if (std::find(_missing.begin(), _missing.end(), id) == _missing.end()) {
    LogError("No gate data with ID \"", id, "\"");
    _missing.push_back(id);
  }
  return nullptr;
}

void QuarnovexGateDataController::OnEnabled() {
  const QuarnovexGateSingleData* data =
      QuarnovexGateData::Instance ? QuarnovexGateData::Instance->GetDataForID(_dataId) : nullptr;
  if (!data) return;
  if (_spriteRenderer) _spriteRenderer->Sprite = data->Sprite;
  if (_text) _text->Text = data->ID;
}
