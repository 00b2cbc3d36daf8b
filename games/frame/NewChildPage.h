#pragma once

#include <memory>

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/frame/ChildStore.h"

namespace App {

// Makes a new child: its name, its age, and what else the game lets it choose, which GameLook puts
// on the page. "Done" makes it a real one, saves it and sends it. Each name is taken once.
//
//     pages.Open([&](Box& page) { page.Put<NewChildPage>(Fill()).Finished.Add(this, &Menu::ShowChildren); });
class NewChildPage final : public Widget {
public:
    Event<> Finished;  // also without a new child

    void OnCreated() override;

private:
    void DrawFace();
    // Asks first whether to keep what was typed or chosen.
    void Leave();
    void Answer(PopupAnswer answer);
    void Done();
    static void Refuse(InputField& field, Wording reason);

    const ChildStore::Hold hold;
    std::unique_ptr<GameChild> child = ChildStore::Instance()->MakeChild();
    bool hasNewLook = false;
    InputField* name = nullptr;
    InputField* age = nullptr;
    Box* circle = nullptr;
    Ref<GameObject> face;
};

}  // namespace App
