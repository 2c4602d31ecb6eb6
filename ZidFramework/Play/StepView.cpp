/*
 * Passes the buttons' clicks to whatever Controller is set at the time of the click.
 */
#include "ZidFramework/Play/StepView.h"

using namespace engine;

DESCRIBE(StepView, FIELDS(Controller, NextButton, ResetButton))

void StepView::Initialize() {
  NextButton->OnClick.AddListener({this, [this] { Controller->Next(); }});
  if (ResetButton) ResetButton->OnClick.AddListener({this, [this] { Controller->ReportReset(); }});
}
