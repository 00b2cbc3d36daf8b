#pragma once

#include <vector>

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/pet/HeldTool.h"
#include "games/pet/Rubbing.h"

namespace Engine {
class SoundSource;
}

namespace App {

class Derizoduve_AccessoriesScript;
class Derizoduve_BacteriaScript;

// The pet's teeth: a brush follows the finger, and ten bacteria have to go.
class Derizoduve_BrushControls final : public Widget {
public:
    static void Build(GameObject& root);

    void OnStart() override;
    void OnFrame() override;

private:
    void PutHead();
    void PutProgress();
    void StartButtonGame();
    void CloseTutorialPage();
    Task<> OpenMouthAnimation();
    Task<> SpawnBacteria();
    void BacteriumGone();
    void EndGame();
    void GameOverPopupResult(PopupAnswer answer);

    Derizoduve_AccessoriesScript* figure = nullptr;
    Box* mouthAnim = nullptr;
    Image* teethImage = nullptr;  // the dirt on them
    std::vector<Derizoduve_BacteriaScript*> bacteriaList;
    Slider* fillImage = nullptr;
    Label* percentagecompletetext = nullptr;
    Ref<GameObject> startPage;
    GenericPopupController* gameOverPopupControl = nullptr;
    SoundSource* burshAudioSource = nullptr;
    HeldTool brush;
    Rubbing rubbing{0.3f};
    bool startgame = false;
    int currentamount = 0;  // gone
    int score = 0;          // scrubbed clean; some may still be bursting
};

}  // namespace App
