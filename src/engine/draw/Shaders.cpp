/*
 * Puts together the shaders' sources as text, each beginning with the same header. One long text
 * holds the functions for all kinds of rectangles: defines before it switch on pages, clipping and
 * dashes, and a short `main` after it calls the kind's function. A program's vertex and fragment
 * shader are linked by the names of their `out` and `in` values, so these must change together.
 */
#include "engine/draw/Shaders.h"

namespace veloria {

namespace {

// The version must be on a shader's first line, so nothing may be put before this.
constexpr const char* header = R"(#version 300 es
precision highp float;
precision highp int;
)";

// The bits of the vertex numbers 0 to 3 choose the four corners of `part`, in the order of a
// triangle strip. `at` is measured from the rectangle's middle, with y upwards; `axes` and `place`
// bring it onto the canvas. With a half size of 50 by 20, the upper left corner (-50, 20) gets
// `cornersIn.xy` as its texel. Boxes read the same four numbers as radii. The locations must agree
// with `PointAt` in the renderer.
constexpr const char* vertex = R"(
layout(location = 0) in vec4 axes;
layout(location = 1) in vec4 place;
layout(location = 2) in vec4 part;
layout(location = 3) in vec4 cornersIn;
layout(location = 4) in vec4 looksIn;  // the rectangle's border width, softness, dash length and clipping shape
layout(location = 5) in vec4 fillTopIn;
layout(location = 6) in vec4 fillMiddleIn;
layout(location = 7) in vec4 fillBottomIn;
layout(location = 8) in vec4 edgeTopIn;
layout(location = 9) in vec4 edgeMiddleIn;
layout(location = 10) in vec4 edgeBottomIn;
uniform vec4 view;  // the scale and offset that convert canvas positions to the screen

out vec2 at;
out vec2 texel;
out vec2 onCanvas;
flat out vec2 halfSize;
flat out vec4 corners;
flat out vec4 looks;
flat out vec4 fillTop, fillMiddle, fillBottom, edgeTop, edgeMiddle, edgeBottom;

void main() {
  at = mix(part.xy, part.zw, vec2(gl_VertexID & 1, gl_VertexID >> 1));
  halfSize = place.zw;
  onCanvas = place.xy + at.x * axes.xy + at.y * axes.zw;
  texel = mix(cornersIn.xy, cornersIn.zw, 0.5 + vec2(0.5, -0.5) * at / halfSize);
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

// Fills and borders are multiplied by their alpha, as the renderer's blending expects. Radii go
// clockwise from the upper left corner. `looks.y` is a box's softness but a picture's page, and
// `looks.x` a border's width or the share of a circle that is shown. `Unclipped` follows a chain
// of clips through `outer.x` until a negative number; a fade of 0 means none. 256 clips of 64
// bytes fill 16 KB, the least that OpenGL ES 3 promises for a block. In a quarter of 100, dashes
// of 10 get 6 periods of about 16.7.
constexpr const char* shared = R"(
in vec2 at;
in vec2 texel;
in vec2 onCanvas;
flat in vec2 halfSize;
flat in vec4 corners;
flat in vec4 looks;
flat in vec4 fillTop, fillMiddle, fillBottom, edgeTop, edgeMiddle, edgeBottom;
out vec4 color;

#ifdef PAGES
uniform mediump sampler2DArray pixels;
vec4 Texel() { return texture(pixels, vec3(texel, looks.y)); }
#else
uniform sampler2D pixels;
vec4 Texel() { return texture(pixels, texel); }
#endif

// The distance of a point from the edge of a rounded box around (0, 0). It is negative inside the box.
float Distance(vec2 point, vec2 size, vec4 radii) {
  vec2 side = point.x > 0.0 ? radii.yz : radii.xw;
  float radius = point.y > 0.0 ? side.x : side.y;
  vec2 beyond = abs(point) - size + radius;
  return min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - radius;
}

// How much of a pixel lies inside a shape, from 0 to 1. `distance` tells how far the pixel is from the shape's edge.
float Cover(float distance, float pixel) { return clamp(0.5 - distance / pixel, 0.0, 1.0); }

#ifdef CLIPPED
struct Clip {
  vec4 axes;
  vec4 place;
  vec4 corners;
  vec4 outer;
};
layout(std140) uniform Clips { Clip clips[256]; };

float Unclipped() {
  float part = 1.0;
  float pixel = length(dFdx(onCanvas));
  for (int i = int(looks.w); i >= 0; i = int(clips[i].outer.x)) {
    vec2 away = onCanvas - clips[i].place.xy;
    vec2 local = away.x * clips[i].axes.xy + away.y * clips[i].axes.zw;
    part *= Cover(Distance(local, clips[i].place.zw, clips[i].corners), pixel);
    vec2 along = clips[i].outer.y > 0.5 ? vec2(local.y, clips[i].place.w) : vec2(local.x, clips[i].place.z);
    vec2 fade = clips[i].outer.zw;
    vec2 seen = clamp((along.y + vec2(along.x, -along.x)) * fade + step(fade, vec2(0.0)), 0.0, 1.0);
    part *= seen.x * seen.y;
  }
  return part;
}
#endif

vec4 Mix3(vec4 top, vec4 middle, vec4 bottom) {
  float down = clamp(1.0 - at.y / halfSize.y, 0.0, 2.0);
  return mix(mix(top, middle, min(down, 1.0)), bottom, max(down - 1.0, 0.0));
}

// The colour of a point in a rectangle that has a gradient, but no border.
vec4 Plain() {
  vec4 fill = Mix3(fillTop, fillMiddle, fillBottom);
  return vec4(fill.rgb * fill.a, fill.a);
}

// Tells whether a dashed border has a dash at this point. The dashes are the same on all four sides of a box, with one
// dash in the middle of each side.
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

vec4 Box() {
  float distance = Distance(at, halfSize, corners);
  float pixel = max(length(vec2(dFdx(distance), dFdy(distance))), 1e-5);
  vec4 edge = Mix3(edgeTop, edgeMiddle, edgeBottom);
  edge.a *= 1.0 - Cover(distance + looks.x, pixel);
#ifdef DASHED
  edge.a *= looks.z > 0.0 ? Dash(pixel) : 1.0;
#endif
  vec4 fill = vec4(edge.rgb * edge.a, edge.a) + Plain() * (1.0 - edge.a);
  return fill * Cover(distance, pixel);
}

// The colour of a point in a box with a blurred edge.
vec4 Soft() { return Plain() * (1.0 - smoothstep(-looks.y, looks.y, Distance(at, halfSize, corners))); }

vec4 Picture() { return Texel() * vec4(fillTop.rgb * fillTop.a, fillTop.a); }

// The colour of a point in a picture of which only a sector is shown, clockwise from the top.
vec4 Radial() {
  float turned = fract(atan(at.x, at.y) / 6.2831853 + 1.0);
  return turned > looks.x ? vec4(0.0) : Picture();
}
)";

// Draws a film as it is. `texel` holds the coordinates in reverse order, because newer drivers take their quick way
// only then.
constexpr const char* filmVertex = R"(
layout(location = 0) in vec4 axes;
layout(location = 1) in vec4 place;
layout(location = 2) in vec4 part;
layout(location = 3) in vec4 edges;
uniform vec4 view;
out vec2 texel;

void main() {
  vec2 at = mix(part.xy, part.zw, vec2(gl_VertexID == 1 || gl_VertexID == 2, gl_VertexID > 1));
  texel = mix(edges.xy, edges.zw, 0.5 + vec2(0.5, -0.5) * at / place.zw).yx;
  gl_Position = vec4((place.xy + at.x * axes.xy + at.y * axes.zw) * view.xy + view.zw, 0.0, 1.0);
}
)";

