#pragma once

#include <string>

#include "program/channels/ChannelBase.h"

namespace Client::SDK {

// The channels that need no vendor: each has a panel of its own to sign in, and that is all.
class DevelopmentChannel : public ChannelBase {
public:
    void ShowLoginPanel(const Engine::Ref<Engine::Object>& root) override;
    void LogoutAccount() override; // back to the first screen
    void showShare(std::int32_t shareType) override;

protected:
    void OnCreate() override;
    virtual std::string Panel() const = 0;
};

// Players sign in by account and password.
class TESTChannel : public DevelopmentChannel {
public:
    std::string GetChannelCode() override { return "CVTEST"; }

protected:
    std::string Panel() const override { return "UI/Loading/TestLogin"; }
};

// Players sign in with any name, without proof.
class EDITORChannel : public DevelopmentChannel {
public:
    std::string GetChannelCode() override { return "corvane"; }

protected:
    std::string Panel() const override { return "UI/Loading/CVLogin"; }
};

// Players sign in by the identity of the device.
class UDIDChannel : public DevelopmentChannel {
public:
    std::string GetChannelCode() override { return "corvane"; }

protected:
    std::string Panel() const override { return "UI/Loading/UDIDLogin"; }
};

} // namespace Client::SDK
