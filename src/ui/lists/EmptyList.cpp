/*
 * Fits the picture and its words into the height of the list in each frame, or shows only `line`
 * if that height is below 340.
 */
#include "ui/lists/EmptyList.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(EmptyList)

void EmptyList::Describe(Type& type) { VELORIA_FIELDS(EmptyList, isKnown, scene, words, line); }

void EmptyList::Update() {
  constexpr float leastRoom = 340, edges = 18;
  const float room = GetObject().Size().y;
  const bool isSeen = isKnown && room >= leastRoom;
  scene->SetActive(isSeen);
  words->SetActive(isSeen);
  line->SetActive(isKnown && !isSeen);
  const float below = words->Size().y;
  const float whole = scene->Size().y;
  // With a room of 400, words of 100 and a picture of 300, this gives min(300, 282) = 282, so the
  // scale becomes 0.94.
  const float height = std::min(whole, room - below - edges);
  scene->SetLocalScale(height / whole);
  scene->SetAnchoredPosition({0, below / 2});
  words->SetAnchoredPosition({0, -height / 2});
}

}  // namespace veloria
