/*
 * Opens form after form in one simulated world, types into each field and checks that Enter alone
 * leads on to the next and at last presses the sending button. A FormCase tells how to build a
 * page and which taps lead to its form; FillByKeyboard() builds it under a root of its own, fills
 * it in and destroys that root again. Account, child and brush outlive a form, so the order of
 * steps within a test matters. The fixtures differ in edition and screen size.
 */
#include <gmock/gmock.h>

#include <functional>

#include "app/account/BackendTest.h"
#include "app/account/RegistManager.h"
#include "app/menu/InsurancePage.h"
#include "app/profiles/MXNameEditor.h"
#include "app/profiles/ProfileSelectUI.h"
#include "app/settings/UserDetailsPage.h"
#include "app/shell/AgeGate.h"
#include "app/shell/AppCanvas.h"
#include "engine/core/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Sender.h"
#include "games/frame/DashboardSignUp.h"
#include "games/frame/EmailCapture.h"
#include "games/frame/NewChildPage.h"
#include "program/Rooms.h"

namespace App {
namespace {

struct FormCase {
    const char* Name;
    std::function<void(Box& page)> Build;
    // Texts tapped in this order, with a second after each, before any button is counted or any
    // field is filled.
    std::vector<const char*> Openers = {};  // what leads to it
    // Decides the expected count of sendings: one if true, none if false, even though Enter has
    // gone through the fields.
    bool IsReady = true;                    // otherwise it wants more than typing
};

// Turns a widget type into a plain function that fits FormCase::Build, so a case can name
// Put<RegistManager> without a lambda. Values have to be compile-time constants; arguments made at
// run time need a lambda.
template <typename T, auto... Values>
void Put(Box& page) {
    page.Put<T>(Fill(), Values...);
}

// OnStart() uses the pointer that OnCreated() sets, so it relies on running second.
struct ChildrenPage final : Widget {
    void OnCreated() override { children = &Put<ProfileSelectUI>(Fill()); }
    void OnStart() override { children->ShowProfileSelect(); }

    ProfileSelectUI* children = nullptr;
};

struct BrushPage final : Widget {
    void OnCreated() override { name = &Put<MXNameEditor>(Along(Anchor::Bottom, 200)); }
    void OnStart() override { name->SetEditing(true); }

    MXNameEditor* name = nullptr;
};

class FormsTest : public BackendTest {
protected:
    explicit FormsTest(std::string edition = "Zenda Molarix", int width = 720, int height = 1280)
        : BackendTest({.Edition = std::move(edition),
                       .Rooms = Rooms(),
                       .Screen = {.Width = width, .Height = height, .IsHidden = true}}) {}

    // A form is left by Enter, from the first field to the last, with all that was typed.
    void FillByKeyboard(const FormCase& form) {
        SCOPED_TRACE(form.Name);
        GameObject& root = world.Runtime.Scene.Build(
            nullptr, [&](GameObject& scene) { AddCanvas(scene, Cover::Hud).Put<PageStack>(Fill()).Open(form.Build); });
        world.Wait(1s);
        for (const char* opener : form.Openers) {
            visitor.Tap(opener);
            world.Wait(1s);
        }

        int sent = 0;
        // This has to follow the openers, as only buttons active by now are visited. The handler
        // refers to the local count and must not run after this method has returned.
        root.ForEachActive<Button>([&](Button& button) {
            if (button.Object().Get<Engine::Sender>() != nullptr)
                button.Clicked.Add(&world.Runtime.Scene, [&sent] { ++sent; });
        });
        const auto focused = [this] { return world.Runtime.Input.GetFocus(); };
        // Does nothing if a field has the focus already. If 40 stops reach none, the loop below is
        // skipped and the check for typed fields fails.
        for (int stops = 0; stops < 40 && focused() == nullptr; ++stops) visitor.Press(KeyCode::Tab);
        std::vector<std::pair<InputField*, std::string>> typed;
        // The count is looked at before the focus, so nothing is typed into a field that keeps the
        // focus after sending.
        while (InputField* field = sent == 0 ? focused() : nullptr) {  // a refusal leads back to a field
            const auto kind = field->GetKind();
            const std::string text = kind == InputField::Kind::Email    ? "ida@example.org"
                                     : kind == InputField::Kind::Number ? "1985"
                                                                        : "ida";
            // Typing then replaces what a field already holds, which matters when a refusal leads
            // back to it.
            visitor.Press(KeyCode::SelectAll);
            visitor.Type(text);
            // A field keeps no more than its limit: with 2, "1985" is expected as "19". A limit of
            // 0 means none.
            typed.emplace_back(field, text.substr(0, field->MostCharacters > 0 ? field->MostCharacters : text.size()));
            // Earlier fields are compared again each time, which shows whether moving on has lost
            // their text. Case is ignored, so "Ida" passes for "ida".
            for (const auto& [known, expected] : typed) EXPECT_EQ(ToLower(known->GetText()), expected);
            visitor.Press(KeyCode::Enter);
        }
        EXPECT_FALSE(typed.empty());
        EXPECT_EQ(sent, form.IsReady ? 1 : 0);
        world.Wait(10s);
        root.Destroy();
        visitor.TapAt({20, 20});  // what it has answered
        world.Wait(1s);
    }

    // The base class is constructed before this member, so its world exists when the reference is
    // bound.
    const Visitor& visitor = world.Visitor;
};

TEST_F(FormsTest, EnterLeadsThroughAFormAndSendsIt) {
    FillByKeyboard({"sign up", Put<RegistManager>});
    SignUp();
    AddChild("Mia");
    FillByKeyboard({"log in", Put<RegistManager>});
    FillByKeyboard({"forgotten", Put<RegistManager>, {"Forgotten your password?"}});
    // The long form must end with nothing sent, while the short one, a further tap away, must be
    // sent once.
    FillByKeyboard({"long form of a child", Put<ChildrenPage>, {"New"}, false});
    FillByKeyboard({"short form of a child", Put<ChildrenPage>, {"New", "Fewer questions"}});
    FillByKeyboard({"gate for parents", [](Box& page) { page.Put<AgeGate>(Fill()).Ask({}); }});
    FillByKeyboard({"account", Put<UserDetailsPage>});
    world.TakeBrush();
    account().AddMolarixDefaultName(world.Sdk.GetSerial(1));
    FillByKeyboard({"name of a brush", Put<BrushPage>, {"RenameBrush"}});
}

struct GameFormsTest : FormsTest {
    GameFormsTest() : FormsTest("Glimmora Dance", 960, 540) {}
};

TEST_F(GameFormsTest, EnterLeadsThroughAFormAndSendsIt) {
    visitor.Tap("First name");
    // Nothing is typed here, so Enter has to pass through empty fields and end in a refusal.
    for (int field = 0; field < 5; ++field) visitor.Press(KeyCode::Enter);
    visitor.WaitFor("Please fill in all fields.");  // which stands below what is shown at first
    SignUp();
    world.Open(AppState::Dance);
    world.Wait(5s);
    FillByKeyboard({"child", Put<NewChildPage>});
    FillByKeyboard({"dashboard", Put<DashboardSignUp>});
    FillByKeyboard({"address", [](Box& page) { page.Put<EmailCapture>(Fill(), "Dance_"); }});
}

struct AdultFormsTest : FormsTest {
    AdultFormsTest() : FormsTest("Molarix Adults") {}
};

TEST_F(AdultFormsTest, EnterLeadsThroughAFormAndSendsIt) {
    FillByKeyboard({"sign up", Put<RegistManager>});
    FillByKeyboard({"insurance", Put<InsurancePage>});
}

}  // namespace
}  // namespace App
