/*
 * Gives names to the 16-bit result numbers that replies and local checks have in common, with 0
 * for success. The numbers lie in loose blocks by subject, but neither the order of the lines nor
 * the names are a sure guide to them. As the player's text is chosen by number alone, names with
 * an equal number show the same text. Before adding a code, search for its number and not only for
 * its name.
 */
#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common {

// Codes of server replies and of checks on this side. The player reads the text with the key "ERROR_CODE_"
// and the number; several names share one.
struct ErrorCode {
    using Code = std::uint16_t;

    // Being 0, it tests as false. ItemBatchEnough returns it when every wanted item is covered,
    // and also for an empty list.
    static constexpr Code None = 0;
    // Its text has the key "ERROR_CODE_1".
    static constexpr Code NetworkAnomaly = 1;
    static constexpr Code ModelNotOpen = 2;

    static constexpr Code ErrGetServersFaild = 101;
    static constexpr Code ErrServerIsBusy = 102;

    static constexpr Code ErrRuntimeException = 1001;
    static constexpr Code ErrRequestTimeout = 1002;
    static constexpr Code ErrVersionMismatch = 1003;
    static constexpr Code ErrServerNotOpen = 1004;
    static constexpr Code ErrGetConnectToken = 1005;
    static constexpr Code ErrConnectFailed = 1006;
    static constexpr Code ErrConnectTokenVaild = 1007;
    static constexpr Code ErrConnectNotWithUdid = 1008;
    static constexpr Code ErrRequestFrequently = 1009;
    static constexpr Code ErrAccoutAuthFailed = 1010;
    static constexpr Code ErrSocialShutdown = 1011;
    static constexpr Code ErrDbShutdown = 1012;
    static constexpr Code ErrStorageDataFailed = 1013;
    static constexpr Code ErrRankShutdown = 1014;

    // Has the same number as ErrInvalidNameLen, so code that receives 1102 can't tell the two
    // apart, and a switch with a case for each doesn't compile.
    static constexpr Code ErrNameDirty = 1102;
    // The lowest number of this block, though it stands second.
    static constexpr Code ErrNameIllegal = 1101;
    static constexpr Code ErrInvalidNameLen = 1102;
    static constexpr Code ErrNameDuplicate = 1103;
    static constexpr Code ErrSystemError = 1104;
    static constexpr Code ErrInvalidParameter = 1105;
    static constexpr Code ErrInvalidItem = 1106;
    static constexpr Code PlayerShipNotFound = 1107;
    static constexpr Code ErrInvalidModeId = 1108;
    static constexpr Code ErrInvalidEquipmentSlot = 1109;
    // 1110 is also ErrCreditsInsufficient. A handler has to know which request the reply belongs
    // to before it treats the number as a missing player.
    static constexpr Code ErrPlayerNotFound = 1110;
    // 1111 is also ErrDiamondsInsufficient, so here too the request decides the meaning.
    static constexpr Code ErrCanNotMatchQueue = 1111;
    // The four message codes run from 1120 to 1123 and stand before the lower numbers 1110 to
    // 1115; within this list, 1116 to 1119 are unused.
    static constexpr Code MessagePlayerSilence = 1120;
    static constexpr Code MessageSendFrequently = 1121;
    static constexpr Code MessageLengthLimited = 1122;
    static constexpr Code MessageDuplicate = 1123;
    // The first of four codes that GetInsufficientCode can return: 1110 for Credits, 1111 for
    // Diamonds, 1112 for Golds and 1113 for any other item.
    static constexpr Code ErrCreditsInsufficient = 1110;
    static constexpr Code ErrDiamondsInsufficient = 1111;
    static constexpr Code ErrGoldsInsufficient = 1112;
    // The fallback of GetInsufficientCode, so it doesn't tell which item was short. A caller that
    // wants to name the item must find it itself.
    static constexpr Code ErrCostInsufficient = 1113;
    static constexpr Code ErrCupsInsufficient = 1114;
    // ItemBatchEnough doesn't return this code: a shortage of an ordinary item gives 1113 instead.
    static constexpr Code ErrItemsInsufficient = 1115;

    static constexpr Code ErrUpgradeItem = 1200;
    static constexpr Code ErrUnexpectedNewbieStep = 1201;
    static constexpr Code ErrRewardReceived = 1202;

    static constexpr Code ErrRefreshModeIdNotMatch = 1301;
    static constexpr Code ErrRefreshModeRewardAlreadyReceived = 1302;
    static constexpr Code ErrInvalidModeSlotId = 1303;
    static constexpr Code ErrRefreshModeSlotId = 1304;

