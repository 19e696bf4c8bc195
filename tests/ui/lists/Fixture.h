#pragma once

#include <filesystem>

#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFiles.h"
#include "tests/engine/Fixture.h"
#include "ui/lists/PooledList.h"

namespace veloria {

struct Person {
  std::string id;
  std::string about;
  bool operator==(const Person&) const = default;
};

class PersonCell : public Component {
 public:
  Ref<RtlText> about;
  std::string id;
  void SetData(const Person& person) {
    id = person.id;
    about->text = person.about;
  }
  void Tap() { tapped += id; }
  static inline std::string tapped;
  static void Describe(Type& type);
};

class People : public PooledList<Person, PersonCell, &Person::id> {};

// Base class for tests of scrolling lists. Each test writes its own small scene, and moves a pointer over it.
class ListTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    std::filesystem::create_directories(folder + "/scenes");
  }
  void TearDown() override {
    std::filesystem::remove_all(folder);
    WorldTest::TearDown();
  }
  Object& Build(const std::string& scene) {
    WriteFile(folder + "/scenes/main.xml", "<scene>" + scene + "</scene>");
    Object& root = Object::Create("root");
    root.SetSize({720, 1280});
    root.SetActive(false);  // hides the scene until it is complete, so that its components start only then
    EXPECT_THAT(SceneFiles(folder).BuildScene("main", root), testing::ElementsAre());
    root.SetActive(true);
    return root;
  }
  void Hear(RawInput::Kind kind, Vec2 place) { input.Add({.kind = kind, .position = place}); }
  void Drag(Vec2 from, Vec2 to) {
    Hear(RawInput::Kind::PointerDown, from);
    Hear(RawInput::Kind::PointerMove, to);
    Step();
  }

  std::string folder = testing::TempDir() + "lists-" + NewRandomId();
  Input input{world};
};

}  // namespace veloria
