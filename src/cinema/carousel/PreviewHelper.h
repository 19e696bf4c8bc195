#pragma once

#include <stop_token>

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class FilmPlayer;
class RawImage;

// A card in the carousel of the cinema's page, with a picture or a silent film. Only cards with a web link can be
// tapped.
class PreviewHelper : public Component {
 public:
  Ref<RawImage> picture;
  Ref<FilmPlayer> film;
  Ref<Object> spinner;
  Picture noPicture;  // the picture that a card of the cinema's carousel shows if its own picture can't be loaded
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
  // Downloads the card's picture or film. If the download fails or is interrupted, it is tried again when the card is
  // shown the next time.
  void GetData();
  void Fetch(const std::string& address, const std::string& kind);
  void ShowMissing(const Picture& mark);
  void Show(Picture shown);
  bool IsInView() const;

  CinemaFeed::Item item_;
  bool isPrepared_ = false;
  // Whether the last download of the card's picture or film has failed without an answer.
  bool neverCame_ = false;
  std::stop_source wanted_{std::nostopstate};  // cancels the running download of the card's picture
  // The running download of the card's film, which stops when this pointer is released.
  std::shared_ptr<const void> download_;
};

}  // namespace veloria
