#pragma once

#include "app/shell/Namespace.h"

// Brings people to the page of the phone's settings where they can put right what keeps a brush
// from connecting. A phone without that page shows a more general one.
//
// No page calls them at present.
namespace App::AndroidFunctions {

void OpenAppSettings();
void OpenSettings();
void OpenLocationSettings();
void OpenBluetoothSettings();

}  // namespace App::AndroidFunctions
