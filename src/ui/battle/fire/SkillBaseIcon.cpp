/*
 * Loads the skill atlas on first use and keeps it afterwards.
 */
#include "ui/battle/fire/SkillBaseIcon.h"

#include "ui/helpers/ClientPictures.h"

const Ptr<PlakAtlas>& SkillBaseIcon::SkillAtlas() const {
    if (!skillAtlas) skillAtlas = Client::ClientPictures::LoadAtlas("skill");
    return skillAtlas;
}
