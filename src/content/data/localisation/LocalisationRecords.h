/*
 * Declares localisation records that only hold data. The database record reaches its texts, its
 * assets and the joining words through one Ref each. Apart from it stands a text with a base
 * version, a switch and a list of translations, each of which pairs a language code with its text.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LocTextDefinition;

// Declared ahead because the records below name these types in a Ref before their definitions
// come.
class GenericLoc;
class InPlaceLocalisedText;
class LocAssetDefinition;

class LocalisationDatabase : public VeskTableItem {
 public:
  Ref<LocTextDefinition> m_locTexts;
  Ref<LocAssetDefinition> m_locAssets;
  Ref<GenericLoc> m_generic;
  MIRROWEN_RECORD(LocalisationDatabase, VeskTableItem)
};

class LocAssetDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_font;
  MIRROWEN_RECORD(LocAssetDefinition, VeskTableItem)
};

class GenericLoc : public VeskItem {
 public:
  LocString m_or;
  LocString m_and;  // DRAFT absent: as slot 0
  MIRROWEN_RECORD(GenericLoc, VeskItem)
};

class InPlaceLocalisableText : public VeskItem {
 public:
  std::string m_baseText;
  bool m_useInPlaceLocalisation = false;
  std::vector<Ref<InPlaceLocalisedText>> m_localisedTexts;
  MIRROWEN_RECORD(InPlaceLocalisableText, VeskItem)
};

class InPlaceLocalisedText : public VeskItem {
 public:
  std::string m_languageCode;
  std::string m_text;
  MIRROWEN_RECORD(InPlaceLocalisedText, VeskItem)
};

}  // namespace mirrowen
