/*
 * Sends one text with remarks, quotes, indented lines and two faults through ReadEach, and checks
 * that reading goes on after each fault with the right line number.
 */
#include "engine/core/WordLine.h"

using Engine::WordLine;
using testing::ElementsAre;

TEST(WordLine, GoesOnAfterAFaultAndOverIndentedLines) {
    std::vector<std::string> read, faults;
    WordLine::ReadEach(
        "first C#4 # a remark\n"
        "\n"
        "\t\"two words\"\"say \\\"hi\\\"\\n\"\r\n"
        "second \"open\n"
        "third 1 2\n"
        "  # another\n"
        "  3 x",
        [&](WordLine& line) {
            read.push_back(line.Word());
            if (read.back() == "third")
                for (;;)
                    line.Number();
            while (!line.IsOver())
                read.push_back(line.Word());
        },
        [&](const std::string& fault) { faults.push_back(fault); }, WordLine::Indented::GoesOn);
    EXPECT_THAT(read, ElementsAre("first", "C#4", "two words", "say \"hi\"\n", "third"));
    EXPECT_THAT(faults,
                ElementsAre("4: \"open\" needs a quote at its end", "7: \"x\" behind \"3\" is no number"));
}