    static constexpr Code InvalidHeadPortraitId = 1400;
    static constexpr Code HeadPortraitIdLocked = 1401;
    // Account links use 1410 to 1413, in the same hundred as the head portraits at 1400 and 1401.
    static constexpr Code ErrAccountHasLink = 1410;
    static constexpr Code ErrAccountInvalidChannel = 1411;
    static constexpr Code ErrAccountCantUnlink = 1412;
    static constexpr Code ErrAccountUnlinkFailed = 1413;

    static constexpr Code ErrMailId = 1500;
    static constexpr Code ErrMailEnclosure = 1501;
    static constexpr Code ErrMailNotCanDelete = 1502;
    // Battle skills share the hundred of the mail codes: mail ends at 1502 and skills run from
    // 1510 to 1517.
    static constexpr Code ErrSkillReachUseLimit = 1510;
    static constexpr Code ErrSkillCdNotReady = 1511;
    static constexpr Code ErrSkillNotFind = 1512;
    static constexpr Code ErrSkillNotLoading = 1513;
    static constexpr Code ErrSkillNotMeetCond = 1514;
    static constexpr Code ErrHealthIsHigh = 1515;
    static constexpr Code ErrNotBreakdown = 1516;
    static constexpr Code ErrSkillAngerNotFull = 1517;

    static constexpr Code ErrFriendInviteSelf = 1600;
    static constexpr Code ErrFriendAlreadyFriend = 1601;
    static constexpr Code ErrFriendAlreadyInvite = 1602;
    static constexpr Code ErrFriendInvalidPlayerId = 1603;
    static constexpr Code ErrFriendInvalidInvite = 1604;
    static constexpr Code ErrFriendInvalidHandleType = 1605;
    static constexpr Code ErrFriendReachLimit = 1606;
    static constexpr Code ErrFriendOtherReachLimit = 1607;

    static constexpr Code GroupInsufficientAuthority = 1700;
    static constexpr Code GroupJoined = 1701;
    static constexpr Code GroupApplyHandled = 1702;
    static constexpr Code GroupLeaderNotQuit = 1703;
    static constexpr Code GroupNameUsed = 1704;
    static constexpr Code GroupLoading = 1705;
    static constexpr Code GroupNotJoined = 1706;
    static constexpr Code GroupApplyed = 1707;
    static constexpr Code GroupNotExist = 1708;
    static constexpr Code GroupNotAppointSelf = 1709;
    static constexpr Code GroupMemberNotExist = 1710;
    static constexpr Code ErrGroupMemberFull = 1711;
    static constexpr Code ErrGroupRejectJoin = 1712;
    static constexpr Code ErrGroupInvaildOperate = 1713;
    // Team codes begin here within the hundred of the groups, which end at 1713. They run to 1780,
    // with 1750 to 1759 and 1769 unused in this list.
    static constexpr Code ErrHasCreatedTeam = 1740;
    static constexpr Code ErrTeamSelfHasInvitation = 1741;
    // The number is 1741 plus the digit in the name, so ErrInviteFailed3 is 1744. A fifth one
    // couldn't follow on, as 1746 is ErrMemberHasTeam.
    static constexpr Code ErrInviteFailed1 = 1742;
    static constexpr Code ErrInviteFailed2 = 1743;
    static constexpr Code ErrInviteFailed3 = 1744;
    static constexpr Code ErrInviteFailed4 = 1745;
    static constexpr Code ErrMemberHasTeam = 1746;
    static constexpr Code ErrTeamMemberOffline = 1747;
    static constexpr Code ErrTeamMemberBusy = 1748;
    static constexpr Code ErrOtherHasTeamInvitation = 1749;
    // The number is 1759 plus the digit in the name: ErrTeamApplyFailed5 is 1764. The row ends
    // with the eighth at 1767, since 1768 is ErrTeamHandleApplyFailed.
    static constexpr Code ErrTeamApplyFailed1 = 1760;
    static constexpr Code ErrTeamApplyFailed2 = 1761;
    static constexpr Code ErrTeamApplyFailed3 = 1762;
    static constexpr Code ErrTeamApplyFailed4 = 1763;
    static constexpr Code ErrTeamApplyFailed5 = 1764;
    static constexpr Code ErrTeamApplyFailed6 = 1765;
    static constexpr Code ErrTeamApplyFailed7 = 1766;
    static constexpr Code ErrTeamApplyFailed8 = 1767;
    static constexpr Code ErrTeamHandleApplyFailed = 1768;
    static constexpr Code ErrTeamInvitationNotExist = 1770;
    static constexpr Code ErrTeamApplicationNotExist = 1771;
    static constexpr Code ErrTeamNotExist = 1772;
    static constexpr Code ErrTeamNotHasAuthority = 1773;
    static constexpr Code ErrTeamInvaildOperate = 1774;
    static constexpr Code ErrTeamIsFull = 1775;
    static constexpr Code ErrTeamIsInMatch = 1776;
    static constexpr Code ErrTeamUsedSameTankType = 1777;
    static constexpr Code ErrTeamDequeueFailed = 1778;
    static constexpr Code ErrHasTeamNotQueueFailed = 1779;
    static constexpr Code ErrModeCanNotTeamBattle = 1780;

