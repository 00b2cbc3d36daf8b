#pragma once

#include <string>
#include <vector>

#include "app/account/AccountInfo.h"
#include "app/account/ProfileInfo.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Look.h"

namespace App {

class Form;

// Brushes remember what was brushed without the phone. Here parents say whose each brush is, and
// give it a name.
class OfflineMXDataManager final : public Widget {
public:
    void OnCreated() override { Setup(); }

private:
    void Setup();
    void PutBrush(Form& form, const std::string& id, const std::string& owner);

    void ReassignMolarix(const std::string& id, const std::string& child);
    void ChildRead(const Reply<ProfileInfo>& reply);
    void ReassignMolarixResult(const Reply<std::vector<ProfileInfo>>& reply);
    void FinishEditName(const std::string& id, const std::string& oldName, InputField& field);
    void MXNameUpdateResult(const Reply<AccountInfo>& reply);

    Box* page = nullptr;
    std::string reassigned;  // the brush, while its new owner is looked up
};

}  // namespace App
