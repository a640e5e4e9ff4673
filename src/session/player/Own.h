/*
 * Shortens the way to parts of the player's state. Each call asks PlayerData::Instance() again, so
 * a reference kept from before Clear() doesn't lead to the new player's data. IsInTeam needs the
 * login's data.
 */
#pragma once

#include "session/player/PlayerData.h"
#include "session/player/rank/PlayerRankData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "session/player/team/TeamData.h"

// What the player who is signed in has, in short.
namespace Own {

inline SeasonData& Season() { return *PlayerData::Instance().SeasonData; }
inline ShopData& Shops() { return *PlayerData::Instance().ShopData; }
inline TeamData& Team() { return *PlayerData::Instance().TeamData; }
inline Client::UI::Rank::PlayerRankData& Ranks() { return *PlayerData::Instance().RankData; }
inline bool IsInTeam() { return PlayerData::Instance().Info()->has_joined_team(); }

} // namespace Own
