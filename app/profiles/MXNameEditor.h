#pragma once

#include <string>

#include "app/account/AccountInfo.h"
#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class InputField;
class Label;
}  // namespace Engine

namespace App {

// The name of the first player's brush, with a pen to change it. To be seen only while the parents
// are editing and the brush is there.
class MXNameEditor final : public Widget {
public:
    void SetEditing(bool isEditing);
    Event<> Done;  // the backend has answered to a new name

    void OnCreated() override;
    void OnFrame() override;

private:
    void Refresh();
    void ShowMXNameEditWindow();
    void SaveUpdatedMXName(const std::string& typed);
    void MXNameUpdateResult(const Reply<AccountInfo>& reply);

    bool isEditing = false;
    float sinceRefresh = 0;  // seconds
    Box* bar = nullptr;
    Label* name = nullptr;
    Ref<Box> window;
};

}  // namespace App
