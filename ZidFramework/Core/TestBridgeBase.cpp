/*
 * Describes the two combo key fields of TestBridgeBase by name.
 */
#include "ZidFramework/Core/TestBridgeBase.h"

using namespace engine;

DESCRIBE(TestBridgeBase, FIELDS(UseComboKeyForActivation, ComboKeyForActivation))
