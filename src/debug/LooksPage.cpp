/*
 * Lets someone change the clothes and colours of one generic customer who is visible on the map.
 * looksPage takes the model from findModel, then writeSkins offers a choice for each row of the
 * slots table, and writeColours one for each channel of each palette in the model's recolour
 * settings. The choices act later, so they hold the customer's parts weakly and do nothing once
 * these are gone.
 */
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/shared/RecolorConfig.h"
#include "debug/DebugOptions.h"
#include "engine/EnumNames.h"
#include "foundation/Injection.h"
#include "meta/characters/GenericCustomer.h"
#include "meta/characters/GenericCustomerReskin.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/RecolorItem.h"

namespace mirrowen {
namespace {

using Skins = std::vector<std::string>;
using Worn = GenericCustomerReskin::SkinConfiguration;

// Ties a slot's title to two member pointers: the list of skins it can wear, and the field of the
// configuration that holds the index into that list. A new slot needs only a new row here, as
// writeSkins works from the table.
constexpr struct {
  const char* name;
  Skins GenericCustomerReskin::*skins;
  int32_t Worn::*worn;
} slots[] = {{"hair", &GenericCustomerReskin::m_hairSkins, &Worn::hair},
             {"eyes", &GenericCustomerReskin::m_eyesSkins, &Worn::eyes},
             {"nose", &GenericCustomerReskin::m_noseSkins, &Worn::nose},
             {"mouth", &GenericCustomerReskin::m_mouthSkins, &Worn::mouth},
             {"head", &GenericCustomerReskin::m_headSkins, &Worn::head},
             {"topGarment", &GenericCustomerReskin::m_topGarmentSkins, &Worn::topGarment},
             {"bottomGarment", &GenericCustomerReskin::m_bottomGarmentSkins, &Worn::bottomGarment},
             {"accessory", &GenericCustomerReskin::m_accessories, &Worn::accessory},
             {"vest", &GenericCustomerReskin::m_vest, &Worn::vest},
             {"hairAccessory", &GenericCustomerReskin::m_hairAccessories, &Worn::hairAccessory}};

// Somebody without a name who stands in town.
GenericCustomer* findModel() {
  // Takes the first visible customer that has a reskin object, which looksPage then uses without
  // another check. Null if there is no manager or no such customer.
  const auto* customers = Injection::Get<MapCustomerManager>();
  if (!customers) return nullptr;
  for (GenericCustomer* customer : customers->visibleGenericCharacters())
    if (customer->reskinObject()) return customer;
  return nullptr;
}

void writeSkins(DebugPage& page, GenericCustomerReskin& clothes) {
  for (const auto& slot : slots) {
    const Skins& skins = clothes.*slot.skins;
    // The cast turns a negative index into a huge one, so the single comparison below catches both
    // ends: -1 shows an empty text, just as an index past the list does.
    const auto worn = size_t(clothes.SkinConfig().*slot.worn);
    page.choice(slot.name,
                worn < skins.size() ? skins[worn] : "",
                skins,
                [clothes = Weak(&clothes), slot](const std::string& skin) {
                  if (!clothes) return;
                  // Starts from what is worn at this moment, so changes made in other slots since
                  // the page was written are kept.
                  Worn config = clothes->SkinConfig();
                  // The position in the list is the index to wear: the third skin gives 2.
                  config.*slot.worn = int32_t(std::ranges::find(clothes.get()->*slot.skins, skin) -
                                              (clothes.get()->*slot.skins).begin());
                  clothes->CustomiseCharacter(config);
                });
  }
}

// The other channels keep theirs.
void recolour(RecolorItem& item, SplatColor channel, const HighlightShadow& pair) {
  // Works on a copy of the current colours, replaces one channel, and builds a whole new palette
  // from the result. Each channel gets exactly one option, so the palette leaves no other colour
  // to pick.
  auto colours = item.colorSettings();
  colours[channel] = {pair.m_highlightColor, pair.m_shadowColor};
  const auto palette = make<ColorPalette>();
  for (const auto& [part, chosen] : colours) {
    const auto option = make<HighlightShadow>();
    option->m_highlightColor = chosen.highlight;
    option->m_shadowColor = chosen.shadow;
    const auto& mapping = palette->m_colorMappings.emplace_back(make<ColorMapping>());
    mapping->m_splatColor = part;
    mapping->m_colorOptions = {option};
  }
  item.GenerateColoursAndInitialise(*palette);
}

void writeColours(DebugPage& page, RecolorItem& item, const ColorPalette& palette, const std::string& name) {
  page.heading("Palette " + name);
  for (const Ref<ColorMapping>& channel : palette.m_colorMappings) {
    Skins pairs;
    // Pairs are numbered from 1 for the reader, and the callback takes the 1 off again: "3" means
    // index 2.
    for (size_t i = 1; i <= channel->m_colorOptions.size(); ++i) pairs.push_back(std::to_string(i));
    page.choice(std::string(enumName<SplatColor>(int32_t(channel->m_splatColor))) + name,
                "",
                pairs,
                [item = Weak(&item), channel](const std::string& pair) {
                  const size_t index = std::stoul(pair) - 1;
                  if (item) recolour(*item, channel->m_splatColor, *channel->m_colorOptions.at(index));
                });
  }
}

}  // namespace

// For those who dress the people of the town.
void looksPage(DebugPage& page) {
  GenericCustomer* model = findModel();
  if (!model) return page.heading("There is nobody in town to try it on.");
  writeSkins(page, *model->reskinObject());
  auto* item = model->characterController()->object().find<RecolorItem>();
  const RecolorConfig* config = model->definition()->m_recolorConfig.value();
  // A missing item or config ends the loop before its first round, so the skins still appear
  // without any palettes. The number passed on counts from 1 and keeps the titles of equal
  // channels in different palettes apart.
  for (size_t i = 0; item && config && i < config->m_palettes.size(); ++i)
    writeColours(page, *item, *config->m_palettes[i], std::to_string(i + 1));
}

}  // namespace mirrowen
