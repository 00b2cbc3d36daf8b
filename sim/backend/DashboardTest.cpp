/*
 * Tests signing up and logging in through the dashboard, on an empty temporary folder. Dashboard
 * and KidsService share that folder, and the account made by SignUp is the one that Answer then
 * checks passwords against.
 */
#include "sim/backend/Dashboard.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"

namespace Sim {
namespace {

TEST(Dashboard, LetsInWhoHasSignedUp) {
    const Engine::TemporaryFolder temporary;
    Engine::DataFolder folder(temporary.Path());
    // Not named again below, but code that asks for the time through Loop::Current needs one to
    // exist.
    Engine::Loop loop;
    KidsService kids(folder);
    Dashboard dashboard(folder, kids);
    const auto call = [](std::string path, std::string body) {
        return Call({.Method = Engine::HttpRequest::Kind::Post, .Url = std::move(path), .Body = std::move(body)});
    };
    const Call form = call("/api/authenticate/register", R"({"first_name":"Ada","last_name":"Moore",)"
                                                         R"("email":"ada@example.org","password_input":"secret7"})");
    EXPECT_EQ(dashboard.SignUp(form).Body, R"({"response": "success"})");
    // The same form again: the address is taken now, which has to be told apart from a form with
    // nothing in it.
    EXPECT_EQ(dashboard.SignUp(form).Body, R"({"response": "email exists"})");
    EXPECT_EQ(dashboard.SignUp(call("", "{}")).Body, R"({"response": "failure"})");

    const auto logIn = [&](std::string password) {
        return dashboard
            .Answer(call("/dashboard/authenticate",
                         R"({"login_email":"ada@example.org","login_password":")" + password + R"("})"))
            .Body;
    };
    EXPECT_EQ(logIn("secret7"), R"({"response": "success"})");
    EXPECT_EQ(logIn("secret8"), R"({"response": "failure"})");
}

}  // namespace
}  // namespace Sim
