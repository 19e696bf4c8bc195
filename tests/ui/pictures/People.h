/*
 * Provides a small list of people for tests: the data of an entry, the cell that shows it and a
 * scene with both in place. The list hands a visitor to SetData, which fills the picture and the
 * two texts. The scene contains one hidden cell as the pattern for the visible ones.
 */
#pragma once

#include "engine/draw/Text.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFiles.h"
#include "ui/lists/PooledList.h"
#include "ui/pictures/RemoteImage.h"

namespace veloria {

// An entry for a test's list, which looks like the lists in the game: a picture from the internet, a name and a line of
// text.
struct Visitor {
  int id = 0;
  std::string name;
  std::string message;
  std::string picture;
};

class PersonCell : public Component {
 public:
  Ref<RemoteImage> avatar;
  Ref<RtlText> name;
  Ref<RtlText> message;
  // Sets all three parts, even to empty text, because a reused cell would otherwise keep something
  // of the visitor before.
  void SetData(const Visitor& visitor) {
    avatar->Show(visitor.picture);
    name->text = visitor.name;
    message->text = visitor.message;
  }
  // These names are also those of the cell's children in visitorsScene, so a change here needs the
  // same change there.
  static void Describe(Type& type) {
    type.Field("avatar", &PersonCell::avatar);
    type.Field("name", &PersonCell::name);
    type.Field("message", &PersonCell::message);
  }
};

class Visitors : public PooledList<Visitor, PersonCell, &Visitor::id> {};

// A cell and its gap take 112 + 8 = 120, so the list's height of 1232 shows ten whole cells and
// part of another. The mask's radius is half of the avatar's size of 80, which makes the picture
// round.
inline constexpr const char* visitorsScene = R"(<scene>
  <box style="ground"/>
  <list name="visitors" at="24 24" size="672 1232" gap="8">
    <Visitors/>
    <box style="group-box" name="cell" size="672 112" hidden="true">
      <PersonCell/>
      <group name="avatar" dock="right" at="20 0" size="80">
        <RemoteImage placeholder="avatars/00"/>
        <group name="mask"><Mask radius="40"/><picture name="img" keepsRatio="false"/></group>
      </group>
      <text name="name" style="name" at="120 16" size="440 44" text=""/>
      <text name="message" style="quiet" at="120 60" size="440 36" text=""/>
    </box>
  </list>
</scene>)";

}  // namespace veloria
