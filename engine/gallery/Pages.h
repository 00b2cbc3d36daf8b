/*
 * Declares the builders that the table in GalleryPages points to, in the same order as there. A
 * new page needs a line in both, and the same two parameters, or it doesn't fit
 * GalleryPage::Build.
 */
#pragma once

namespace Engine {

// Names are enough here, as the builders take references; a file that fills a page includes the
// full types itself.
class Box;
class GameObject;

// The first nine, down to BuildFingers, leave the world alone and use just the page.
void BuildPlaces(Box& page, GameObject& world);
void BuildPictures(Box& page, GameObject& world);
void BuildTexts(Box& page, GameObject& world);
void BuildLanguages(Box& page, GameObject& world);
void BuildButtons(Box& page, GameObject& world);
void BuildChoices(Box& page, GameObject& world);
void BuildTyping(Box& page, GameObject& world);
void BuildLists(Box& page, GameObject& world);
void BuildFingers(Box& page, GameObject& world);
void BuildSprites(Box& page, GameObject& world);
void BuildLines(Box& page, GameObject& world);
void BuildCameras(Box& page, GameObject& world);
void BuildMotion(Box& page, GameObject& world);
void BuildFigures(Box& page, GameObject& world);
void BuildPhysics(Box& page, GameObject& world);
void BuildSound(Box& page, GameObject& world);
void BuildSigns(Box& page, GameObject& world);
void BuildNubo(Box& page, GameObject& world);
void BuildChildren(Box& page, GameObject& world);
void BuildCreatures(Box& page, GameObject& world);
void BuildBrushes(Box& page, GameObject& world);
void BuildGrounds(Box& page, GameObject& world);
void BuildGames(Box& page, GameObject& world);
void BuildMoreGames(Box& page, GameObject& world);
void BuildRace(Box& page, GameObject& world);
void BuildPet(Box& page, GameObject& world);
void BuildRewards(Box& page, GameObject& world);

}  // namespace Engine
