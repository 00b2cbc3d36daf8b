#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Brings what children have reached to the backend, and takes back what that knows better.
//
// There is one post at a time for each child; what changes meanwhile goes out with the next. An
// answer that a change on the phone has overtaken is dropped.
class SessionUpload final : public SingleInstance<SessionUpload> {
public:
    // By the name that everybody sees. Without internet the next call catches up.
    static void Send(const std::string& child);
};

}  // namespace App
