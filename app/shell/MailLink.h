#pragma once

#include <string>
#include <string_view>

#include "app/shell/Namespace.h"

namespace App {

// Begins an e-mail in the phone's mail program, when it is opened.
std::string MailLink(std::string_view address, std::string_view subject, std::string_view body = {});

// The one about the app itself.
std::string FeedbackMailLink();

}  // namespace App
