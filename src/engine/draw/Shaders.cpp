#include "engine/draw/Shaders.h"

namespace veloria {

namespace {

constexpr const char* header = R"(#version 300 es
precision highp float;
precision highp int;
)";

constexpr const char* vertex = R"(
layout(location = 0) in vec4 axes;
layout(location = 1) in vec4 place;
layout(location = 2) in vec4 cornersIn;
layout(location = 3) in vec4 looksIn;  // border, softness, dash, clip
layout(location = 4) in vec4 fillTopIn;
layout(location = 5) in vec4 fillMiddleIn;
layout(location = 6) in vec4 fillBottomIn;
layout(location = 7) in vec4 edgeTopIn;
layout(location = 8) in vec4 edgeMiddleIn;
layout(location = 9) in vec4 edgeBottomIn;
uniform vec4 view;  // scale and offset from the canvas to the screen
uniform float margin;

out vec2 at;
out vec2 onCanvas;
flat out vec2 halfSize;
flat out vec4 corners;
flat out vec4 looks;
flat out vec4 fillTop, fillMiddle, fillBottom, edgeTop, edgeMiddle, edgeBottom;

void main() {
  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
  halfSize = place.zw;
  // Room for the soft edge; the margin is one pixel.
  vec2 unit = max(vec2(length(axes.xy), length(axes.zw)), vec2(0.05));
  at = corner * (halfSize + (margin > 0.0 ? looksIn.y + margin / unit : vec2(0.0)));
  onCanvas = place.xy + at.x * axes.xy + at.y * axes.zw;
  corners = cornersIn;
  looks = looksIn;
  fillTop = fillTopIn;
  fillMiddle = fillMiddleIn;
  fillBottom = fillBottomIn;
  edgeTop = edgeTopIn;
  edgeMiddle = edgeMiddleIn;
  edgeBottom = edgeBottomIn;
  gl_Position = vec4(onCanvas * view.xy + view.zw, 0.0, 1.0);
}
)";

constexpr const char* shared = R"(
in vec2 at;
in vec2 onCanvas;
flat in vec2 halfSize;
flat in vec4 corners;
flat in vec4 looks;
flat in vec4 fillTop, fillMiddle, fillBottom, edgeTop, edgeMiddle, edgeBottom;
out vec4 color;

struct Clip {
  vec4 axes;
  vec4 place;
  vec4 corners;
  vec4 outer;
};
layout(std140) uniform Clips { Clip clips[256]; };

// How far a point lies outside a rounded box around (0, 0); below 0 inside.
float Distance(vec2 point, vec2 size, vec4 radii) {
  vec2 side = point.x > 0.0 ? radii.yz : radii.xw;
  float radius = point.y > 0.0 ? side.x : side.y;
  vec2 beyond = abs(point) - size + radius;
  return min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - radius;
}

// The part of a pixel that lies inside, by its distance from the edge.
float Cover(float distance, float pixel) { return clamp(0.5 - distance / pixel, 0.0, 1.0); }

float Unclipped() {
  float part = 1.0;
  float pixel = length(dFdx(onCanvas));
  for (int i = int(looks.w); i >= 0; i = int(clips[i].outer.x)) {
    vec2 away = onCanvas - clips[i].place.xy;
    vec2 local = away.x * clips[i].axes.xy + away.y * clips[i].axes.zw;
    part *= Cover(Distance(local, clips[i].place.zw, clips[i].corners), pixel);
  }
  return part;
}

vec4 Mix3(vec4 top, vec4 middle, vec4 bottom) {
  float down = clamp(0.5 - at.y / (2.0 * halfSize.y), 0.0, 1.0) * 2.0;
  return down < 1.0 ? mix(top, middle, down) : mix(middle, bottom, down - 1.0);
}
)";

constexpr const char* box = R"(
#ifdef DASHED
// Dashes along the edge, the same on all four sides, with one in the middle of each.
float Dash(float pixel) {
  float radius = max(max(corners.x, corners.y), max(corners.z, corners.w));
  vec2 straight = halfSize - radius;
  vec2 from = abs(at) - straight;
  float quarter = straight.x + straight.y + radius * 1.5708;
  float along;
  if (from.x > 0.0 && from.y > 0.0) {
    along = straight.x + radius * atan(from.x, from.y);
  } else {
    along = from.x > from.y ? quarter - abs(at.y) : abs(at.x);
  }
  float period = quarter / max(1.0, floor(quarter / (looks.z * 1.7) + 0.5));
  float place = abs(fract(along / period + 0.5) - 0.5) * period;
  return Cover(place - looks.z * 0.5, pixel);
}
#endif

void main() {
  float distance = Distance(at, halfSize, corners);
  float pixel = max(length(vec2(dFdx(distance), dFdy(distance))), 1e-5);
  vec4 fill = Mix3(fillTop, fillMiddle, fillBottom);
  fill.rgb *= fill.a;
  if (looks.x > 0.0) {
    vec4 edge = Mix3(edgeTop, edgeMiddle, edgeBottom);
    edge.a *= 1.0 - Cover(distance + looks.x, pixel);
#ifdef DASHED
    edge.a *= Dash(pixel);
#endif
    edge.rgb *= edge.a;
    fill = edge + fill * (1.0 - edge.a);
  }
  float cover = looks.y > 0.0 ? 1.0 - smoothstep(-looks.y, looks.y, distance) : Cover(distance, pixel);
  color = fill * cover * Unclipped();
}
)";

constexpr const char* picture = R"(
uniform sampler2D pixels;

void main() {
  vec2 part = vec2(0.5 + at.x / (2.0 * halfSize.x), 0.5 - at.y / (2.0 * halfSize.y));
  vec4 tint = vec4(fillTop.rgb * fillTop.a, fillTop.a);
  color = texture(pixels, mix(corners.xy, corners.zw, part)) * tint * Unclipped();
#ifdef RADIAL
  float turned = atan(at.x, at.y) / 6.2831853;
  if (fract(turned + 1.0) > looks.x) color = vec4(0.0);
#endif
}
)";

}  // namespace

std::string QuadVertexShader() { return std::string(header) + vertex; }

std::string QuadFragmentShader(Batch::Kind kind) {
  std::string text = header;
  if (kind == Batch::DashedBox) text += "#define DASHED\n";
  if (kind == Batch::RadialPicture) text += "#define RADIAL\n";
  return text + shared + (kind == Batch::Box || kind == Batch::DashedBox ? box : picture);
}

}  // namespace veloria
