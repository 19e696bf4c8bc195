/*
 * Connects attribute names to fields of both components; those that concern the look go into a
 * material that the model gets for itself first.
 */
#include "engine/space/Model.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(Model)
VELORIA_COMPONENT(TouchBox)

Material& Model::OwnMaterial() {
  // Copies even an unshared material, so a reference from an earlier call no longer leads to this
  // model's look.
  material = std::make_shared<Material>(*material);
  return *material;
}

void Model::Describe(Type& type) {
  VELORIA_FIELDS(Model, mesh);
  const auto add = [&type](const char* name, auto Material::* member) {
    type.Attribute<Model>(name, [member](Model& model, const FieldContext& context, const std::string& text) {
      ReadField(context, &text, model.OwnMaterial().*member);
    });
  };
  add("color", &Material::color);
  add("texture", &Material::texture);
  add("bumps", &Material::bumps);
  add("glossiness", &Material::glossiness);
  add("gloss", &Material::gloss);
}

void TouchBox::Describe(Type& type) { VELORIA_FIELDS(TouchBox, center, size); }

}  // namespace veloria
