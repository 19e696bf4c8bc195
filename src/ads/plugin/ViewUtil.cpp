/*
 * Copies the parts of a native advert into the game objects of a view and connects its button with
 * the ad network. `Fill` skips the objects that the view doesn't name and passes the others to the
 * setters, which also choose font and side by the language of the text.
 */
#include "ads/plugin/ViewUtil.h"

#include "engine/draw/Image.h"
#include "engine/ui/Button.h"

namespace veloria {

void ViewUtil::Fill(const NativeAdView& view, AdiverySdk::Native& ad, const VelorAdsSettings& settings) {
  if (view.TitleText) SetText(*view.TitleText, ad.Headline(), settings);
  if (view.AdvertiserText) SetText(*view.AdvertiserText, ad.Advertiser(), settings);
  if (view.DescriptionText) SetText(*view.DescriptionText, ad.Description(), settings);
  if (view.IconImage) SetImage(*view.IconImage, ad.Icon());
  if (view.BannerImage) SetImage(*view.BannerImage, ad.MainImage());
  if (!view.CtaButton) return;
  SetButtonText(*view.CtaButton, ad.CallToAction(), settings);
  // Holds the advert weakly, so the button doesn't keep it alive. Once the advert is gone, a tap
  // does nothing.
  RegisterCallToAction(*view.CtaButton, [native = ad.weak_from_this()] {
    if (const auto alive = native.lock()) alive->RecordClick();
  });
}

void ViewUtil::SetText(Object& object, const std::string& text, const VelorAdsSettings& settings) {
  Text& label = object.Get<Text>();
  const bool isEnglish = IsEnglish(text);
  label.text = text;
  label.start = isEnglish ? LineStart::Left : LineStart::Right;
  // If the settings have no font for the language, the label keeps the one it has.
  label.font = (isEnglish ? settings.enFont : settings.faFont).value_or(label.font);
}

void ViewUtil::SetButtonText(Object& object, const std::string& text, const VelorAdsSettings& settings) {
  if (Text* label = object.FindBelow<Text>()) SetText(label->GetObject(), text, settings);
}

void ViewUtil::SetImage(Object& object, const Picture& picture) {
  // `Image` goes first, and `RawImage` is tried only without it. An object with neither stays
  // unchanged.
  if (Image* image = object.Find<Image>()) {
    image->picture = picture;
  } else if (RawImage* raw = object.Find<RawImage>()) {
    raw->texture = picture;
  }
}

void ViewUtil::RegisterCallToAction(Object& object, std::function<void()> onCall) {
  Button* button = object.Find<Button>();
  if (!button) button = &object.Add<Button>();
  button->tap.Replace(std::move(onCall));
}

bool ViewUtil::IsEnglish(std::string_view text) {
  // Tests for bytes below 0x80, so digits and punctuation count as English too: "Play 2 win!"
  // passes, but "Café" in UTF-8 doesn't. The cast is needed because `char` can be signed, and then
  // bytes from 0x80 on would be negative and pass. An empty text must be excluded first, because
  // `all_of` is true for it.
  return !text.empty() && std::ranges::all_of(text, [](char c) { return static_cast<unsigned char>(c) < 0x80; });
}

}  // namespace veloria
