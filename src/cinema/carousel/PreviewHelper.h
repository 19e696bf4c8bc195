#pragma once

#include <stop_token>

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class FilmPlayer;
class RawImage;

// A card of the carousel: a picture, or a film that runs silently while it is in view. Only a link can be tapped.
class PreviewHelper : public Component {
 public:
  Ref<RawImage> picture;
  Ref<FilmPlayer> film;
  Ref<Object> spinner;
  Picture noPicture;  // what is shown in the place of what can't be
  Picture noFilm;

  // Fetches what it shows, unless that is there or on its way.
  void Init(const CinemaFeed::Item& item);
  void OnClick();

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  // What was fetched stays, also while the card is hidden. What failed is tried again when the card is next shown, or
  // the feed has come anew.
  void GetData();
  void Fetch(const std::string& address, const std::string& kind);
  void Miss(const Picture& mark);
  void Show(Picture shown);
  bool IsInView() const;

  CinemaFeed::Item item_;
  bool isPrepared_ = false;
  bool neverCame_ = false;                     // there was no answer
  std::stop_source wanted_{std::nostopstate};  // of a picture that is on its way
  std::shared_ptr<const void> download_;       // of a film
};

}  // namespace veloria