    // Battle pass and season codes fill 1800 to 1809 without a gap; the next number free in this
    // list is 1810.
    static constexpr Code ErrAlreadyHasPremiumBattlePass = 1800;
    static constexpr Code ErrNotHasPremiumBattlePass = 1801;
    static constexpr Code ErrBattlePassLevelLow = 1802;
    static constexpr Code ErrBuyBattlePassInvalidLevel = 1803;
    static constexpr Code ErrAlreadyRewarded = 1804;
    static constexpr Code ErrInvalidSeasonTaskReward = 1805;
    static constexpr Code ErrSeasonTaskCountRewarded = 1806;
    static constexpr Code ErrTaskFinishCountLow = 1807;
    static constexpr Code ErrSeasonEnded = 1808;
    static constexpr Code ErrInvalidSeasonId = 1809;
    static constexpr Code ErrTaskInvalidId = 1850;
    static constexpr Code ErrTaskNotFinished = 1851;
    static constexpr Code ErrTaskRewarded = 1852;
    static constexpr Code ErrActivityInvalidId = 1855;
    static constexpr Code ErrActivityNotFinished = 1856;
    static constexpr Code ErrActivityNoGrowthFund = 1857;
    static constexpr Code ErrActivityGrowthFundAlreadyBuy = 1858;
    static constexpr Code ErrDecorationNotHave = 1860;
    static constexpr Code ErrInvalidDecorationId = 1861;
    static constexpr Code ErrDecorationNotMatch = 1862;
    static constexpr Code ErrInvalidHallScene = 1870;
    static constexpr Code ErrHallSceneLocked = 1871;

    static constexpr Code ErrShopGoodNotExist = 1900;
    static constexpr Code ErrInvalidGoodId = 1901;
    static constexpr Code ErrInvalidBuyCount = 1902;
    static constexpr Code ErrNotOnSale = 1903;
    // Separate from the Insufficient codes around 1110, so it has a text of its own, and a handler
    // for those numbers doesn't catch it.
    static constexpr Code ErrNotEnough = 1904;
    static constexpr Code ErrGoodNotInList = 1905;
    static constexpr Code ErrShopCanNotMultiBuy = 1906;
    static constexpr Code ErrShopTankExist = 1907;
    static constexpr Code ErrRandomChestLimit = 1915;

    static constexpr Code PlayerCrewNotFound = 2000;
    static constexpr Code ErrInvalidCrewId = 2001;

    static constexpr Code ErrInvalidCode = 2100;
    static constexpr Code ErrOutOfDate = 2101;
    static constexpr Code ErrCodeAlreadyUsed = 2102;
    static constexpr Code ErrInvalidChannel = 2103;
    static constexpr Code ErrCodeGroupUsed = 2104;
    static constexpr Code ErrPlayerAlreadyUsed = 2105;
    static constexpr Code ErrTankNotExist = 2110;
    // Three codes concern a crew member that can't be used: this one, PlayerCrewNotFound with 2000
    // and ErrInvalidCrewId with 2001. Their numbers differ, so a check for one misses the others.
    static constexpr Code ErrCrewNotExist = 2111;

    // Invite codes have their own block: a used one gives ErrInviteCodeUsed with 2202, not
    // ErrCodeAlreadyUsed with 2102.
    static constexpr Code ErrInviteCodeInvalid = 2200;
    static constexpr Code ErrInviteCodeSelf = 2201;
    static constexpr Code ErrInviteCodeUsed = 2202;
    static constexpr Code ErrInviteCodeRunOut = 2203;

    static constexpr Code FeedbackTypeError = 2300;
    static constexpr Code AdInCd = 2310;

    static constexpr Code ErrBuybackAlive = 2500;
    // Has the same number as ErrBuybackCreditsNotEnough on the next line. A reply of 2501 alone
    // doesn't show whether the respawn had already happened or the credits were short.
    static constexpr Code ErrBuybackAlreadyRespawn = 2501;
    static constexpr Code ErrBuybackCreditsNotEnough = 2501;
    // The highest number in the list, far below the 65,535 that Code can hold.
    static constexpr Code ErrBuybackAllianceAllDead = 2502;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::ErrorCode;
