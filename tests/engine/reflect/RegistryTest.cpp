#include "engine/reflect/Registry.h"

#include <gtest/gtest.h>

#include "engine/reflect/fixture/Other.h"
#include "engine/reflect/fixture/Sample.h"

namespace {

using namespace Engine::Reflect;
using Client::UI::Common::Sample;

TEST(Registry, FindsClassesByName) {
    const Class* sample = FindClass("Client.UI.Common.Sample");
    ASSERT_TRUE(sample);
    EXPECT_EQ(sample, FindClass("Client::UI::Common::Sample"));
    EXPECT_EQ(sample, FindClass(typeid(Sample)));
}

} // namespace