// Swaps the reversed coordinates back. The renderer's copying shader relies on this, too.
constexpr const char* filmFragment = R"(
uniform highp sampler2D pixels;
in vec2 texel;
out vec4 color;

void main() { color = texture(pixels, texel.yx); }
)";

// The kind's number picks the line, so the order must be that of `Batch::Kind`. `Box` stands twice
// because its dashes come from a define. The last line must test for a negative dash length first:
// a sector on page 2 has `looks.y` = 2 and would otherwise become a soft box.
constexpr const char* kinds[Batch::KindCount] = {
    "color = Plain();",
    "color = Box();",
    "color = Soft();",
    "color = Box();",
    "color = Picture();",
    "color = Radial();",
    // If rectangles of several kinds are drawn together, the shader recognises the kind of each by its softness and its
    // dash length.
    "color = looks.z < 0.0 ? Radial() : looks.y > 0.0 ? Soft() : Box();",
};

}  // namespace

std::string FilmVertexShader() { return std::string(header) + filmVertex; }
std::string FilmFragmentShader() { return std::string(header) + filmFragment; }

std::string QuadVertexShader() { return std::string(header) + vertex; }

std::string QuadFragmentShader(Batch::Kind kind, bool isClipped, bool hasPages) {
  std::string text = header;
  if (isClipped) text += "#define CLIPPED\n";
  if (hasPages) text += "#define PAGES\n";
  // A mixed batch can contain dashed boxes; the other kinds are spared the extra work.
  if (kind == Batch::DashedBox || kind == Batch::Mixed) text += "#define DASHED\n";
  text += shared;
  text += "void main() {\n  ";
  text += kinds[kind];
  // Scales all four numbers, because the colour is already multiplied by its alpha.
  if (isClipped) text += "\n  color *= Unclipped();";
  return text + "\n}\n";
}

}  // namespace veloria
