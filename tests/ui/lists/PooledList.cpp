/*
 * Exercises scrolling lists from the data they're given to what a player sees and taps. Each test
 * writes a scene as text, loads people who are told apart by their ids, lets some steps pass and
 * reads the cells back through the list's rows. World y grows upwards from the middle of the
 * screen, so a list 400 high spans 200 down to -200, and its first row of 100 units lies between
 * 200 and 100.
 */
#include "ui/lists/PooledList.h"

#include "engine/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "tests/ui/lists/Fixture.h"
#include "ui/lists/EmptyList.h"
#include "ui/lists/RowList.h"

namespace veloria {

VELORIA_COMPONENT(PersonCell)
void PersonCell::Describe(Type& type) {
  // The scenes give this field no value. It is filled with the object of the same name in the
  // cell, so the text there must be called "about".
  VELORIA_FIELDS(PersonCell, about);
  // Lets a scene name the method as "PersonCell.Tap", which the key in the tap test relies on.
  VELORIA_OPERATIONS(PersonCell, Tap);
}
VELORIA_COMPONENT(People)

class Shelf : public Component {
 public:
  std::string ids;
  void SetData(const std::vector<Person>& people) {
    // A shelf can be given other items later, and without this their ids would be added to the old
    // ones.
    ids.clear();
    for (const Person& person : people) ids += person.id;
  }
};
VELORIA_COMPONENT(Shelf)

class Shelves : public RowList<Person, Shelf, &Person::id> {};
VELORIA_COMPONENT(Shelves)

namespace {

using testing::ElementsAre;
using Kind = RawInput::Kind;

// Leaves out the upper end: Named(0, 9) gives the ids 0 to 8.
std::vector<Person> Named(int from, int to) {
  std::vector<Person> people;
  for (int i = from; i < to; ++i) people.push_back({std::to_string(i), "about " + std::to_string(i)});
  return people;
}

class PooledListTest : public ListTest {
 protected:
  // Makes a list that is 400 units high, with rows of 100 units, in the middle of the screen.
  People& Make(const std::string& attributes = "", const std::string& listAttributes = "") {
    // The hidden cell is the pattern for the rows. The two arguments end up in different tags, the
    // first in People and the second in the list around it.
    Object& root = Build(R"(<list name="people" size="300 400" )" + listAttributes + R"(>
        <People )" + attributes +
                         R"(/>
        <group name="cell" size="300 100" hidden="true"><PersonCell/><text name="about" text=""/></group>
        <text name="noContentObj" text="nobody" hidden="true"/>
        <group name="rowAfter" size="300 60" hidden="true"/>
      </list>)");
    return root.Get("people").Get<People>();
  }
  // Lists the ids of all items that are visible in the list, from the first to the last.
  static std::vector<std::string> Seen(const People& people) {
    std::vector<std::string> ids;
    for (ListCell* row : people.List().Cells()) {
      // A row of a grid holds several cells, so this looks at all of them and not just at the
      // first.
      for (PersonCell* cell : row->GetObject().AllBelow<PersonCell>()) {
        if (cell->IsShown()) ids.push_back(cell->id);
      }
    }
    return ids;
  }
  static float Top(const Object& object) {
    const Rect place = object.WorldRect();
    // The y of a rectangle is its lower edge.
    return place.y + place.height;
  }
  // Looks only at the first cell of each row, so it suits lists with one item per row. Gives null
  // if the item has no row at the moment.
  static PersonCell* CellOf(const People& people, const std::string& id) {
    for (ListCell* row : people.List().Cells()) {
      if (auto* cell = row->GetObject().Find<PersonCell>(); cell && cell->id == id) return cell;
    }
    return nullptr;
  }
};

TEST_F(PooledListTest, AGridShowsRowsAndJumpsToAnItem) {
  People& people = Make(R"(numberOfCellsPerRow="2")", R"(gap="20")");
  int ends = 0;
  people.OnListEnded.Add([&] { ++ends; });
  people.LoadData(Named(0, 9));
  // With gaps of 20, the rows start at 200, 80, -40 and -160. The fourth is still partly in view,
  // which makes four rows of two.
  EXPECT_THAT(Seen(people), ElementsAre("0", "1", "2", "3", "4", "5", "6", "7"));
  EXPECT_EQ(ends, 0);
  const Object& row = people.List().Cells()[1]->GetObject();
  EXPECT_EQ(row.name, "Cell 2 to 3");
  EXPECT_EQ(row.Child(0).WorldRect(), Rect(10, -20, 140, 100));  // in Persian, the first item of a row is at the right
  EXPECT_EQ(row.Child(1).WorldRect(), Rect(-150, -20, 140, 100));

  people.JumpTo("nobody");
  people.JumpTo("8");
  Step(2);
  // Five rows and four gaps are 580 units long, so the list can scroll by 180 at most. Then 40
  // units of the row with 2 and 3 are still in view. The unknown id before it has no effect.
  EXPECT_THAT(Seen(people), ElementsAre("2", "3", "4", "5", "6", "7", "8"));
  EXPECT_EQ(ends, 1);
  SetLanguage(Language::English);
  Step();
  EXPECT_EQ(people.List().Cells()[0]->GetObject().Child(0).WorldRect().x, -150);
  SetLanguage(Language::Persian);
}

TEST_F(PooledListTest, APageWithoutDoublesFollowsTheLastItem) {
  People& people = Make();
  // A listener adds the next page of data at once, while the list is still creating its last visible row.
  bool hasMore = true;
  people.OnListEnded.Add([&] {
    // Clears the flag before adding anything, so that a further call caused by the new data adds
    // nothing.
    if (std::exchange(hasMore, false)) people.AddData(Named(3, 9));
  });
  people.LoadData(Named(0, 5));
  people.List().Reload(1);
  Step(2);
  // The ids 3 and 4 come a second time with the next page and are left out.
  EXPECT_EQ(people.GetData(), Named(0, 9));
  EXPECT_THAT(Seen(people), ElementsAre("1", "2", "3", "4")) << "the player has only just come there";
  people.List().Reload(1);
  Step(12);
  people.AddData(Named(0, 14));
  EXPECT_EQ(people.GetData(), Named(0, 14));
  // Item 8 was the last one before this page came. It now stands at the top, so the player reads
  // on from there.
  EXPECT_THAT(Seen(people), ElementsAre("8", "9", "10", "11")) << "the player has waited";
}

TEST_F(PooledListTest, WhatIsReadStaysWhileTheListGrows) {
  People& people = Make();
  people.LoadData(Named(100, 150));
  people.JumpTo("120");
  Step(2);
  // The finger stays down from here on, so all the changes below happen during a drag.
  Drag({0, 0}, {0, 30});
  PersonCell* cell = CellOf(people, "120");
  ASSERT_TRUE(cell);
  const float top = Top(cell->GetObject());
  const auto isUnmoved = [&] {
    // The place alone isn't enough: the row must also keep the same cell object, and not get
    // another one that looks alike.
    return CellOf(people, "120") == cell && std::abs(Top(cell->GetObject()) - top) < 0.01f;
  };
  people.Prepend(Named(0, 100));
  EXPECT_TRUE(isUnmoved());
  people.Append(Named(150, 180));
  EXPECT_TRUE(isUnmoved());
  people.AddData(Named(180, 200));  // adds one more page at the end of the list
  EXPECT_TRUE(isUnmoved());
  people.Remove(0);
  EXPECT_TRUE(isUnmoved());
  people.Change(people.IndexOf("120"), {"120", "changed"});
  EXPECT_TRUE(isUnmoved());
  EXPECT_EQ(cell->about->text, "changed");
  std::vector<Person> again = people.GetData();
  again.insert(again.begin(), {"new", "first in the same list"});
  // Brings the last person to the front, so that the reload has a moved item as well as a new one
  // above the row that is being read.
  std::rotate(again.begin(), again.end() - 1, again.end());
  people.LoadData(again, Reload::InPlace);
  EXPECT_TRUE(isUnmoved());
  // Checks that a reload doesn't interrupt a player who is dragging the list: it still follows the finger.
  Hear(Kind::PointerMove, {0, 50});
  Step();
  EXPECT_NEAR(Top(cell->GetObject()), top + 20, 0.01f);
}

TEST_F(PooledListTest, WhoReadsTheEndFollowsIt) {
  People& people = Make("", R"(followsEnd="true")");
  people.LoadData(Named(0, 10), Reload::AtEnd);
  people.Append(Named(10, 11));
  Step(5);
  EXPECT_EQ(Seen(people).back(), "10");
  // Goes to the start, away from the end, so the next item must not pull the list down.
  people.List().Reload(0);
  people.Append(Named(11, 12));
  Step(5);
  EXPECT_EQ(Seen(people).front(), "0");
}

TEST_F(PooledListTest, ATapThatWasOnItsWayHitsWhomItWasMeantFor) {
  Object& root = Build(R"(<button name="tab" at="0 0" size="100 100"/><list name="people" size="300 400"><People/>
        <group name="cell" size="300 100" hidden="true"><PersonCell/><text name="about" text=""/>
          <button name="key" size="300 100" tap="PersonCell.Tap"/></group>
      </list>)");
  People& people = root.Get("people").Get<People>();
  const auto tap = [&](Vec2 place = {0, 50}) {  // taps the list at this point; without an argument, taps its second row
    // All cells write to the same static string, so it has to be emptied before each tap.
    PersonCell::tapped.clear();
    Hear(Kind::PointerDown, place);
    Hear(Kind::PointerUp, place);
    Step();
    return PersonCell::tapped;
  };
  // Holds whom a tap on the second row hits right after the change, and whom it hits six steps
  // later.
  struct Case {
    const char* change;
    std::function<void()> make;
    const char* atOnce;
    const char* later;
  };
  const auto load = [&](const std::vector<const char*>& ids, Reload how) {
    std::vector<Person> items;
    for (const char* id : ids) items.push_back({id, ""});
    people.LoadData(items, how);
  };
  // At first a tap counts for the item that was at that point before the change. When "x" comes on
  // top, "a" moves into the second row, but the tap still goes to "b" and only later to "a". If
  // "b" itself is removed, the first tap hits nobody rather than "c". The last case differs: the
  // player caused the change by tapping the tab, so the new row counts at once.
  const Case cases[] = {
      {"one comes on top", [&] { load({"x", "a", "b", "c", "d"}, Reload::InPlace); }, "b", "a"},
      {"they change places", [&] { load({"b", "a", "c", "d"}, Reload::FromStart); }, "b", "a"},
      {"the first one goes", [&] { people.Remove(0); }, "b", "c"},
      {"he goes himself", [&] { people.Remove(1); }, "", "c"},
      {"one comes below", [&] { people.Append({{"e", ""}}); }, "b", "b"},
      {"one comes above the view", [&] { people.Prepend({{"x", ""}}); }, "b", "b"},
      {"one is told anew", [&] { people.Change(1, {"b", "new"}); }, "b", "b"},
      {"a tab shows others", [&] { tap({-310, 590}); }, "f", "f"},
  };
  // The tab is 100 units wide in the upper left corner of a screen of 720 by 1280, so its middle
  // is at (-310, 590).
  root.Get("tab").Get<Button>().tap.Add([&] { load({"e", "f"}, Reload::FromStart); });
  for (const Case& one : cases) {
    // Starts each case from the same four rows and waits, so that the change before it no longer
    // affects the tap.
    load({"a", "b", "c", "d"}, Reload::FromStart);
    Step(6);
    one.make();
    EXPECT_EQ(tap(), one.atOnce) << one.change;
    Step(6);
    EXPECT_EQ(tap(), one.later) << one.change;
  }
  // The list scrolls to each new line by itself, like a chat. If it has just moved, a tap still counts for the row that
  // the player saw at that point.
  people.List().followsEnd = true;
  // Four rows fill the list exactly. When "e" is added, the list scrolls by one row and "c" comes
  // to where "b" was.
  load({"a", "b", "c", "d"}, Reload::AtEnd);
  Step(11);
  people.Append({{"e", ""}});
  Step(2);
  EXPECT_EQ(tap(), "b");
  // For a moment after a tap, the list doesn't scroll to new rows.
  for (const char* id : {"f", "g", "h"}) {
    people.Append({{id, ""}});
    Step(2);
  }
  // The list has stood still with "b" to "e" in view, so the second row is "c" although three more
  // lines have come.
  EXPECT_EQ(tap(), "c");
  Step(14);
  EXPECT_EQ(Seen(people).back(), "h");
}

TEST_F(PooledListTest, CellsAreAsLongAsWhatTheyShow) {
  Object& root = Build(R"(<list name="people" size="300 400" gap="10"><People fits="true"/>
      <column name="cell" size="300 10" padding="5" hidden="true"><PersonCell/>
        <text name="about" text="" width="290" wraps="true" fontSize="20"/>
      </column></list>)");
  People& people = root.Get("people").Get<People>();
  people.LoadData({{"a", "short"}, {"b", "a\nmuch\nlonger\ntext"}, {"c", "short"}});
  const auto cells = people.List().Cells();
  ASSERT_EQ(cells.size(), 3u);
  // Takes off the padding of 5 above and below, which leaves the height of one line of text.
  const float line = cells[0]->GetObject().Size().y - 10;
  EXPECT_GT(line, 15);
  EXPECT_NEAR(cells[1]->GetObject().Size().y, line * 4 + 10, 1);
  // Above the third cell there are five lines of text, two paddings of 10 and two gaps of 10, so
  // its top is 40 units and five lines below 200.
  EXPECT_NEAR(Top(cells[2]->GetObject()), 200 - line * 5 - 40, 1);
}

TEST_F(PooledListTest, AnEmptyOrLoadingListSaysSo) {
  People& people = Make();
  people.SetEmpty();
  EXPECT_TRUE(people.noContentObj->IsShown());
  people.LoadData(Named(0, 4));
  EXPECT_FALSE(people.noContentObj->IsShown());
  people.ShowLoading(true);
  people.List().Reload(1);
  // At the end of the list, the loading row of 60 units stands on the lower edge at -200.
  EXPECT_EQ(Top(*people.List().rowAfter), -140);
  people.ShowLoading(false);
  // Four rows of 100 fill the 400 units exactly, so without the loading row nothing is left to
  // scroll.
  EXPECT_EQ(people.List().Range().y, 0);
}

TEST_F(PooledListTest, AHiddenListIsFilledWhenItOpens) {
  People& people = Make();
  people.GetObject().SetActive(false);
  people.LoadData(Named(0, 50));
  people.JumpTo("30");
  // The jump is still waiting for the list to open, and the two items in front must not make it
  // end at another person.
  people.Prepend(Named(90, 92));
  people.GetObject().SetActive(true);
  Step(2);
  EXPECT_TRUE(CellOf(people, "30"));
  // If the data were replaced without a reload, the list must not show rows for items that no longer exist.
  people.LoadData(Named(0, 2), Reload::None);
  people.List().JumpTo(40);
  EXPECT_THAT(Seen(people), ElementsAre());
  EXPECT_THAT(complaints, ElementsAre());
}

TEST_F(PooledListTest, AListThatIsGivenMoreRoomFillsIt) {
  People& people = Make();
  people.LoadData(Named(0, 50));
  people.GetObject().SetSize({300, 600});
  Step();
  EXPECT_EQ(Seen(people).size(), 6u);
}

TEST_F(PooledListTest, ShelvesShowSeveralItemsEach) {
  Object& root = Build(R"(<list name="shelves" size="300 400"><Shelves itemsPerRow="2"/>
      <group name="cell" size="300 100" hidden="true"><Shelf/></group></list>)");
  Shelves& shelves = root.Get("shelves").Get<Shelves>();
  const auto seen = [&] {
    std::vector<std::string> rows;
    for (ListCell* cell : shelves.List().Cells()) rows.push_back(cell->GetObject().Get<Shelf>().ids);
    return rows;
  };
  shelves.LoadData({});
  // A list without items still has one shelf, with nothing on it.
  EXPECT_THAT(seen(), ElementsAre(""));
  shelves.LoadData(Named(0, 3));
  EXPECT_THAT(seen(), ElementsAre("01", "2"));
  shelves.AddData(Named(1, 6));
  // Items 1 and 2 are known already. The new ones start a shelf of their own, so the one with only
  // "2" isn't filled up.
  EXPECT_THAT(seen(), ElementsAre("01", "2", "34", "5"));
}

TEST_F(PooledListTest, AnEmptyListsPictureFitsItsRoomOrIsLeftOut) {
  Object& room = Build(R"(<group name="room" size="700 1000">
      <EmptyList/>
      <group name="scene" size="600 700"/><group name="words" size="600 82"/><group name="line" size="600 40"/>
    </group>)")
                     .Get("room");
  EmptyList& empty = room.Get<EmptyList>();
  Step();
  EXPECT_FALSE(empty.line->IsShown() || empty.scene->IsShown()) << "something may still come";
  // Until this is set, the list may still be loading, and neither the picture nor the line
  // appears.
  empty.isKnown = true;
  // The picture is 700 units high. It keeps that size in a room of 1000, shrinks to half in a room
  // of 450, and gives way to the line of text in a room of 300.
  for (const auto& [height, seen] : {std::pair(1000.0f, 700.0f), std::pair(450.0f, 350.0f), std::pair(300.0f, 0.0f)}) {
    room.SetSize({700, height});
    Step();
    EXPECT_EQ(empty.scene->IsShown() ? empty.scene->WorldRect().height : 0, seen) << height;
    EXPECT_EQ(empty.line->IsShown(), seen == 0) << height;
  }
}

}  // namespace
}  // namespace veloria
