#include "ZidFramework/Core/TestBridgeBase.h"

DESCRIBE(TestBridgeBase, FIELDS(UseComboKeyForActivation, ComboKeyForActivation))
