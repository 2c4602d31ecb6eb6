/*
 * Two timetables turn the level's lists of customers and chores into requests as time passes, and
 * the store supplies the exit and random points to stand on. The schedules only announce;
 * listeners decide whether a request is acted on. Their lists also give the counts from which a
 * level's amount of work is summed up.
 */
#include "Games/RozadOdodovu/RozadOdodovuLevel.h"

#include "Engine/Navigation/Navigation.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RozadOdodovuLevelCameraData, FIELDS(CameraOrthoSize))
DESCRIBE(RozadOdodovuLevelCustomerData::CustomerData, FIELDS(EntranceTime, ActivityList))
DESCRIBE(RozadOdodovuLevelCustomerData, FIELDS(_customerDataList))
DESCRIBE(RozadOdodovuLevelTaskData::TaskData, FIELDS(Category, ActivationTime))
DESCRIBE(RozadOdodovuLevelTaskData, FIELDS(_taskDataList))
DESCRIBE(RozadOdodovuStoreContentController, FIELDS(ExitTransform, _transformRectsForRandomPointList),
         OPERATIONS(CacheNewRandomNavmeshPoint))

int RozadOdodovuLevelCustomerData::GetActivityIDCount(const std::string& id) const {
  int count = 0;
  // Repeated visits count separately: one list with the category twice and another with it once
  // give 3.
  for (const CustomerData& customer : _customerDataList)
    count += static_cast<int>(std::ranges::count(customer.ActivityList, id));
  return count;
}

void RozadOdodovuLevelCustomerData::OnFrame() {
  // An entry is announced in the frame whose span holds its time, start included and end excluded,
  // so one at 0 seconds comes in the first frame.
  _timetable.Advance(_customerDataList, &CustomerData::EntranceTime,
                     [this](const CustomerData& entry) { OnCustomerRequested.Invoke(entry); });
}

void RozadOdodovuLevelTaskData::OnFrame() {
  _timetable.Advance(_taskDataList, &TaskData::ActivationTime,
                     [this](const TaskData& entry) { OnTaskRequested.Invoke(entry.Category); });
}

Vector3 RozadOdodovuStoreContentController::GetRandomNavmeshPoint() const {
  if (_transformRectsForRandomPointList.empty()) {
    LogError("The store has no boxes for random points");
    return ExitTransform->GetPosition();
  }
  const Ref<Transform> box = ListUtilityZid::GetAtRandomIndex(_transformRectsForRandomPointList);
  Vector3 point = box->GetPosition() + box->GetLocalScale() * Random::Range(-0.5f, 0.5f);
  // The height is that of the box's centre, whatever its vertical scale.
  point.y = box->GetPosition().y;
  constexpr float kAnywhere = 10000;  // metres
  // If the navigation finds nothing, the unadjusted point is returned.
  return Navigation::FindNearest(point, kAnywhere).value_or(point);
}

void RozadOdodovuStoreContentController::OnDrawLines() {
  Lines::Keep(_lastRandomPoint, _lastRandomPoint + Vector3::Up * 5, Color::Red);
}
