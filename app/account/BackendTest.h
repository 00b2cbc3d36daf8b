/*
 * Gives tests a running app with a simulated backend, and turns the client's answers, which come
 * later, into plain return values. The constructor brings the app up, Ask sends a request and runs
 * the loop until its answer is there, and SignUp and AddChild use Ask to prepare a family. All of
 * them share one world, whose time passes only while a test lets it run.
 */
#pragma once

#include <gmock/gmock.h>

#include <optional>

#include "app/account/Account.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "sim/world/World.h"

namespace App {

// An app that has come up, with the whole backend behind it.
class BackendTest : public testing::Test {
protected:
    explicit BackendTest(Sim::WorldOptions options = {.Rooms = {AddAccount}}) : world(std::move(options)) {
        // The account must exist before anything calls account(), which dereferences the instance
        // unchecked.
        world.Runtime.Loop.RunUntil([] { return UserAccount::Instance() != nullptr; });
        world.Wait(5s);
    }

    // What the backend answers: Ask<int>([&](auto answer) { backend.SendNuboTokens(3, answer); })
    template <typename T, typename Request>
    Reply<T> Ask(Request request) {
        struct Asker final : Component {
            std::optional<Reply<T>> Answer;
            void Take(const Reply<T>& reply) { Answer = reply; }
        };
        // A Receiver needs an object and one of its methods, so each question gets a small
        // component of its own in the scene.
        Asker& asker = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> Asker& { return root.Add<Asker>(); });
        request(Receiver(&asker, &Asker::Take));
        EXPECT_FALSE(asker.Answer) << "Answers never come before the call returns";
        // An answer may never come, for example when the client takes a refusal for a login that
        // has run out. After a minute the test then gets a failure instead of hanging.
        world.Runtime.Loop.RunUntil([&asker] { return asker.Answer.has_value(); }, 1min);
        const Reply<T> reply = asker.Answer.value_or(Failure{Failure::Reason::Other, "no answer at all"});
        // The reply was copied above, because the answer goes with its component.
        asker.Object().Destroy();
        return reply;
    }

    static SignUpJson NewFamily(std::string email = "ada@example.org") {
        return {.first_name = "Ada",
                .last_name = "Moore",
                .email = std::move(email),
                .molarix_id = {"123456789"},
                .password_input = "secret7",
                .phoneNumber = "00000000000000",
                .country = "GB",
                .has_agreed_to_terms = true};
    }
    // A family that is signed in.
    void SignUp(std::string email = "ada@example.org") {
        const Reply<AccountInfo> reply =
            Ask<AccountInfo>([&](auto answer) { backend().UserRegisterAccount(NewFamily(email), answer); });
        ASSERT_TRUE(reply.Value()) << reply.Failure().Text;
        // Ask has taken the answer in place of the app's own page, so the account has to be told
        // here.
        account().SetUserAccountLoginData(*reply.Value());
        world.Wait(1s);
    }
    // Needs a family that is signed in. The account gets the whole list of profiles from the
    // answer.
    void AddChild(std::string name) {
        const auto reply = Ask<std::vector<ProfileInfo>>(
            [&](auto answer) { backend().EditProfile(name, {.profile_birthday = "2020-02-03"}, answer); });
        ASSERT_TRUE(reply.Value());
        account().ProfileInfoResponse(reply);
    }

    static MolarixAPIHandler& backend() { return *MolarixAPIHandler::Instance(); }
    static UserAccount& account() { return *UserAccount::Instance(); }

    Sim::World world;
};

}  // namespace App
