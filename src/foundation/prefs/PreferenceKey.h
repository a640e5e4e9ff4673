#pragma once

// Names of the preferences that several parts of the client share. The other ones stand with their owners.
struct PreferenceKey {
    static constexpr const char* MusicValume = "MusicValume";             // 0 to 1; at first 0.5
    static constexpr const char* AudioValume = "AudioValume";             // 0 to 1; at first 1
    static constexpr const char* FrameQuality = "FrameQuality";           // 0 to 2
    static constexpr const char* SlidSensitivity = "SlidSensitivity";     // battle camera; at first 0.5
    static constexpr const char* CtrlType = "CtrlType";                   // controls of the battle
    static constexpr const char* DynamicEasyTouch = "DynamicEasyTouch";   // 1: the joystick follows the touch
    static constexpr const char* ShopNew = "ShopNew";                     // by good id: when first seen
    static constexpr const char* CrewSort = "CrewSort";                   // order of the crew list
    static constexpr const char* TankSort = "TankSort";                   // order of the tank list, 0 to 4
    static constexpr const char* CameraDistanceKey = "CameraDistanceKey"; // slider of the battle camera
    static constexpr const char* PopUpWay = "PopUpWay";               // + player id: pop-ups' last closing
    static constexpr const char* ActivityRedDot = "ActivityRedDot";   // by activity id: 1 once opened
    static constexpr const char* Language = "Language";               // key of the interface language
    static constexpr const char* LastServer = "last_login_server_id"; // id of the server last played on
    static constexpr const char* AccountUser = "accountUserId";       // player's id at the account service
    static constexpr const char* ActivityVersion = "ActivityVersion"; // at first "0"
    static constexpr const char* ActivityData = "ActivityData";       // message as hexadecimal text
    static constexpr const char* URLLoadImg = "URLLoadImg";           // records of the picture cache
    static constexpr const char* BattleVoiceType = "BattleVoiceType"; // the chosen voice
    static constexpr const char* HotfixConfig = "HotfixConfig";       // table patches, hexadecimal text
    static constexpr const char* HotfixConfigVersion = "HotfixConfigVersion"; // at first "0"
};
