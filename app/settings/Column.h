#pragma once

#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace App {

// Fills a page from top to bottom. Whatever does not fit is reached by scrolling.
//
//     Column column(page);
//     column.PutText(Key("_SettingsPage_Language_IntroText"));
//     PutButton(column, column.Next(120), Key("_SettingsPage_Account_UpdateButton"));
class Column {
public:
    explicit Column(Engine::Ground page);
    operator Engine::Ground() const { return view.Content(); }

    // The place for what comes next, as wide as the page or as told.
    Place Next(float height, float width = 0);
    void Skip(float height) { Advance(height); }
    Label& PutText(Wording text, const TextStyle& style = Texts::Body);

    ScrollView& GetView() const { return view; }

private:
    static constexpr float Spacing = 24;

    void Advance(float height);

    ScrollView& view;
    const float width;
    const float margin;
    float used = 10;
};

// One of a list of things to choose from: a sign, a text, and how it stands.
struct ListRow {
    Button& Touch;
    Image& Ground;
    Image& Sign;
    Label& Text;
    Label& State;
};
ListRow PutListRow(Column& column, std::string_view sign, Wording text);

// A sign of the settings, in colours for families and in lines for adults.
Sprite GetSign(std::string_view name);
Image& PutSign(Ground ground, const Place& at, std::string_view name);

// Tells the makers of a button, where they ask for it.
void LogSettingsButton(std::string_view button, std::string_view subPage);

}  // namespace App
