/*
 * Fills the picture and the name from a profile before switching the object on, so a hidden view
 * appears with its new content.
 */
#include "teammatch/ui/PvpPlayerSearchView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "teammatch/manager/PVPConfig.h"

void PvpPlayerSearchView::Show(const PvpPlayerProfile& profile) {
  Avatar->Texture = profile.Avatar;
  // The whole picture, whatever part was set before.
  Avatar->Uv = {0, 0, 1, 1};
  Nickname->Rich = false;  // whatever players call themselves
  Nickname->SetText(profile.Nickname);
  Self()->SetActive(true);
}

void PvpPlayerSearchView::Describe(Type<PvpPlayerSearchView>& type) {
  type.Field("Avatar", &PvpPlayerSearchView::Avatar);
  type.Field("Nickname", &PvpPlayerSearchView::Nickname);
}
