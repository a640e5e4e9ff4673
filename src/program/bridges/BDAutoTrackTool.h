#pragma once

// The hook of an advertising service that some builds carry.
class BDAutoTrackTool {
public:
    static void BDRegister(); // for a new account; this build has no such service
};
