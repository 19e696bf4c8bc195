/*
 * Builds a fixed scene of boxes, pictures, texts and cards, then times whole frames of it without
 * a window. Each pass turns the cards, steps the world, collects the draw order, paints it and
 * compares the result with the frame before.
 */
#include <benchmark/benchmark.h>

#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Text.h"

namespace veloria {

namespace {

Object& Put(Vec2 position, Vec2 size, Object* parent = nullptr) {
  Object& object = Object::Create("thing", parent);
  object.SetSize(size);
  object.SetAnchoredPosition(position);
  return object;
}

// Measures what a frame costs the processor with a screen full of widgets and texts, and a pack of moving cards.
void FrameWidgets(benchmark::State& state) {
  World world;
  const std::vector<std::uint8_t> pixels(64 * 64 * 4, 200);
  const Picture icon = Picture::FromPixels(64, 64, pixels);
  const Picture face = Picture::FromPixels(64, 64, pixels);
  for (int i = 0; i < 300; ++i) {
    // Fills 15 rows of 20, so i = 299 lands in column 19 and row 14, at (325, -340), above the
    // cards at -500.
    const Vec2 place{-340.0f + 35 * static_cast<float>(i % 20), 500 - 60 * static_cast<float>(i / 20)};
    Box& box = Put(place, {32, 50}).Add<Box>();
    box.radius = 8;
    box.borderWidth = 2;
    box.shadow = {{0, 0, 0, 0.4f}, {0, -3}, 4, 0};
    if (i % 5 == 0) {
      Text& text = Put({0, 0}, {32, 40}, &box.GetObject()).Add<RtlText>();
      text.text = "سطح " + std::to_string(i);
      text.fontSize = 20;
    } else {
      Put({0, 0}, {28, 28}, &box.GetObject()).Add<Image>().picture = icon;
    }
  }
  std::vector<Object*> cards;
  for (int i = 0; i < 52; ++i) {
    Object& card = Put({-300 + 11 * static_cast<float>(i), -500}, {124, 180});
    card.Add<Box>().shadow = {{0, 0, 0, 0.4f}, {0, -3}, 8, 0};
    card.Add<Image>().picture = face;
    cards.push_back(&card);
  }

  Textures textures;
  Painter painters[2]{Painter(textures), Painter(textures)};
  DrawOrder order;
  float angle = 0;
  int frame = 0;
  for (auto _ : state) {
    // A new angle in each frame keeps the cards from ever standing still.
    for (Object* card : cards) card->SetLocalEuler({0, angle, angle});
    angle += 0.1f;
    world.Step(1.0 / 60);
    order.Collect(world);
    // The painters take turns, so the previous frame's list survives for the comparison below.
    painters[frame % 2].Draw(order, 1);
    benchmark::DoNotOptimize(textures.TakeUploads());
    benchmark::DoNotOptimize(painters[0].List().ChangesSince(painters[1].List()));
    ++frame;
  }
  // Reads the last even-numbered frame: after 10 frames, that is frame 8.
  state.counters["draw calls"] = static_cast<double>(painters[0].List().Batches().size());
}
BENCHMARK(FrameWidgets)->Name("Frame/widgets")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
