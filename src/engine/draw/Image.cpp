#include "engine/draw/Image.h"

namespace veloria {

VELORIA_COMPONENT(Image)
VELORIA_COMPONENT(RawImage)

void Image::Draw(Painter&) {}

void Image::Describe(Type& type) {
  Graphic::Describe(type);
  type.Field("picture", &Image::picture);
  type.Field("fillAmount", &Image::fillAmount);
  type.Field("fillMethod", &Image::fillMethod);
  type.Field("keepsRatio", &Image::keepsRatio);
  type.Field("isMirrored", &Image::isMirrored);
  type.Field("tileSize", &Image::tileSize);
  type.Attribute<Image>("slices", [](Image& image, const FieldContext& context, const std::string& text) {
    std::vector<float> widths;
    ReadField(context, &text, widths);
    if (widths.size() == 1) widths.resize(4, widths[0]);
    if (widths.size() != 4) context.Fail("slices are one or four widths, not \"" + text + "\"");
    std::copy(widths.begin(), widths.end(), image.slices.begin());
  });
}

void RawImage::Draw(Painter&) {}

void RawImage::Describe(Type& type) {
  Graphic::Describe(type);
  type.Field("texture", &RawImage::texture);
}

}  // namespace veloria
