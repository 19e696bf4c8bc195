/*
 * Declares a full-screen picture viewer whose back button closes it and whose unfinished download
 * is cancelled on closing or destruction.
 */
#pragma once

#include <stop_token>

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class RawImage;

// Shows a picture on the whole screen.
class ImageHelper : public Component, public BackListener {
 public:
  Ref<RawImage> picture;
  Ref<Object> spinner;

  void LoadImage(const std::string& url);
  void Close();
  void OnBack() override { Close(); }
  void OnDestroy() override { wanted_.request_stop(); }
  static void Describe(Type& type);

 private:
  // Starts without a stop state, so request_stop does nothing before the first LoadImage.
  std::stop_source wanted_{std::nostopstate};
};

}  // namespace veloria
