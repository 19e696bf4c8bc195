#include "engine/space/SpaceView.h"

#include <cmath>
#include <numbers>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Group.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Particles.h"
#include "engine/space/Model.h"

namespace veloria {

VELORIA_COMPONENT(SpaceView)

namespace {

constexpr float nearest = 0.05f;

// Calculates the matrix that converts coordinates of an object to those of `above`, one of the objects that contain it.
Matrix PlaceWithin(const Object& object, const Object& above) {
  Matrix place;
  for (const Object* at = &object; at != &above; at = at->Parent()) place = at->LocalMatrix() * place;
  return place;
}

// The distance along a ray at which a box around (0, 0, 0) begins. Gives nothing if the ray misses the box.
std::optional<float> Meet(Vec3 from, Vec3 way, Vec3 half) {
  float enter = 0;
  float leave = 1e9f;
  const auto cut = [&](float start, float step, float edge) {
    if (std::abs(step) < 1e-9f) {
      if (std::abs(start) > edge) leave = -1;
      return;
    }
    const float a = (-edge - start) / step;
    const float b = (edge - start) / step;
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  };
  cut(from.x, way.x, half.x);
  cut(from.y, way.y, half.y);
  cut(from.z, way.z, half.z);
  return enter <= leave ? std::optional(enter) : std::nullopt;
}

// Tells about the visible components of an object and of those below it. The object itself may just have been hidden: a
// view fades out for a moment then, with all that it shows.
template <typename T, typename Function>
void ForEachShown(const Object& object, Function&& tell) {
  for (const auto& component : object.Components()) {
    T* found = component->IsEnabled() ? dynamic_cast<T*>(component.get()) : nullptr;
    if (found) tell(*found);
  }
  for (int i = 0; i < static_cast<int>(object.ChildCount()); ++i) {
    if (object.Child(i).IsActive()) ForEachShown<T>(object.Child(i), tell);
  }
}

}  // namespace

Matrix SpaceView::ToCamera() const { return PlaceWithin(*camera, GetObject()).Inverse(); }

float SpaceView::UnitAtOne() const {
  return GetObject().Size().y / 2 / std::tan(fieldOfView * std::numbers::pi_v<float> / 360);
}

std::optional<SpaceView::Seen> SpaceView::See(Vec3 point) const {
  const Vec3 seen = ToCamera() * point;
  if (seen.z < nearest) return std::nullopt;
  const float scale = UnitAtOne() / seen.z;
  return Seen{GetObject().LocalRect().Center() + seen.Xy() * scale, scale};
}

std::optional<Vec2> SpaceView::WhereToTouch(const Object& object) const {
  const TouchBox* box = object.Find<TouchBox>();
  const auto seen = box ? See(PlaceWithin(object, GetObject()) * box->center) : std::nullopt;
  if (!seen) return std::nullopt;
  return (GetObject().WorldMatrix() * Vec3(seen->place)).Xy();
}

Object* SpaceView::At(Vec2 point) const {
  const Vec2 local = (GetObject().WorldMatrix().Inverse() * Vec3(point)).Xy() - GetObject().LocalRect().Center();
  const Matrix fromCamera = PlaceWithin(*camera, GetObject());
  const Vec3 target = fromCamera * Vec3(local / UnitAtOne(), 1);
  Object* nearestObject = nullptr;
  float nearestPlace = 1e9f;
  ForEachShown<TouchBox>(GetObject(), [&](const TouchBox& box) {
    const Matrix toBox = PlaceWithin(box.GetObject(), GetObject()).Inverse();
    const Vec3 from = toBox * fromCamera.origin - box.center;
    const auto place = Meet(from, toBox * target - box.center - from, box.size * 0.5f);
    if (!place || *place >= nearestPlace) return;
    nearestPlace = *place;
    nearestObject = &box.GetObject();
  });
  return nearestObject;
}

void SpaceView::OnTap(const PointerEvent& event) {
  for (Object* object = At(event.position); object && object != &GetObject(); object = object->Parent()) {
    if (auto* handler = object->Find<TapHandler>()) return handler->OnTap(event);
  }
}

void SpaceView::Enclose(DrawOrder& order) { order.state.leavesOutChildren = true; }

void SpaceView::Draw(Painter& painter) {
  const Matrix toCamera = ToCamera();
  const Rect rect = painter.ExtendBeyondCanvas(GetObject().LocalRect());
  SpacePicture picture;
  // While the camera moves, the three-dimensional scene may be drawn less sharply to save time. As soon as the camera
  // rests, the picture is sharp again.
  picture.isFlight = Time::Frame() == drawnAt_ + 1 && toCamera != drawnFrom_;
  drawnAt_ = Time::Frame();
  drawnFrom_ = toCamera;
  picture.unit = Vec2{UnitAtOne() / rect.width, UnitAtOne() / rect.height} * 2;
  picture.light = toCamera * light - toCamera.origin;
  picture.up = toCamera.up;
  picture.lightColor = lightColor;
  picture.shade = shade;
  ForEachShown<Model>(GetObject(), [&](const Model& model) {
    if (!model.mesh || !model.material) return;
    const Material& material = *model.material;
    const Opacity* opacity = model.GetObject().Find<Opacity>();
    picture.Add({.mesh = model.mesh,
                 .texture = painter.FindTexture(material.texture),
                 .bumps = painter.FindTexture(material.bumps),
                 .glossiness = painter.FindTexture(material.glossiness),
                 .isClear = opacity || material.color.a < 1},
                {.place = toCamera * PlaceWithin(model.GetObject(), GetObject()),
                 .color = material.color * Color(1, 1, 1, opacity ? opacity->value : 1),
                 .gloss = material.gloss});
  });
  painter.DrawSpace(std::move(picture), rect);

  // Particles, such as sparks, are flat pictures that always face the viewer.
  ForEachShown<Particles>(GetObject(), [&](const Particles& particles) {
    const Matrix place = PlaceWithin(particles.GetObject(), GetObject());
    const float size = place.up.Length();
    for (Particles::Particle particle : particles.particles) {
      const auto seen = See(place * particle.position);
      if (!seen) continue;
      particle.color = particle.color * particles.color;
      particles.DrawOne(painter, particle, seen->place, seen->scale * size);
    }
  });
  painter.Within({});
}

void SpaceView::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(SpaceView, camera, fieldOfView, light, lightColor, shade);
}

}  // namespace veloria
