/*
 * Builds mailto links. Subject and body are encoded, since a bare "&" in them would begin another
 * field; the address goes in as it is, for feedback from the text tables.
 */
#include "app/shell/MailLink.h"

#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/device/Phone.h"
#include "engine/net/HttpClient.h"

namespace App {

std::string MailLink(std::string_view address, std::string_view subject, std::string_view body) {
    return "mailto:" + std::string(address) + "?subject=" + EncodePathPart(subject) + "&body=" + EncodePathPart(body);
}

std::string FeedbackMailLink() {
    const std::string& product = Services::Current().Phone.Description().ProductName;
    return MailLink(Text("_ContactEmailAddress_Feedback"), product + " Feedback");
}

}  // namespace App
