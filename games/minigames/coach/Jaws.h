#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/net/Json.h"
#include "sdk/facade/BrushArea.h"

namespace App {

using Molarix::Mobile::UIKit::BrushArea;

// Where something of an area lies in the picture of the jaws: in hundredths of a unit from its
// middle.
struct AreaPlace {
    std::string picture;
    std::vector<float> at;
    std::vector<std::vector<float>> germs;
    std::vector<std::vector<float>> brush;  // between these its bristles move
    float turn = 0;
    bool flip = false;
};
JSON_RECORD(AreaPlace, picture, at, germs, brush, turn, flip)

struct JawPlaces {
    std::map<std::string, AreaPlace> front;  // outer sides and chewing surfaces
    std::map<std::string, AreaPlace> back;   // inner sides and chewing surfaces

    static JawPlaces Read();
};
JSON_RECORD(JawPlaces, front, back)

// The mouth that is being cleaned, seen from outside or from inside. The area in turn is lit;
// bacteria sit on it and go, one by one, with the stains.
class Jaws final : public Component {
public:
    // As far as it is clean already, its bacteria have gone.
    void ShowArea(BrushArea area, float cleanBefore);
    void SetCompletion(BrushArea area, float completion);
    // For 2 s, to say what comes next.
    void Flash(BrushArea area);
    // Its bacteria make fun of a brush that isn't there.
    void Tease(bool tease) { isTeasing = tease; }
    void Flip() { ShowView(1 - view); }
    bool IsFrontShown() const { return view == 0; }

    // How the brush lies on an area, in the world.
    struct BrushWay {
        Vector2 From;
        Vector2 To;
        float Turn;
        bool IsFlipped;
    };
    BrushWay GetBrushWay(BrushArea area) const;

    Event<Vector2> GermGone;  // from there

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Area {
        SpriteRenderer* Light;
        SpriteRenderer* Stains;
    };
    struct Germ {
        SpriteRenderer* Body;
        int Kind;
        float DyingSeconds = -1;  // below 0 it lives
    };

    void PutView(int index, const char* picture, const std::map<std::string, AreaPlace>& own);
    void ShowView(int index);
    const AreaPlace& PlaceOf(BrushArea area) const;
    void PutGerms(const AreaPlace& place);
    void MoveGerm(Germ& germ);
    // Whether it has to go when so much is clean.
    bool IsOver(std::size_t germ, float share) const;

    JawPlaces places;
    std::array<GameObject*, 2> views{};
    std::array<std::map<std::string, Area>, 2> areas;
    int view = 0;
    std::string lit;
    float completion = 0;
    std::string flashing;
    float flashSeconds = 0;
    std::vector<Germ> germs;
    bool isTeasing = false;
    float time = 0;
};

}  // namespace App
