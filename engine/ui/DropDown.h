#pragma once

#include <vector>

#include "engine/ui/TouchArea.h"
#include "engine/ui/Wording.h"

namespace Engine {

class Canvas;
class Label;

// Shows one of several options, and all of them in a list when it is touched.
class DropDown final : public TouchArea {
public:
    explicit DropDown(std::vector<Wording> options, int choice = 0) : options(std::move(options)), choice(choice) {}

    const std::vector<Wording>& GetOptions() const { return options; }
    void SetOptions(std::vector<Wording> replacement);
    int GetChoice() const { return choice; }
    // Tells who listens when this is a change.
    void Choose(int option);

    Event<int> Changed;

    // Writes the choice there.
    void ShowOn(Label& label);

    bool IsOpen() const { return bool(list); }
    void Open();
    void Close();

    void OnCreated() override;
    void OnDisabled() override { Close(); }

private:
    void Refresh();
    void BuildList(GameObject& root, const Canvas& outer);

    std::vector<Wording> options;
    int choice;
    Label* shown = nullptr;
    Ref<GameObject> list;
};

}  // namespace Engine
