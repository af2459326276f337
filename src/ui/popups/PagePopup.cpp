/*
 * Shows a text page from the game's own files, on the loading screen while that is up and as a
 * system popup otherwise. ShowPopup() chooses the way, and both ways end in read(), which replaces
 * the old sections with those of the page in the current language.
 */
#include "ui/popups/PagePopup.h"

#include <sstream>

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Stage.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

SCREEN_TYPE(PageSection, Component, (m_heading, m_text))
SCREEN_TYPE(PagePopup, BootstrapPopupBase, (m_title, m_sections, m_section))

void PagePopup::ShowPopup(const std::string& page) {
  const Guid source = guidOfPath("templates/PagePopup");
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  if (loading.isShown()) {
    ShowPopupOnLoadingScreen<PagePopup>(source, [page, &loading](PagePopup& popup) {
      popup.read(page);
      // The game is there: nobody wants to find the page on the next loading screen.
      loading.onHide.set(popup, [&popup](IUiShowHide&) { popup.Close(); });
      // Nobody else looks after the back key there.
      Injection::Need<Stage>().back.set(popup, [&popup] { popup.Close(); });
      // The loading screen may have gone before this setup runs. Its onHide would then have come
      // too early for the handler above, and the page would stay open.
      if (!loading.isShown()) popup.Close();
    });
  } else {
    Injection::Need<MoravelUIPopupController>().ShowPopup<PagePopup>(
        source, [page](PagePopup& popup) { popup.read(page); }, &DefaultLayers::SystemPopups);
  }
}

// Its first line is the title. One that begins with "# " is a heading.
void PagePopup::read(const std::string& page) {
  // A popup that is shown again still has the sections of its last page. The copy is needed
  // because destroying a child changes the list.
  for (const auto& old : std::vector(m_sections->children())) old->destroy();
  const std::string file = "pages/" + Loc::GetCurrentLanguage()->code + "/" + page + ".txt";
  // A file that can't be read counts as empty: the title is cleared and no section is made.
  std::istringstream lines(readFile(assetPath(file)).value_or(""));
  std::getline(lines, m_title->m_text);
  const std::string folder = Injection::Need<Device>().dataFolder.string();
  PageSection* section = nullptr;
  for (std::string line; std::getline(lines, line);) {
    const bool isHeading = line.starts_with("# ");
    // Text before the first heading gets a section of its own, with the heading hidden.
    if (isHeading || !section) {
      section = m_section.instantiate(*m_sections);
      section->m_heading->object().setActive(isHeading);
    }
    if (isHeading) {
      // "# Saves" becomes "Saves", while "#Saves" without the space is ordinary text.
      section->m_heading->m_text = line.substr(2);
    } else if (!line.empty()) {
      std::string& text = section->m_text->m_text;
      // Lines are joined by a single line break and empty ones are dropped, so an empty line in
      // the file leaves no gap on the page.
      text += (text.empty() ? "" : "\n") + Loc::DoReplacement(line, "FOLDER", folder);
    }
  }
}

}  // namespace mirrowen
