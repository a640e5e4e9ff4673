#pragma once

// Every event key of the client with the arguments of its post, in order and with the exact type that each
// Value holds. Keys are texts: tables, layouts and patches use them by name too. Add a key here with the code
// that posts it, grouped by the part of the game that posts.
//
//   key                      arguments
//
// Menus and panels
//   OnMainMenuChanged        const MainTabMenu*, const MenuType*
//   CloseTop                 -                  the main screen is shown: the top bar goes
//   SetRedPointCount         const MenuType*, int
//   HideUiClosed             -                  the menu that showed nothing was left
//   ClickSkill               UnlockableSkillInfo, int32 level
//   CloseAllGarageInfoTip    -                  the selected skill was tapped again
