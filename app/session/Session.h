#pragma once

namespace App {

class AppScenes;

// What brushing needs in every game: a brush that is connected, set up and up to date (MXConnectUI), a
// session with its clock, words and score (GameSessionManager), and what follows it.
void AddSession(AppScenes& app);

}  // namespace App
