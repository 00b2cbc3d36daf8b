#pragma once

#include <string>
#include <vector>

#include "app/account/BackendClient.h"
#include "app/account/ProfileInfo.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Tells what the backend knows of a child by now. Ask it before you change something of the child:
// another phone may have done so, too. Under an old name it would become a second child, and old
// answers of the parents would be sent back.
class ChildLookup final : public SingleInstance<ChildLookup> {
public:
    // By its name on this phone, which is brought up to date with all others. The loading ring shows
    // meanwhile.
    void Ask(const std::string& name, ReplyTo<ProfileInfo> receiver);

private:
    void OnFirstCreated() override;
    void OnSynced();
    void ChildrenRead(const Reply<std::vector<ProfileInfo>>& reply);

    std::string key;  // of the child, or its name if only the backend knows it; empty for nobody
    ReplyTo<ProfileInfo> answer;
};

}  // namespace App
