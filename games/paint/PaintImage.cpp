/*
 * Cuts a picture's sheet into the shapes to be painted, following a table of places read from the
 * resources. Find looks the picture up in that table, takes one sprite per entry from the shared
 * sheet and turns pixels into units round the picture's middle. The same table gives the number of
 * chapters.
 */
#include "games/paint/PaintImage.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/graphics/Pictures.h"
#include "engine/net/Json.h"
#include "engine/storage/Resources.h"

namespace App {

namespace {

constexpr float PixelsPerUnit = 100;

// By picture: for each shape its side, its place on the sheet (x, y, width, height from the upper left)
// and the upper left corner of its place in the picture.
using Places = std::map<std::string, std::vector<std::vector<float>>>;

const Places& GetPlaces() {
    static Places places;
    static int revision = -1;
    if (std::exchange(revision, Resources::Current().GetRevision()) != revision) {
        // A missing text and one that can't be parsed both end as an empty table, which callers
        // see as a catalogue that isn't there.
        places =
            FromJson<Places>(Resources::Current().ReadText("pictures/paint/places").value_or("{}")).value_or(Places());
    }
    return places;
}

}  // namespace

std::string PaintImage::FolderOf(int number) {
    return fmt::format("paint/pictures/{:02}", number + 1);
}

PaintImage PaintImage::Find(int number) {
    PaintImage image;
    const std::string sheet = FolderOf(number) + "/parts";
    const auto places = GetPlaces().find(fmt::format("{:02}", number + 1));
    if (places == GetPlaces().end() || !Resources::Current().Find("pictures/" + sheet, {".svg"})) return image;
    const std::shared_ptr<const Picture> picture = GetPicture(sheet)->Picture;
    const float sheetHeight = picture->Size().Y;
    for (const std::vector<float>& place : places->second) {
        const Vector2 size{place[3], place[4]};
        // Places count down from the sheet's top, parts up from its bottom: on a sheet 1000 high,
        // a shape at y 200 with height 300 starts at 500.
        const Sprite part({.Name = sheet,
                           .Picture = picture,
                           .Part = {{place[1], sheetHeight - place[2] - size.Y}, size},
                           .PixelsPerUnit = PixelsPerUnit});
        // The lower left corner: 100 by 100 pixels placed at 0, 0 give -4.25, 5.5, so the shape's
        // top meets the picture's top at 6.5.
        const Vector2 corner{place[5] / PixelsPerUnit - Size.X / 2, Size.Y / 2 - (place[6] + size.Y) / PixelsPerUnit};
        image.Shapes.push_back({.Side = place[0] < 0 ? Direction::NONE : static_cast<Direction>(place[0]),
                                .Sprite = part,
                                .Area = {corner, size / PixelsPerUnit}});
    }
    return image;
}

bool PaintChapters::AreKnown() {
    return !GetPlaces().empty();
}

int PaintChapters::Count() {
    // Only full chapters count: 24 pictures make 6, and so do 27. Fewer than four still give 1.
    return std::clamp(static_cast<int>(GetPlaces().size()) / PicturesEach, 1, Most);
}

}  // namespace App
