#pragma once

#include <array>
#include <vector>

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/pet/HeldTool.h"

namespace Engine {
class SoundSource;
}

namespace App {

class Derizoduve_AccessoriesScript;
class PetRoom;

// The bath: scrub the mud off, rinse the soap away, rub the pet dry. Each of the three makes it cleaner for good,
// whether the rest follows or not.
class Derizoduve_BathGame final : public Widget {
public:
    static void Build(GameObject& root);

    void OnStart() override;
    void OnFrame() override;

private:
    enum class Stage { Scrub, RinseReady, Rinse, Drain, Dry, End };

    // How much rubbing a spot of mud still takes. It fades first, and a faint rest holds on a little longer.
    struct Dirt {
        Image* Picture = nullptr;
        float Left = 2.5f;
        float Alpha = 1;
        bool IsClean() const { return Left <= 0.5f; }
        bool Rub(float seconds);  // true when that has cleaned it
    };
    struct Foam {
        Image* Picture = nullptr;
        float X = 0;
        float Farthest = 0;
        float Spin = 0;
    };
    struct Soap {
        Image* Picture = nullptr;
        Vector2 Target;
    };

    void PutRoom();
    void PutTub();
    void PutNubo(bool isInTub);
    void PutDirt();
    void PutWater();
    void PutTools();
    Image& PutHint(Image& tool, const char* key);

    void Scrub(float seconds);
    void AnnounceRinceReady();
    void StartRincing();
    void Rince(float seconds);
    void StopRincing();
    void Drain(float seconds);
    void StartDrying();
    void Dry(float seconds);
    void FinishDrying();
    void Twinkle(float seconds);
    void MoveFoam(float seconds);
    void MoveDrops(std::vector<Image*>& drops, float speed, float lowest);

    void EndScreenPopupResult(PopupAnswer answer);
    void ShowEyes(bool areOpen);
    void Hear(const char* name);
    static void GainHygiene(float amount);
    bool Touches(const HeldTool& tool) const;

    Stage stage = Stage::Scrub;
    float stageTime = 0;
    Ref<GameObject> nubo;
    Derizoduve_AccessoriesScript* figure = nullptr;
    Box* behindTub = nullptr;
    Image* tub = nullptr;
    Box* foamBox = nullptr;
    std::vector<Foam> bubbles;
    std::array<Dirt, 5> dirt;
    Box* soapBox = nullptr;
    std::vector<Soap> soap;
    float untilSoap = 0.5f;
    Button* tap = nullptr;
    Image* stream = nullptr;
    std::vector<Image*> waterdrops;
    std::vector<Image*> dryingwaterdrops;
    std::vector<Vector2> dropStarts;
    float countdowndrying = 7;
    float untilDrop = 1;
    std::vector<Image*> starsEnding;
    HeldTool loofah;
    HeldTool towel;
    std::array<Image*, 3> hints{};  // of the loofah, the tap and the towel
    GenericPopupController* endScreen = nullptr;
    SoundSource* sound = nullptr;
    const char* heard = nullptr;
};

}  // namespace App
