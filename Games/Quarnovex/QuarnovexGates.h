#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Singleton.h"
#include "ZidFramework/Core/Utilities.h"

// What stands on the gates: sets of pictures with their labels. Going through them goes on from level to level.
class QuarnovexGateData : public engine::Component {
 public:
  struct QuarnovexGateSingleData {
    std::string ID;  // the label
    engine::Ref<engine::Sprite> Sprite;
    RECORD(QuarnovexGateSingleData)
  };

  struct QuarnovexGateDataSet {
    std::string ID;
    bool UseRandomSampling = false;  // each entry comes once before any comes again
    std::vector<QuarnovexGateSingleData> SpriteList;

    const QuarnovexGateSingleData* GetNextData();  // none if the set is empty
    RECORD(QuarnovexGateDataSet)

   private:
    int _currentIndex = 0;
    ShuffleBag _bag;
  };

  inline static engine::Singleton<QuarnovexGateData> Instance;

  const QuarnovexGateSingleData* GetDataForID(const std::string& id);  // none, and a line in the log, if there is none

 private:
  std::vector<QuarnovexGateDataSet> _dataSetList;
  std::vector<std::string> _missing;  // sets that the log has heard of
  COMPONENT(QuarnovexGateData, engine::Component)
};

// Shows the next picture and label of a set on its gate.
class QuarnovexGateDataController : public engine::Component {
 public:
  void OnEnabled() override;

 private:
  std::string _dataId;
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  engine::Ref<engine::RichLabel> _text;
  COMPONENT(QuarnovexGateDataController, engine::Component)
};
