#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"

namespace veloria {

// A short animation of an object and the objects below it, read from assets/animations/NAME.xml:
//
//   <clip length="0.26">
//     <track object="panel" property="scale" curve="0:0.9 0.2:1.03 0.26:1"/>
//     <track object="veil" property="opacity" curve="0:0 0.18:1"/>
//     <event at="0.26" call="UIManager.OnOpened"/>
//   </clip>
//
// The properties are x and y (the anchored position), z, scale, scaleX, scaleY, turn (in degrees, in the plane), flip
// (about the vertical axis), tilt (about the horizontal axis), width, height, opacity and active. A track without
// `object` moves the animated object itself.
struct Clip {
  enum class Property { X, Y, Z, Scale, ScaleX, ScaleY, Turn, Flip, Tilt, Width, Height, Opacity, Active };
  struct Track {
    std::string object;
    Property property;
    Curve curve;
  };
  struct CallAt {
    float time;
    std::string call;
    std::string place;  // the file and line of this call in the animation clip, for error messages
  };

  std::string name;
  float length = 0;
  std::vector<Track> tracks;
  std::vector<CallAt> events;

  // Reads an animation clip. A clip that was read before is reused. Throws Error with file and line if something is
  // wrong.
  static std::shared_ptr<const Clip> Named(const std::string& name);
  // Reads a clip from an XML text. Error messages name `place` as the text's source.
  static std::shared_ptr<const Clip> Read(const std::string& xml, const std::string& name, const std::string& place);
};

void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const Clip>& value);

}  // namespace veloria
