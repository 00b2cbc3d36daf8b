#pragma once

namespace App {

// After a round: says once that the phone has no room for it. It waits until there is some.
void TellIfPhoneIsFull();

}  // namespace App
