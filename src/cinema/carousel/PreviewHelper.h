#pragma once

#include <stop_token>

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class FilmPlayer;
class RawImage;

// A card of the cinema's carousel. It shows a picture, or a film that plays without sound while the card is in view. A
// tap has an effect only if the card is a link.
class PreviewHelper : public Component {
 public:
  Ref<RawImage> picture;
  Ref<FilmPlayer> film;
  Ref<Object> spinner;
  Picture noPicture;  // shown if a picture or a film is missing
  Picture noFilm;

  // Downloads the card's picture or film, unless it is already there or being downloaded.
  void Init(const CinemaFeed::Item& item);
  void OnClick();

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  // Downloads the card's picture or film, which is then kept while the card is hidden. A download that has failed or
  // was interrupted is repeated when the card is shown again, and a failed one also when the cinema's feed was read
  // again.
  void GetData();
  void Fetch(const std::string& address, const std::string& kind);
  void Miss(const Picture& mark);
  void Show(Picture shown);
  bool IsInView() const;

  CinemaFeed::Item item_;
  bool isPrepared_ = false;
  bool neverCame_ = false;                     // whether the download of the picture or film got no answer
  std::stop_source wanted_{std::nostopstate};  // cancels the download of a picture
  std::shared_ptr<const void> download_;       // keeps the download of a film alive
};

}  // namespace veloria
