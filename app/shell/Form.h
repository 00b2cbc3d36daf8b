#pragma once

#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace App {

// Fills a page from top to bottom. Whatever does not fit is reached by scrolling.
//
//     Form form(page);
//     form.PutText(Key("_SettingsPage_Language_IntroText"));
//     InputField& email = form.PutField(Key("_EMAIL"), InputField::Kind::Email);
//     PutButton(form, form.Next(120), Key("_SettingsPage_Account_UpdateButton"));
class Form {
public:
    explicit Form(Engine::Ground page);
    operator Engine::Ground() const { return view.Content(); }

    // The place for what comes next, as wide as the page or as told.
    Place Next(float height, float width = 0);
    void Skip(float height) { Advance(height); }
    float Spacing = 24;  // after each
    // All that was put so far.
    float GetHeight() const { return used + 20; }

    Label& PutText(Wording text, const TextStyle& style = Texts::Body);
    InputField& PutField(Wording placeholder, InputField::Kind kind = InputField::Kind::Text);
    // Two fields, in the order in which people say their names.
    void PutNames(InputField*& first, InputField*& last);
    // With an eye that shows what is typed.
    InputField& PutPassword(Wording placeholder);
    // Says what is wrong.
    Label& PutMessage();
    Button& PutLink(Wording text);

    ScrollView& GetView() const { return view; }

private:
    void Advance(float height);

    ScrollView& view;
    const float width;
    const float margin;
    float used = 10;
};

// Scrolls to a part of a form, such as what it says, and to the button below.
void BringIntoView(const Widget& part);

// One of a list of things to choose from: a sign, a text, and how it stands.
struct ListRow {
    Button& Touch;
    Image& Ground;
    Image& Sign;
    Label& Text;
    Label& State;
};
ListRow PutListRow(Form& form, std::string_view sign, Wording text);

// A sign of the settings, in colours for families and in lines for adults.
Sprite GetSign(std::string_view name);
Image& PutSign(Ground ground, const Place& at, std::string_view name);

}  // namespace App
