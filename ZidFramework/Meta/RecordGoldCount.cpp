/*
 * Each enabling overwrites the balance stored under Key, so just the latest one remains.
 */
#include "ZidFramework/Meta/RecordGoldCount.h"

#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(RecordGoldCount)

void RecordGoldCount::OnEnabled() { Store(Key, CurrencyController::Instance->GetCurrentCurrency()); }
