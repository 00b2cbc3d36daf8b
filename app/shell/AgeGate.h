#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/scene/Receiver.h"
#include "engine/ui/Widget.h"

namespace Engine {
class InputField;
}

namespace App {

// Asks for the year of birth before a child gets to what is meant for parents.
class AgeGate final : public Widget {
public:
    // Whoever asks while the gate is open gets the same answer: whether a grown-up has answered.
    void Ask(Receiver<bool> answered);
    bool IsOpen() const { return bool(sheet); }
    void Refuse();

    // Of a grown-up who may still be alive.
    static bool IsValidYear(int year, int present) { return year <= present - 18 && year >= present - 150; }

private:
    void Build();
    void CheckAge();
    void Answer(bool isAdult);
    Task<> ShakeAndClose();

    std::vector<Receiver<bool>> waiting;
    Ref<GameObject> sheet;
    Box* panel = nullptr;
    InputField* field = nullptr;
};

}  // namespace App
