#include "ZidFramework/Play/StepView.h"

DESCRIBE(StepView, FIELDS(Controller, NextButton, ResetButton))

void StepView::Initialize() {
  NextButton->OnClick.AddListener({this, [this] { Controller->Next(); }});
  if (ResetButton) ResetButton->OnClick.AddListener({this, [this] { Controller->ReportReset(); }});
}
