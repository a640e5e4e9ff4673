#pragma once

// Every event key of the client with the arguments of its post, in order and with the exact type that each
// Value holds. Keys are texts: tables, layouts and patches use them by name too. Add a key here with the code
// that posts it, grouped by the part of the game that posts.
//
//   key                      arguments
//
// The player's state
//   Friends, mail, notices
//   UpdateLinkedPlayers      -                  friends or members of the army group came, went or changed
//   FlushFriendChatIcon      int64 player       is no friend any more
//   CancelTeamMemberInvite   int64 player, bool left the army group (otherwise the friends)
//   SendInvitationSuccess    -
//   HandleInvitation         -                  an invitation was answered
//   RemoveFriendSuccess      -
//   OnRecommondFriendSucess  -
//   FlushSocialRedDot        -
//   OnRefreshMailRedPoint    int32 unread
//   DeleteMailSuccess        bool               always true
//   GetMailContentCallBack   -
//   RewardMailSuccess        -
//   NoticeCount              int32 unread
//
//   Chat
//   ReciveChat               -                  there are new lines, or running texts
//   SendMessageSuccess       -
//   NewMessageCount          int32 unread
//   CreateFriendChat         int64 friend, bool the player sent the line
//   QuitGroup, QuitTeam      -                  the channel's lines are gone
//
//   Team
//   TeamStateChange          -                  the player joined or lost a team, or his own state changed
//   FlushTeamMember          -                  its list of members changed
//   FlushTeamState           -                  a member's state changed
//   FlushModelSelectUI       -                  its mode changed
//   OnModelSelectClick       -                  the player changed its mode
//   CheckTeamInvited         -                  invitations or applications to the player changed
//   RequestTeamSuccess       Ptr<Pb::PbPlayerProfile> whom the player invited
//   CancleRequestTeam        int64 player       whose invitation was taken back
//   ApplyJoinTeam            Ptr<Pb::PbPlayerProfile> whose team the player wants to join
//   CancleApplyJoinTeam      int64 player
//   OnMemberCancelJoin       int64 player       nothing is open between the two any more
//   KickMemberSuccess        int64 player
//   PlayerStateReady         -
//   TeamDissolve             -
//   EnterMatchUI             -                  the team was put into the queue, outside the hall
//   TeamTryAgain             int32 TeamData::PlayerState, int64 player
//   TeamMemberExit           -
//
//   Army group
//   GetGroupRemommond        Ptr<Pb::PbGroupAbstracts> may be none; SearchGroup too
//   SearchGroup              Ptr<Pb::PbGroupAbstracts>
//   GetGroupDetailSuccess    -
//   SaveGroupInfoSuccess     -
//   ModifyGroupNameSuccess   -
//   FlushGroupNotice         -
//   FlushGroupInfo           -
//
//   Leaderboards
//   GetRankDataSuccess       bool               the player, or his group, is on the board
//   SetTankRank              int32
//
//   Season, activities, system
//   OnRequestSeasonSuccess   -
//   ReceiveBattlePassRewardSuccess -
//   BuyPremiumBattlePassSuccess    -
//   BuyBattlePassLevelSuccess      -
//   GetTaskAwardSuccess      -
//   OneClickReceiveSuccess   -
//   OnTaskChange             -                  only while the season's tasks are shown
//   DownLoadActivitySuccess  -                  the configuration's request was answered
//   FlushActivityRedDot      -
//   FlushActivityUI          -
//   PickUpNameSuccess        -
//   CheatCallBack            -
//
//   Session and player
//   OnLoginSuccess           -                  the login is complete
//   OnNetworkBrokened        -                  the connection was given up during a battle
//   OnItemsChanged           Ptr<Pb::ItemChanged>
//   OnAttributesChanged      -                  cups or experience
//   FlushMainUI              -                  the cups changed
//   FlushTokenCnt            -
//   UpgradeItemSuccess       int32 item
//   EquipTankSuccess         -
//   OnDecorationEquiped, OnCrewChanged, SetBattleExpressionSuccess  -
//   RewardGrowRoadItemSucceed      -
//   OpenTokenBoxSuccess      Ptr<Pb::OpenChestResponse>
//   OnAdRewardRecived        -
//   FlushShopUI              -                  something was bought or redeemed
//   GetShopInfoSuccess       -
//   ChangeNameSuccess        string             the new name
//   ChangeAvatarSuccess, ChangeHallSuccess  -
//   PlayerStatistics         Ptr<Pb::PlayerStatistics>
//   OnSearchFriendResult     Ptr<Pb::SearchPlayerResponse>
//   UpdateMatchStatistics    Ptr<Pb::BattleMatchStatistics>
//   MatchSuccess             -                  assigned to a battle while the match screen is open
//   BattleEnd                Ptr<Pb::PbBattleReport> of the battle that was played
//   GetBattleReportsSuccess  -
//
// Menus and panels
//   OnMainMenuChanged        const MainTabMenu*, const MenuType*
//   CloseTop                 -                  the main screen is shown: the top bar goes
//   SetRedPointCount         const MenuType*, int
//   HideUiClosed             -                  the menu that showed nothing was left
//   ClickSkill               UnlockableSkillInfo, int32 level
//   CloseAllGarageInfoTip    -                  the selected skill was tapped again
//
// The start
//   HotUpdateValue           float              how far the download is, 0 to 1
//   ShowSeverSelectionUI     -                  the player has signed in
//   OnChangeShareBigin       -                  the screen is about to be photographed
//   OnChangeShareEnd         -
